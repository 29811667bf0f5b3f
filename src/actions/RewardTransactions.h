/*
 * Each record carries the amounts it pays or exchanges, so Apply books what was agreed when the
 * record was made and looks up no configuration. The flag withEvents isn't among the Fields: a
 * record filled through them keeps the default false and books without notifying the game, while
 * one made by the game can ask for it. Where the same item or id could be booked without cover or
 * twice, CheckPreConditions is overridden to refuse it.
 */
#pragma once

// Crystals for achievements, objectives and one-time occasions, and items that are exchanged for others.

#include <string>

#include "core/AchievementTypes.h"
#include "core/ItemTypes.h"
#include "gamedb/TransactionFields.h"

namespace velmora::transaction {

/// The crystals of an achievement's next rank.
class TakeAchievementTransaction : public TransactionOf<TakeAchievementTransaction> {
public:
    TakeAchievementTransaction() = default;
    TakeAchievementTransaction(std::string achievementId, int crystals, bool withEvents)
        : achievementId(std::move(achievementId)), crystals(crystals), withEvents(withEvents) {}

    void Fields(auto& f) { f("id", achievementId), f("cr", crystals); }
    void Apply(TransactionDB& db, bool reApply) override;

private:
    std::string achievementId;
    // A whole number, whereas the objective and one-time rewards hold their crystals as double.
    int32_t crystals = 0;
    bool withEvents = false;
};

/// The player has been shown that rank.
class MarkAchievementTransaction : public TransactionOf<MarkAchievementTransaction> {
public:
    explicit MarkAchievementTransaction(std::string achievementId = {}, AchievementRank rank = {})
        : achievementId(std::move(achievementId)), rank(rank) {}

    // The rank is stored itself, not as a step, because Apply sets it as the rank seen.
    void Fields(auto& f) { f("id", achievementId), f("ra", rank); }
    void Apply(TransactionDB& db, bool reApply) override;

private:
    std::string achievementId;
    AchievementRank rank;
};

// Pays the crystals for an objective. The booking changes nothing else, so the record keeps no
// mark of its own that the objective was paid.
class ObjectiveRewardTransaction : public TransactionOf<ObjectiveRewardTransaction> {
public:
    ObjectiveRewardTransaction() = default;
    /// The type is the id of the objective's configuration.
    ObjectiveRewardTransaction(std::string type, double crystals, bool withEvents)
        : type(std::move(type)), crystals(crystals), withEvents(withEvents) {}

    // The crystals are named "co" here, but "cr" in the achievement and one-time records.
    void Fields(auto& f) { f("t", type), f("co", crystals); }
    void Apply(TransactionDB& db, bool reApply) override;

private:
    // Says what the crystals were for; Apply doesn't read it.
    std::string type;
    double crystals = 0;
    bool withEvents = false;
};

/// Paid once for each id, which becomes a tutorial key.
class OneTimeRewardTransaction : public TransactionOf<OneTimeRewardTransaction> {
public:
    OneTimeRewardTransaction() = default;
    OneTimeRewardTransaction(std::string id, double crystals, bool withEvents)
        : id(std::move(id)), crystals(crystals), withEvents(withEvents) {}

    void Fields(auto& f) { f("id", id), f("cr", crystals); }
    bool CheckPreConditions(const TransactionDB& db) const override;
    void Apply(TransactionDB& db, bool reApply) override;

private:
    // Shares its names with the tutorial keys: an id that already exists as such a key counts as
    // paid.
    std::string id;
    double crystals = 0;
    bool withEvents = false;
};

// Exchanges a number of one item for a number of another. Both amounts are stored and no rate is
// computed, so 10 for 3 is as valid as 10 for 1.
class ItemConverterTransaction : public TransactionOf<ItemConverterTransaction> {
public:
    ItemConverterTransaction() = default;
    /// The context names the converter.
    ItemConverterTransaction(std::string context, ConsumableItemType sourceType, int sourceAmount,
                             ConsumableItemType destinationType, int destinationAmount, bool withEvents);

    // The context comes first here and last in the JSON form. These values have no names, so their
    // order must stay.
    void Fields(BinaryFields& f) { f(context, sourceType, sourceAmount, destinationType, destinationAmount); }
    void Fields(JsonFields& f) {
        f("st", sourceType), f("sa", sourceAmount), f("dt", destinationType), f("da", destinationAmount);
        f("ctx", context);
    }
    bool CheckPreConditions(const TransactionDB& db) const override;
    void Apply(TransactionDB& db, bool reApply) override;

private:
    // Kept in the record, but not used by the check or the booking.
    std::string context;
    ConsumableItemType sourceType{}, destinationType{};
    int32_t sourceAmount = 0, destinationAmount = 0;
    bool withEvents = false;
};

// Has a class of its own because the source is fixed as scrap and the amount given also goes into
// the ship statistics.
class ScrapConverterTransaction : public TransactionOf<ScrapConverterTransaction> {
public:
    ScrapConverterTransaction() = default;
    ScrapConverterTransaction(int scrapAmount, ConsumableItemType itemType, int itemAmount, bool withEvents)
        : scrapAmount(scrapAmount), itemType(itemType), itemAmount(itemAmount), withEvents(withEvents) {}

    // The source type isn't stored, as it is always scrap. Here "co" is the number of items
    // received.
    void Fields(auto& f) { f("sc", scrapAmount), f("it", itemType), f("co", itemAmount); }
    bool CheckPreConditions(const TransactionDB& db) const override;
    void Apply(TransactionDB& db, bool reApply) override;

private:
    int32_t scrapAmount = 0;
    ConsumableItemType itemType{};
    int32_t itemAmount = 0;
    bool withEvents = false;
};

}  // namespace velmora::transaction
