/*
 * Runs two separate flows. OnUpdate waits until no chest is under way, no menu is open, the pause
 * is over and an advertisement is ready, and then starts a command group that matches the rarity
 * of the current chest. CheckTap finds the chest under a tap, removes it and opens the offer,
 * whose answer comes back to OnClosed. The flows meet in FlyingChestManager: booking a chest
 * changes LastChest, which OnUpdate notices and answers with a new pause.
 */
#include "screens/gifts/FlyingChestContext.h"

#include <algorithm>

#include "combat/FightHud.h"
#include "core/Phase.h"
#include "core/config/GlobalConfig.h"
#include "core/config/shop/FlyingChestConfig.h"
#include "core/pools/PooledObjectManager.h"
#include "core/texts/GameUtil.h"
#include "engine/audio/AudioSource.h"
#include "engine/contacts/Contacts.h"
#include "level/AchievementNotice.h"
#include "online/ads/RewardedAdsManager.h"
#include "rules/Deliveries.h"
#include "rules/FlyingChestManager.h"
#include "rules/GameProgressManager.h"
#include "rules/TutorialManager.h"
#include "script/CommandGroupHelper.h"
#include "ui/MenuPause.h"
#include "ui/ShopOpener.h"

using engine::Callback;
using engine::DateTime;
using engine::TimeSpan;
using velmora::statemachine::CommandGroupHelper;

