#include "screens/gifts/FlyingChestContext.h"

#include <algorithm>

#include "actions/FreeRewardTransactions.h"
#include "combat/FightHud.h"
#include "core/Phase.h"
#include "core/config/GlobalConfig.h"
#include "core/config/shop/FlyingChestConfig.h"
#include "core/texts/GameUtil.h"
#include "engine/contacts/Contacts.h"
#include "gamedb/TransactionDBManager.h"
#include "level/AchievementNotice.h"
#include "online/ads/RewardedAdsManager.h"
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

// ---- what is in a chest ----

/// Counted once, so that the player gets what the offer has told.
class FlyingChestContext::Content {
public:
    explicit Content(std::shared_ptr<FlyingChestConfig> given)
        : chest(std::move(given)), amount(FlyingChestManager::Instance().MoneyIn(*chest)) {}

    std::string Description() const {
        std::string text = chest->Description.LocalizedText();
        const bool isCounted =
            chest->Type == FlyingChestType::Currency && chest->CurrencyType != Currency::Crystals;
        const size_t place = text.find("##1##");
        if (isCounted && place != std::string::npos)
            text.replace(place, 5, util::GameUtil::DoubleToFormatedString(amount));
        return text;
    }

    void AddTo(transaction::OpenChestTransaction_v2& booking) const {
        if (chest->Type == FlyingChestType::Currency)
            booking.SetCurrencyReward(chest->CurrencyType, amount);
        else if (chest->Type == FlyingChestType::Item)
            booking.SetItemReward(chest->ItemType, chest->ItemAmount);
        else if (chest->Type == FlyingChestType::Energy)
            booking.SetEnergyReward(chest->EnergyType, chest->EnergyAmount, engine::TheClock().UtcNow());
    }

    std::shared_ptr<PremiumRewardConfig> Cards() const {
        auto cards = std::make_shared<PremiumRewardConfig>();
        if (chest->Type == FlyingChestType::Currency) cards->SetMoney(chest->CurrencyType, amount);
        if (chest->Type == FlyingChestType::Item) cards->SetItem(chest->ItemType, chest->ItemAmount);
        if (chest->Type == FlyingChestType::Energy)
            chest->EnergyType == EnergyTypes::DailyEnergy ? cards->SetDailyEnergy(chest->EnergyAmount, {})
                                                          : cards->SetEventEnergy(chest->EnergyAmount, {});
        return cards;
    }

private:
    std::shared_ptr<FlyingChestConfig> chest;
    double amount;  // of money
};

// ---- when one comes ----

namespace {

/// Between so many seconds and a part of some more, by chance.
TimeSpan Wait(float seconds, float variation) {
    return TimeSpan::FromSeconds(seconds + engine::TheRandom().Float() * variation);
}

TimeSpan Pause() {
    const auto& config = GlobalConfig::Instance().FlyingChests;
    return Wait(config.CooldownSeconds, config.CooldownVariation);
}

}  // namespace

void FlyingChestContext::OnCreate() {
    if (Current) return Owner().Destroy();
    Current = this;
    const DateTime now = engine::TheClock().UtcNow();
    const auto& config = GlobalConfig::Instance().FlyingChests;
    nextChest = FlyingChestManager::Instance().LastChest() + Pause();
    if (nextChest < now) nextChest = now + Wait(0, config.CooldownVariation);
    groupHandler.GroupCompleted.Add<&FlyingChestContext::OnGroupCompleted>(this);
}

void FlyingChestContext::OnUpdate() {
    const auto& config = GlobalConfig::Instance().FlyingChests;
    if (chestActive || MenuPause::IsMenuOpen()) return;
    if (GameProgressManager::Instance().HighestSector() < config.UnlockSector) return;
    const DateTime now = engine::TheClock().UtcNow();
    // The clock has been set back.
    if (nextChest - now > TimeSpan::FromSeconds(config.CooldownSeconds + config.CooldownVariation))
        nextChest = now + Pause();
    if (now <= nextChest || !RewardedAdsManager::Instance().IsRewardedAdAvailable()) return;
    const auto chest = FlyingChestManager::Instance().CurrentChest();
    if (!chest) return;
    const CommandGroupHelper& groups = CommandGroupHelper::Instance();
    const auto group = chest->Rarity == FlyingChestRarity::Gold ? groups.GetRandomGoldChestGroup()
                                                                : groups.GetRandomSilverChestGroup();
    if (!group) return;
    chestActive = true;
    groupHandler.ActivateGroup(group);
}

// ---- the chests that fly ----

void FlyingChestContext::UnregisterChest(Chest& chest) {
    std::erase_if(chests, [&](const auto& each) { return each.Get() == &chest; });
}

Chest* FlyingChestContext::GetByName(const std::string& name) const {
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
    tutorial.SimulateButtonClick("CHEST_TAP");
    if (FightHud::Current) FightHud::Current->ShowCollectChestEffect(chest->Owner().Position());
    PooledObjectManager::Instance().ReleaseObject(chest->Owner());
    if (const auto content = FlyingChestManager::Instance().CurrentChest()) Open(content);
}

void FlyingChestContext::Open(const std::shared_ptr<FlyingChestConfig>& chest) {
    ScreenController* menus = ScreenController::MenuInstance();
    if (menus && menus->ScreenCount() == 1 && dynamic_cast<IUpgradeMenu*>(menus->CurrentScreen()))
        menus->PopScreen();

    const Content content(chest);
    const auto config = std::make_shared<FlyingChestOffer>();
    config->Rarity = chest->Rarity;
    config->ItemImage = chest->Icon;
    config->Header = chest->Header.LocalizedText();
    config->Description = content.Description();
    config->ClosedCallback =
        Callback<bool>::Do(this, [this, content](bool watched) { OnClosed(content, watched); });
    OpenScreen(ChestScreen, config, &FlyingChestOffer::ClosedCallback);
}

/// A chest that stayed shut counts, too: the next one takes its time.
void FlyingChestContext::OnClosed(const Content& content, bool watched) {
    nextChest = engine::TheClock().UtcNow() + Pause();
    transaction::OpenChestTransaction_v2 booking(watched);
    if (watched) content.AddTo(booking);
    const bool isBooked = transaction::TransactionDBManager::Instance().ApplyTransaction(booking);
    if (watched && isBooked) ShopOpener::StopToShowRewards(content.Cards());
    if (AchievementNotice::Current) AchievementNotice::Current->OnChestOpened();
}

}  // namespace velmora::ui
