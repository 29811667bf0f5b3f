/*
 * Holds the settings of the conditions about the player and describes how they are stored. Fields
 * asks the visitor for the record's version and leaves out members that the version doesn't have,
 * so these keep the defaults given here. Evaluate later looks the live value up and compares it
 * with these settings. ButtonCondition works differently: it has to be registered first and then
 * remembers a tap.
 */
#pragma once

// Conditions about what the player has reached, owns, bought and learned.

#include "core/ItemTypes.h"
#include "core/ObjectiveType.h"
#include "core/ShipTypes.h"
#include "core/conditions/GameCondition.h"
#include "core/config/boosts/PermanentBoostConfig.h"
#include "core/config/ship/ShipPartConfig.h"
#include "core/config/shop/PremiumShopItemConfig.h"
#include "core/config/shop/PromotionConfig.h"

namespace velmora {

enum class TutorialConditionType : int32_t { KeyExists, TimePassed };

class TutorialCondition : public GameConditionKind<TutorialCondition, GameConditionType::Tutorial, 2> {
public:
    bool Evaluate(const ConditionContext* context) const override;
    void Fields(auto& f) {
        f(Type), f(Key), f(BoolComp);
        // Version 1 has no numeric comparison, so after reading such a record FloatValue is still
        // 0 and Comp its zero value.
        if (f.Version() >= 2) f(FloatValue), f(Comp);
    }

    TutorialConditionType Type{};
    GameConditionBooleanComparator BoolComp{};
    GameConditionNumericComparator Comp{};
    // Names the entry for both types: KeyExists asks whether it is there, TimePassed how long ago
    // it was recorded.
    std::string Key;
    float FloatValue = 0;  // seconds
};

// The position of a name fixes its number: Ascensions is 3. A name inserted in the middle would
// shift those behind it.
enum class SectorConditionType : int32_t {
    EnemiesLeft,
    CurrentSector,
    HighestSector,
    Ascensions,
    BossRepairs,
    EnemiesKilledInSector,
    CurrentDimension,
};

class SectorCondition : public GameConditionKind<SectorCondition, GameConditionType::Sector> {
public:
    bool Evaluate(const ConditionContext* context) const override;
    void Fields(auto& f) { f(Type), f(Comp), f(Value); }

    SectorConditionType Type{};
    GameConditionNumericComparator Comp{};
    int32_t Value = 0;
};

// WalletCondition::Evaluate uses the first and the last name as the limits of the valid types,
// here 0 to 8.
enum class WalletConditionType : int32_t {
    Credits,
    Diamonds,
    DarkMatter,
    PremiumPurchaseCount,
    SecondsSinceLastPurchase,
    RepairKits,
    Scrap,
    StarterPackagePurchaseCount,
    InventoryCount,
};

class WalletCondition : public GameConditionKind<WalletCondition, GameConditionType::Wallet, 4> {
public:
    bool Evaluate(const ConditionContext* context) const override;
    void Deserialize(SerializableData& record) override;
    void Fields(auto& f) {
        f(Type);
        // ItemType came with version 4 but sits between Type and Comp, so the place of a member
        // doesn't show its age.
        if (f.Version() >= 4) f(ItemType);
        f(Comp), f(Value);
        // Version 2 has a single item and version 3 onwards a list; version 1 has neither. A
        // record therefore fills at most one of the two.
        if (f.Version() == 2) f(PremiumItem);
        if (f.Version() >= 3) f(PremiumItems);
    }

    WalletConditionType Type{};
    GameConditionNumericComparator Comp{};
    // Holds an amount, a number of purchases or a number of seconds, depending on Type.
    double Value = 0;
    std::shared_ptr<PremiumShopItemConfig> PremiumItem;  // only in old records; reading moves it to the list
    // Matters for PremiumPurchaseCount and SecondsSinceLastPurchase. Entries may be null, and
    // Measure skips them.
    std::vector<std::shared_ptr<PremiumShopItemConfig>> PremiumItems;
    // Matters for InventoryCount alone; the other item types name their item in Measure.
    ConsumableItemType ItemType = ConsumableItemType::None;

private:
    // Writing "class" here declares PlayerWorld on the spot, so the header can do without its
    // definition.
    double Measure(const class PlayerWorld& world) const;
};

class ObjectiveCondition : public GameConditionKind<ObjectiveCondition, GameConditionType::Objective, 2> {
public:
    enum class ObjectiveConditionType : int32_t { ObjectiveCompletd, ObjectiveCount, ObjectivesActivated };

    bool Evaluate(const ConditionContext* context) const override;
    void Fields(auto& f) {
        // A version 1 record has no type and keeps the default, ObjectiveCompletd, so it asks
        // whether Objective is completed.
        if (f.Version() >= 2) f(ConditionType);
        f(Objective), f(Value), f(BooleanComp);
        if (f.Version() >= 2) f(NumericComp);
    }