namespace velmora::ui {

REGISTER_COMPONENT(FlyingChestContext, Phase::Level);

namespace {

/// The amount of credits or dark matter depends on the player's progress, so it is filled into the text.
std::string Describe(const FlyingChestConfig& chest, const Reward& content) {
    const std::string& text = chest.Description.LocalizedText();
    const auto* money = content.If<Currency>();
    // Rewards other than currency, and crystals, keep their text as it is, without a filled-in
    // amount.
    if (!money || *money == Currency::Crystals) return text;
    return util::GameUtil::FillPlaceholders(text, {util::GameUtil::DoubleToFormatedString(content.Amount)});
}

/// A random time between `seconds` and `seconds + variation`.
TimeSpan Wait(float seconds, float variation) {
    return TimeSpan::FromSeconds(seconds + engine::TheRandom().Float() * variation);
}

TimeSpan Pause() {
    const auto& config = GlobalConfig::Instance().FlyingChests;
    return Wait(config.CooldownSeconds, config.CooldownVariation);
}

}  // namespace

void FlyingChestContext::OnCreate() {
    OnlyOne::OnCreate();
    lastChest = FlyingChestManager::Instance().LastChest();
    // Continues the pause from the last session. With a pause of 300 seconds and 100 already
    // waited, the next chest may come in 200. If the pause is long over, a random part of the
    // variation still has to pass. A negative wait, as after the clock was set back, counts as
    // zero, so the rest never exceeds one full pause.
    const TimeSpan pause = Pause(), waited = engine::TheClock().UtcNow() - lastChest;
    nextChest = engine::Instant::Now() +
                (waited > pause ? Wait(0, GlobalConfig::Instance().FlyingChests.CooldownVariation)
                                : TimeSpan{pause.ticks - std::max<int64_t>(waited.ticks, 0)});
    groupHandler.GroupCompleted.Add<&FlyingChestContext::OnGroupCompleted>(this);
}

void FlyingChestContext::OnUpdate() {
    if (chestActive || MenuPause::IsMenuOpen()) return;
    if (GameProgressManager::Instance().HighestSector() < GlobalConfig::Instance().FlyingChests.UnlockSector)
        return;
    const engine::Instant now = engine::Instant::Now();
    const DateTime last = FlyingChestManager::Instance().LastChest();
    // A changed LastChest means that a chest was booked, and starts a new pause. Since the checks
    // above return first, the pause counts from the first update after the group has completed and
    // the menus are closed. A missed chest leaves LastChest alone, so nextChest stays in the past
    // and another can follow.
    if (std::exchange(lastChest, last) != last) nextChest = now + Pause();
    if (now <= nextChest || !RewardedAdsManager::Instance().IsRewardedAdAvailable()) return;
    const auto chest = FlyingChestManager::Instance().CurrentChest();
    if (!chest) return;
    const CommandGroupHelper& groups = CommandGroupHelper::Instance();
    const auto group = chest->Rarity == FlyingChestRarity::Gold ? groups.GetRandomGoldChestGroup()
                                                                : groups.GetRandomSilverChestGroup();
    if (!group) return;
    // Set before the group starts, so that a group that completes at once can still clear it
    // through OnGroupCompleted.
    chestActive = true;
    groupHandler.ActivateGroup(group);
}

// ---- the chests that fly ----

/// Only the first chest after a pause plays a sound, not those that follow because the player missed it.
void FlyingChestContext::RegisterChest(Chest& chest) {
    chests.emplace_back(&chest);
    auto* bell = chest.Get<engine::AudioSource>();
    // Compares the previous flight with the end of the pause. If nextChest is 100, a flight at 105
    // after one at 40 rings, since 40 is before 100; the next at 130 is silent, since 105 is not.
    // The time is stored even for a chest without a sound.
    if (std::exchange(lastFlight, engine::Instant::Now()) < nextChest && bell) bell->Play();
}

void FlyingChestContext::UnregisterChest(Chest& chest) {
    std::erase_if(chests, [&](const auto& each) { return each.Get() == &chest; });
}

Chest* FlyingChestContext::GetByName(const std::string& name) const {
    // References that have become empty are skipped before their name is read.
    const auto found = std::ranges::find_if(
        chests, [&](const auto& chest) { return chest && chest->Owner().Name() == name; });
    return found == chests.end() ? nullptr : found->Get();
}

Chest* FlyingChestContext::FindChest(engine::vec2 pixel) {
    const engine::Camera* eye = camera.Main();
    if (!eye) return nullptr;
    const auto ray = eye->ScreenRay(pixel);
    const auto hit =
        engine::Contacts::Current().RayCast(ray.origin, ray.direction, 1e9f, engine::Layers::Mask({"Chest"}));
    return hit && hit->collider ? hit->collider->Get<Chest>() : nullptr;
}

void FlyingChestContext::CheckTap(engine::vec2 pixel) {
    TutorialManager& tutorial = TutorialManager::Instance();
    if (!tutorial.IsButtonAllowed("CHEST_TAP")) return;
    Chest* chest = FindChest(pixel);
    if (!chest) return;
    // Reported only after a chest was hit, so that a tap into empty space doesn't count as the
    // tutorial's click.
    tutorial.SimulateButtonClick("CHEST_TAP");
    // The effect needs the chest's position, so it comes before the chest goes back to the pool.
    if (FightHud::Current) FightHud::Current->ShowCollectChestEffect(chest->Owner().Position());
    PooledObjectManager::Instance().ReleaseObject(chest->Owner());
    if (const auto content = FlyingChestManager::Instance().CurrentChest()) Open(content);
}

void FlyingChestContext::Open(const std::shared_ptr<FlyingChestConfig>& chest) {
    ScreenController* menus = ScreenController::MenuInstance();
    // An upgrade menu is closed first, but only if it is the sole open screen.
    if (menus && menus->ScreenCount() == 1 && dynamic_cast<IUpgradeMenu*>(menus->CurrentScreen()))
        menus->PopScreen();

    // Computed only once, so that the player gets exactly the amount that the offer names.
    const Reward content = FlyingChestManager::Instance().ContentOf(*chest);
    const auto config = std::make_shared<FlyingChestOffer>();
    config->Rarity = chest->Rarity;
    config->ItemImage = chest->Icon;
    config->Header = chest->Header.LocalizedText();
    config->Description = Describe(*chest, content);
    // The handlers copy the reward, because they run after this method has returned.
    config->Content = {.Book = [content] { return FlyingChestManager::Instance().Open(content, true); },
                       .Later = [content] { Deliveries::Instance().Add({content}); }};
    config->ClosedCallback = Callback<std::optional<bool>>::Do(
        this, [this, content](std::optional<bool> isOpened) { OnClosed(content, isOpened); });
    OpenScreen(ChestScreen, config, &FlyingChestOffer::ClosedCallback);
}

void FlyingChestContext::OnClosed(const Reward& content, std::optional<bool> isOpened) {
    if (!isOpened) return;  // the chest returns, unless an advertisement that is still playing opens it
    if (*isOpened)
        ShopOpener::StopToShowRewards(std::make_shared<PremiumRewardConfig>(Rewards{content}));
    else  // also booked, so that the pause before the next chest begins
        FlyingChestManager::Instance().Open(content, false);
    // Reached for both answers, but not when the offer closed without one.
    if (AchievementNotice::Current) AchievementNotice::Current->OnChestOpened();
}

}  // namespace velmora::ui
