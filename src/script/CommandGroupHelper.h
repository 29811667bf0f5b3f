#pragma once

// Knows all groups and chooses the next one: a wave for the sector, its boss, a chest that flies by, a lesson
// of the tutorial. The waves and bosses of each sector are in EnemyGroupsConfig. Chests and lessons are
// listed in ConfigIndex/index_021, and their own conditions say when they may start.

#include <memory>
#include <vector>

#include "engine/Routine.h"
#include "engine/Template.h"
#include "rules/Manager.h"
#include "rules/TutorialManager.h"
#include "script/CommandGroup.h"

namespace velmora::statemachine {

class CommandGroupHelper : public Manager<CommandGroupHelper>, public ITutorialGroups {
public:
    using GroupTemplate = std::shared_ptr<engine::Template>;

    engine::Routine InitCo();

    // All of these return null when no group fits.

    /// A random wave of the player's sector.
    GroupTemplate GetRandomLevelGroup() const;
    bool HasBoss(int sector) const;
    /// Always the same one for a sector.
    GroupTemplate GetBossGroup(int sector) const;
    GroupTemplate GetNextTutorialGroup() const;
    GroupTemplate GetRandomGoldChestGroup() const { return OneThatFits(goldChestGroups); }
    GroupTemplate GetRandomSilverChestGroup() const { return OneThatFits(silverChestGroups); }

    /// Calls back once the pools are filled, never within this call.
    static void InstantiateGroup(const engine::Template& group, engine::Callback<CommandGroup&> callback);

    // For the TutorialManager, which starts lessons without preloading their assets.

    engine::Ref<engine::Object> CreateNext() override;
    void Activate(engine::Object& group, engine::Callback<> completed) override;

private:
    static GroupTemplate OneThatFits(const std::vector<GroupTemplate>& groups);

    std::vector<GroupTemplate> tutorialGroups;
    std::vector<GroupTemplate> goldChestGroups;
    std::vector<GroupTemplate> silverChestGroups;
};

}  // namespace velmora::statemachine
