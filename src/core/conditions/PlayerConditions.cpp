/*
 * Answers questions about the player by asking the current PlayerWorld at the moment of
 * evaluation; apart from a button's tap, no answer is kept. The stored type picks the measure, and
 * eval compares it with the stored value. Without a PlayerWorld these lookups give false, which
 * differs from a measure of 0 that a comparison could accept. WalletCondition splits the work
 * between Evaluate, which checks the type, and Measure, which gets the number.
 */
#include "core/conditions/PlayerConditions.h"

#include <limits>

#include "core/DateTimeUtil.h"
#include "core/conditions/ConditionWorld.h"

namespace velmora {

namespace {

// Times have to be in UTC like the clock's. A time 90 seconds ago gives 90, and one that lies
// ahead gives a negative number.
double SecondsSince(engine::DateTime time) { return (engine::TheClock().UtcNow() - time).Seconds(); }

}  // namespace

bool TutorialCondition::Evaluate(const ConditionContext*) const {
    const PlayerWorld* world = PlayerWorld::Current.Get();
    if (!world) return false;
    switch (Type) {
        case TutorialConditionType::KeyExists:
            return eval(BoolComp, world->HasTutorialKey(Key));
        case TutorialConditionType::TimePassed:
            // A key without a recorded time counts as set at the start of 1970, so a very long
            // time has passed for it. The explicit double is needed because the seconds are a
            // double and FloatValue is a float.
            return eval<double>(
                Comp, SecondsSince(world->TutorialTime(Key).value_or(util::DateTimeUtil::kUnixStart)),
                FloatValue);
    }
    // Reached when Type holds a number that none of the cases covers.
    return false;
}

bool SectorCondition::Evaluate(const ConditionContext*) const {
    const PlayerWorld* world = PlayerWorld::Current.Get();
    const LevelWorld* level = LevelWorld::Current.Get();
    if (!world) return false;
    switch (Type) {
        case SectorConditionType::EnemiesLeft:
            // Kills may exceed the enemy count: 10 enemies and 12 kills give 0 instead of -2.
            return eval(Comp, std::max(world->EnemyCount() - world->EnemiesKilledInSector(), 0), Value);
        case SectorConditionType::CurrentSector:
            return eval(Comp, world->CurrentSector(), Value);
        case SectorConditionType::HighestSector:
            return eval(Comp, world->HighestSector(), Value);
        case SectorConditionType::Ascensions:
            // Dimensions count from 1, so the player in dimension 3 has ascended twice.
            return eval(Comp, world->CurrentDimension() - 1, Value);
        case SectorConditionType::BossRepairs:
            // Without a level, or while it has no sector state, 0 repairs are compared; the
            // condition can still hold then.
            return eval(Comp, level && level->SectorState() ? level->RepairsUsed() : 0, Value);
        case SectorConditionType::EnemiesKilledInSector:
            return eval(Comp, world->EnemiesKilledInSector(), Value);
        case SectorConditionType::CurrentDimension:
            return eval(Comp, world->CurrentDimension(), Value);
    }
    return false;
}

void WalletCondition::Deserialize(SerializableData& record) {
    StoredKind::Deserialize(record);
    // Runs after the base class has filled the fields. Measure reads just the list, so an old
    // record's single item has to get there. An item that is in the list already isn't added
    // again, or its purchases would count twice.
    if (PremiumItem && std::find(PremiumItems.begin(), PremiumItems.end(), PremiumItem) == PremiumItems.end())
        PremiumItems.push_back(PremiumItem);
    PremiumItem = nullptr;
}

bool WalletCondition::Evaluate(const ConditionContext*) const {
    const PlayerWorld* world = PlayerWorld::Current.Get();
    // The range test keeps an unknown type from being compared as Measure's fallback of 0. It
    // relies on Credits being the first enumerator and InventoryCount the last, so a type added
    // behind InventoryCount needs a change here.
    return world && Type >= WalletConditionType::Credits && Type <= WalletConditionType::InventoryCount &&
           eval(Comp, Measure(*world), Value);
}

double WalletCondition::Measure(const PlayerWorld& world) const {
    switch (Type) {
        case WalletConditionType::Credits:
            return world.GetAmount(Currency::Credits);
        case WalletConditionType::Diamonds:
            return world.GetAmount(Currency::Crystals);
        case WalletConditionType::DarkMatter:
            return world.GetAmount(Currency::DarkMatter);
        case WalletConditionType::RepairKits:
            return world.GetAmount(ConsumableItemType::RepairKit);
        case WalletConditionType::Scrap:
            return world.GetAmount(ConsumableItemType::Scrap);
        case WalletConditionType::InventoryCount:
            return world.GetAmount(ItemType);
        case WalletConditionType::PremiumPurchaseCount: {
            // The purchases of all listed items are added up: two of one and one of another give
            // 3. Empty entries are skipped.
            double count = 0;
            for (const auto& item : PremiumItems)
                if (item) count += world.PurchaseCount(*item);
            return count;
        }
        case WalletConditionType::SecondsSinceLastPurchase: {
            // With no items listed, the world is asked for a last purchase without naming an item.
            if (PremiumItems.empty()) return SecondsSince(world.LastPurchase(nullptr));
            // The most recent purchase counts: items bought 400 and 50 seconds ago give 50. If the
            // list holds nothing but empty entries, the huge starting value is returned, as if the
            // last purchase were endlessly long ago.
            double least = std::numeric_limits<double>::max();
            for (const auto& item : PremiumItems)
                if (item) least = std::min(least, SecondsSince(world.LastPurchase(item.get())));
            return least;
        }
        case WalletConditionType::StarterPackagePurchaseCount:
            return 0;
    }
    return 0;
}

bool ObjectiveCondition::Evaluate(const ConditionContext*) const {
    const PlayerWorld* world = PlayerWorld::Current.Get();
    if (!world) return false;
    switch (ConditionType) {
        case ObjectiveConditionType::ObjectiveCompletd:
            return eval(BooleanComp, world->IsObjectiveCompleted(Objective));
        case ObjectiveConditionType::ObjectiveCount:
            return eval(NumericComp, world->CompletedObjectiveCount(), Value);
        case ObjectiveConditionType::ObjectivesActivated:
            return eval(BooleanComp, world->AreObjectivesActive());
    }
    return false;
}

bool ShipCondition::Evaluate(const ConditionContext*) const {
    const PlayerWorld* world = PlayerWorld::Current.Get();
    if (!world) return false;
    switch (ConditionType) {
        case ShipConditionType::PropertyLevel:
            return eval(NumericComp, world->PropertyLevel(ShipProperty), IntValue);
        case ShipConditionType::UpgradePossible:
            // Credits that exactly match the cost are enough: 100 credits pay for an upgrade that
            // costs 100.
            return eval(BoolComp,
                        world->UpgradeCost(ShipProperty, IntValue) <= world->GetAmount(Currency::Credits));
        case ShipConditionType::FragmentCount:
            // Without a part there is nothing to count, so the result is false whatever the
            // comparator.
            return ShipPart && eval(NumericComp, world->FragmentCount(*ShipPart), IntValue);
    }
    return false;
}

bool ABGroupCondition::Evaluate(const ConditionContext*) const {
    const PlayerWorld* world = PlayerWorld::Current.Get();
    return world && eval(StringComp, world->TestGroup(), StringValue);
}

bool PromoCondition::Evaluate(const ConditionContext*) const {
    const PlayerWorld* world = PlayerWorld::Current.Get();
    if (!world) return false;
    switch (Type) {
        case PromoConditionType::PromoCount:
            // Unlike the next two cases this one also works without a Promotion and then passes a
            // null to the world.
            return eval<double>(Comp, world->PromotionCount(Promotion.get()), Value);
        case PromoConditionType::SecondsSinceLastPromotion:
            return Promotion && eval(Comp, SecondsSince(world->LastPromotion(*Promotion)), Value);
        case PromoConditionType::LatestPromotion: {
            const PromotionConfig* latest = FindLatest(*world);
            // Promotions are matched by Id, so two separate objects with the same Id count as one.
            // Without a latest promotion the result is false, even if BoolComp asks for a
            // mismatch.
            return latest && Promotion && eval(BoolComp, latest->Id == Promotion->Id);
        }
        case PromoConditionType::IsActive:
            // A missing Promotion counts as not running here, so a condition that asks for an
            // inactive promotion can hold without one.
            return eval(BoolComp, Promotion && world->IsPromotionRunning(*Promotion));
    }
    return false;
}

// Goes through the list once and keeps the promotion with the latest time. On a tie the earlier
// entry stays, because only a strictly later time replaces it. The result points into
// PromotionList and is null when that has no usable entry.
const PromotionConfig* PromoCondition::FindLatest(const PlayerWorld& world) const {
    const PromotionConfig* latest = nullptr;
    for (const auto& promotion : PromotionList)
        if (promotion && (!latest || world.LastPromotion(*promotion) > world.LastPromotion(*latest)))
            latest = promotion.get();
    return latest;
}

void ButtonCondition::RegisterEvents() {
    // Without a PlayerWorld nothing is registered, and no tap will reach the condition.
    if (PlayerWorld* world = PlayerWorld::Current.Get())
        world->WaitForButton(ButtonId, engine::Callback<>::Of<&ButtonCondition::OnTapped>(this));
}

void ButtonCondition::UnregisterEvents() {
    // Passes the same id and callback as RegisterEvents, so ButtonId must not change between the
    // two calls.
    if (PlayerWorld* world = PlayerWorld::Current.Get())
        world->StopWaitingForButton(ButtonId, engine::Callback<>::Of<&ButtonCondition::OnTapped>(this));
}

bool DarkMatterBoostCondition::Evaluate(const ConditionContext*) const {
    const PlayerWorld* world = PlayerWorld::Current.Get();
    // The world counts boosts by their Type; the rest of the Boost record plays no part.
    return world && Boost && eval(Comp, world->BoostCount(Boost->Type), Value);
}

}  // namespace velmora
