/*
 * Selects groups from two sources: waves and bosses come from the EnemyGroupsConfig in use,
 * lessons and chests from lists that InitCo fills by group type. Until InitCo has finished for the
 * first time, those lists are empty and their getters return null. Conditions are evaluated anew
 * at each request. A chosen template is started in one of two ways: InstantiateGroup waits for the
 * pools, while CreateNext and Activate serve lessons without that wait.
 */
#include "script/CommandGroupHelper.h"

#include <algorithm>

#include "core/config/AsyncConfigLoader.h"
#include "core/config/level/EnemyGroupsConfig.h"
#include "core/pools/PooledObjectManager.h"
#include "engine/Platform.h"
#include "rules/GameProgressManager.h"
#include "rules/SectorBalancing.h"
#include "script/StateMachine.h"

namespace velmora::statemachine {

using balancing::SectorBalancing;
using engine::Callback;

namespace {

bool CanSpawn(const CommandGroupHelper::GroupTemplate& group) {
    return group->Get<CommandGroup>()->Conditions.Evaluate();
}

}  // namespace

engine::Routine CommandGroupHelper::InitCo() {
    AsyncConfigLoader<CommandGroup> loader;
    co_await loader.LoadCo();
    // Cleared after the load, so the old lists stay in use while it runs and a repeated InitCo
    // adds no duplicates.
    tutorialGroups.clear();
    goldChestGroups.clear();
    silverChestGroups.clear();
    for (const GroupTemplate& group : loader.Found()) {
        // A group without a StateMachine would never end.
        if (!group->Root().GetInChildren<StateMachine>()) continue;
        const auto type = group->Get<CommandGroup>()->Type;
        if (type == CommandGroup::CommandGroupType::Tutorial) tutorialGroups.push_back(group);
        if (type == CommandGroup::CommandGroupType::GoldChest) goldChestGroups.push_back(group);
        if (type == CommandGroup::CommandGroupType::SilverChest) silverChestGroups.push_back(group);
    }
    // Published last, when the lists are complete.
    ITutorialGroups::Current = this;
}

// ---- waves and bosses ----

CommandGroupHelper::GroupTemplate CommandGroupHelper::GetRandomLevelGroup() const {
    const EnemyGroupsConfig* way = SectorBalancing::Instance().EnemyGroups();
    return way ? way->GetEnemyGroup(GameProgressManager::Instance().CurrentSector()) : nullptr;
}

bool CommandGroupHelper::HasBoss(int sector) const { return SectorBalancing::Instance().HasBoss(sector); }

CommandGroupHelper::GroupTemplate CommandGroupHelper::GetBossGroup(int sector) const {
    const EnemyGroupsConfig* way = SectorBalancing::Instance().EnemyGroups();
    // Checked first, so that OneOf isn't asked to choose for a sector without a boss.
    if (!way || !way->HasBoss(sector)) return nullptr;
    // A random generator of its own, with the sector as seed, gives the same boss each time and doesn't
    // change the sequence of TheRandom().
    engine::Random random(static_cast<uint64_t>(sector));
    return random.OneOf(way->GetBoss(sector));
}

// ---- lessons and chests ----

CommandGroupHelper::GroupTemplate CommandGroupHelper::GetNextTutorialGroup() const {
    // The order of the list decides when several lessons qualify, so this isn't a random choice
    // like that of the chests.
    const auto next = std::ranges::find_if(tutorialGroups, CanSpawn);
    return next == tutorialGroups.end() ? nullptr : *next;
}

CommandGroupHelper::GroupTemplate CommandGroupHelper::OneThatFits(const std::vector<GroupTemplate>& groups) {
    std::vector<GroupTemplate> fitting;
    // Filters before drawing: if 2 of 5 chests qualify, the draw is between those 2. If none does,
    // TheRandom() isn't used.
    std::ranges::copy_if(groups, std::back_inserter(fitting), CanSpawn);
    return fitting.empty() ? nullptr : engine::TheRandom().OneOf(fitting);
}

engine::Ref<engine::Object> CommandGroupHelper::CreateNext() {
    const GroupTemplate next = GetNextTutorialGroup();
    return next ? &next->Instantiate() : nullptr;
}

void CommandGroupHelper::Activate(engine::Object& group, Callback<> completed) {
    auto& lesson = *group.Get<CommandGroup>();
    // Added before the start, since a group can end within Activate.
    lesson.Completed += Callback<CommandGroup&>::Do([completed](CommandGroup&) { completed(); });
    lesson.Activate();
}

// ---- the start of a group ----

void CommandGroupHelper::InstantiateGroup(const engine::Template& group, Callback<CommandGroup&> callback) {
    // This reference doesn't keep the group alive: if it is destroyed while the pools fill, the
    // callback is dropped.
    const engine::Ref<CommandGroup> made(group.Instantiate().Get<CommandGroup>());
    PooledObjectManager::Instance().AddPrefetchCompletedCallback(Callback<>::Do([=] {
        if (made) callback(*made);
    }));
}

}  // namespace velmora::statemachine