    ObjectiveConditionType ConditionType{};
    ObjectiveType Objective{};
    // Compared with the number of completed objectives; the two yes-or-no types use BooleanComp
    // instead.
    int32_t Value = 0;
    GameConditionBooleanComparator BooleanComp{};
    GameConditionNumericComparator NumericComp{};
};

class ShipCondition : public GameConditionKind<ShipCondition, GameConditionType::Ship, 3> {
public:
    enum class ShipConditionType : int32_t { PropertyLevel, UpgradePossible, FragmentCount };

    bool Evaluate(const ConditionContext* context) const override;
    void Fields(auto& f) {
        f(ConditionType), f(ShipProperty), f(NumericComp), f(IntValue);
        // Records before version 2 lack BoolComp and those before version 3 lack ShipPart. A
        // FragmentCount condition without a part is false.
        if (f.Version() >= 2) f(BoolComp);
        if (f.Version() >= 3) f(ShipPart);
    }

    ShipConditionType ConditionType{};
    ShipPropertyType ShipProperty{};
    GameConditionNumericComparator NumericComp{};
    GameConditionBooleanComparator BoolComp{};
    std::shared_ptr<ShipPartConfig> ShipPart;
    // Its meaning follows ConditionType: a level to compare with, an argument for the upgrade's
    // cost, or a number of fragments.
    int32_t IntValue = 0;
};

/// Never true, since the game has no instant boosts.
class InstantBoostCondition
    : public GameConditionKind<InstantBoostCondition, GameConditionType::InstantBoost> {
public:
    enum class InstantBoostConditionType : int32_t { ChestActive, Activated };

    bool Evaluate(const ConditionContext*) const override { return false; }
    void Fields(auto& f) { f(ConditionType), f(BooleanComp); }

    InstantBoostConditionType ConditionType{};
    GameConditionBooleanComparator BooleanComp{};
};

class ABGroupCondition : public GameConditionKind<ABGroupCondition, GameConditionType::ABGroup> {
public:
    enum class ABGroupConditionType : int32_t { ABGroupName };

    bool Evaluate(const ConditionContext* context) const override;
    void Fields(auto& f) { f(ConditionType), f(StringComp), f(StringValue); }

    ABGroupConditionType ConditionType{};
    GameConditionStringComparator StringComp{};
    std::string StringValue;
};

enum class PromoConditionType : int32_t { PromoCount, SecondsSinceLastPromotion, LatestPromotion, IsActive };

class PromoCondition : public GameConditionKind<PromoCondition, GameConditionType::Promotion, 2> {
public:
    bool Evaluate(const ConditionContext* context) const override;
    void Fields(auto& f) {
        f(Type), f(Comp), f(Value), f(Promotion);
        if (f.Version() >= 2) f(BoolComp), f(PromotionList);
    }

    PromoConditionType Type{};
    // May be null. SecondsSinceLastPromotion and LatestPromotion are false then, while PromoCount
    // and IsActive still compare.
    std::shared_ptr<PromotionConfig> Promotion;
    GameConditionNumericComparator Comp{};
    double Value = 0;
    // The candidates among which LatestPromotion finds the latest one; the other types ignore
    // them.
    std::vector<std::shared_ptr<PromotionConfig>> PromotionList;
    GameConditionBooleanComparator BoolComp{};

private:
    // The pointer it returns belongs to PromotionList, so it is valid as long as the list keeps
    // that entry.
    const PromotionConfig* FindLatest(const class PlayerWorld& world) const;
};

/// Whether the button was tapped since RegisterEvents.
class ButtonCondition : public GameConditionKind<ButtonCondition, GameConditionType::Button> {
public:
    // An empty optional equals no string, so before the first tap this is false even for an empty
    // ButtonId.
    bool Evaluate(const ConditionContext*) const override { return tapped == ButtonId; }
    void RegisterEvents() override;
    void UnregisterEvents() override;
    void Fields(auto& f) { f(ButtonId); }

    std::string ButtonId;

private:
    // Keeps the id instead of a flag, so a tap stops counting once ButtonId is changed.
    void OnTapped() { tapped = ButtonId; }
    std::optional<std::string> tapped;
};

class DarkMatterBoostCondition
    : public GameConditionKind<DarkMatterBoostCondition, GameConditionType::DarkMatterBoost> {
public:
    bool Evaluate(const ConditionContext* context) const override;
    void Fields(auto& f) { f(Boost), f(Comp), f(Value); }

    // Without a boost the condition is false, whatever Comp and Value say.
    std::shared_ptr<PermanentBoostConfig> Boost;
    GameConditionNumericComparator Comp{};
    int32_t Value = 0;
};

}  // namespace velmora
