#pragma once

// The rewards that PremiumRewardScreen shows to the player, one card each. The calling code books them first;
// each card then runs its action when the player takes it, so that the counters rise at that moment. Any code
// can fill such a list and show it:
//
//     ShopOpener::ShowRewards(std::make_shared<PremiumRewardConfig>(rewards), callback);

#include <functional>
#include <memory>
#include <variant>
#include <vector>

#include "core/HudPositionType.h"
#include "core/OrderedMap.h"
#include "core/Reward.h"
#include "core/RewardAnimOrder.h"
#include "engine/Template.h"
#include "engine/graphics/Sprite.h"
#include "ui/IScreen.h"

namespace velmora {

class PlayerShipAbilityConfig;
class ShipPartBoosterSimulator;
class ShipPartConfig;

class PremiumRewardConfig : public ScreenConfig {
public:
    using AnimOrder = RewardAnimOrder;
    using Action = std::function<void()>;

    enum class IntroType : int32_t {
        Purchase,
        DailyRaffle,
        BossDefeated,
        IdleLoot,
        DimensionJump,
        GenericReward
    };

    struct EventTokenExtraData {
        std::shared_ptr<engine::Sprite> Icon;
        std::shared_ptr<engine::Template> Particle;  // flies to the HUD
        int Count = 0;
        HudPositionType Target{};
        std::string Name;
    };
    /// An event's points (EP), and the progress towards the event's next reward.
    struct EPExtraData {
        float From = 0, Increment = 0, Needed = 0;
        bool WithReward = false;  // the new points reach the next reward
        std::shared_ptr<engine::Sprite> RewardImage;
        std::shared_ptr<engine::Template> Particle;
        HudPositionType Target{};
        ConsumableItemType EPItemType = ConsumableItemType::None;
        ConsumableItemType EPDoublerType = ConsumableItemType::None;
        bool EPDoublerUsed = false;
    };
    using ExtraData = std::variant<std::monostate, const PlayerShipAbilityConfig*, const ShipPartConfig*,
                                   EventTokenExtraData, EPExtraData>;

    struct ConfigEntry {
        double Amount = 0;
        Action Transaction;
        ExtraData Extra;
    };

    PremiumRewardConfig() = default;
    explicit PremiumRewardConfig(const Rewards& rewards, IntroType intro = IntroType::Purchase)
        : Intro(intro) {
        Add(rewards);
    }

    engine::Callback<> EndedCallback;
    bool fastMode = false;
    IntroType Intro = IntroType::Purchase;

    // Each call adds a card.
    void Add(AnimOrder kind, double amount, Action action, ExtraData extra = {}) {
        entries[kind].push_back({amount, std::move(action), std::move(extra)});
    }
    /// Adds the card for that kind of reward. The counters in the HUD rise when the player takes the card.
    void Add(const Reward& reward);
    void Add(const Rewards& rewards) {
        for (const Reward& reward : rewards) Add(reward);
    }
    void SetCrystals(double amount, Action action) { Add(AnimOrder::Crystals, amount, std::move(action)); }
    void SetDarkMatter(double amount, Action action) {
        Add(AnimOrder::DarkMatter, amount, std::move(action));
    }
    void SetCredits(double amount, Action action) { Add(AnimOrder::Credits, amount, std::move(action)); }
    void SetTimeWarp(double count, Action action) { Add(AnimOrder::TimeWarp, count, std::move(action)); }
    void SetHyperDrive(double count, Action action) { Add(AnimOrder::HyperDrive, count, std::move(action)); }
    void SetBountyRush(double count, Action action) { Add(AnimOrder::BountyRush, count, std::move(action)); }
    void SetReapirKits(double count, Action action) { Add(AnimOrder::ReapirKit, count, std::move(action)); }
    void SetDoubleCredits(double count, Action action) {
        Add(AnimOrder::Creditsx2Item, count, std::move(action));
    }
    void SetDoubleMGDamage(double count, Action action) {
        Add(AnimOrder::MGDamagex2Item, count, std::move(action));
    }
    void SetAdvancedToken(double count, Action action) {
        Add(AnimOrder::AdvancedToken, count, std::move(action));
    }
    void SetEliteToken(double count, Action action) { Add(AnimOrder::EliteToken, count, std::move(action)); }
    void SetScrap(double count, Action action) { Add(AnimOrder::Scrap, count, std::move(action)); }
    void SetEventEnergy(double amount, Action action) {
        Add(AnimOrder::EventEnergy, amount, std::move(action));
    }
    void SetDailyEnergy(double amount, Action action) {
        Add(AnimOrder::DailyEnergy, amount, std::move(action));
    }
    void SetPermanentCredits2x(Action action) { Add(AnimOrder::PermanentCreditsx2, 1, std::move(action)); }
    void SetPermanentDamage2x(Action action) { Add(AnimOrder::PermanentDamagex2, 1, std::move(action)); }
    void SetSpeedup(double seconds, Action action) { Add(AnimOrder::Speedup, seconds, std::move(action)); }
    void SetAbility(const PlayerShipAbilityConfig& ability, Action action) {
        Add(AnimOrder::Ability, 1, std::move(action), &ability);
    }
    void SetShipPart(const ShipPartConfig& part, double fragments, Action action) {
        Add(AnimOrder::ShipPart, fragments, std::move(action), &part);
    }
    /// Adds the card for that kind of item. An item without a special card needs an ItemConfig; otherwise
    /// nothing is added.
    void SetItem(ConsumableItemType item, double amount, Action action);
    void SetEventToken(EventTokenExtraData token, Action action);
    void SetEP(double points, ConsumableItemType pointsType, Action action);
    void SetEPReward(EPExtraData points, ConsumableItemType reward, int rewardAmount, Action action);
    void SetPermanenChristmasEP2x(std::shared_ptr<engine::Sprite> image,
                                  std::shared_ptr<engine::Template> particle, Action action);
    /// Runs after the last card.
    void AddTransaction(Action action) { otherTransactions.push_back(std::move(action)); }

    bool HasType(AnimOrder kind) const { return GetEntryCount(kind) > 0; }
    int GetEntryCount(AnimOrder kind) const;
    /// None when there aren't that many.
    const ConfigEntry* GetEntry(AnimOrder kind, int index) const;
    template <class T>
    const T* GetExtra(AnimOrder kind, int index) const {
        const ConfigEntry* entry = GetEntry(kind, index);
        return entry ? std::get_if<T>(&entry->Extra) : nullptr;
    }
    const std::vector<Action>& GetOtherTransactions() const { return otherTransactions; }

    /// Runs all actions at once, for when no screen can show the cards.
    void TakeAll() const;

private:
    OrderedMap<AnimOrder, std::vector<ConfigEntry>> entries;
    std::vector<Action> otherTransactions;
};

}  // namespace velmora
