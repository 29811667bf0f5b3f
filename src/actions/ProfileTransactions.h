/*
 * Each class here is one kind of record: it holds the values of a change, lists them in Fields for
 * the binary and JSON formats, and puts them into the database in Apply. The settings and the name
 * derive from MergingTransactionOf and supply Add, which folds another record of the same type
 * into this one. The others derive from TransactionOf and stand alone. A record made without
 * arguments is an empty one, whose members Fields can fill.
 */
#pragma once

// Changes outside the economy: settings, tutorial keys, name, promotions, rating and privacy consent.

#include <string>

#include "actions/TutorialValue.h"
#include "gamedb/TransactionFields.h"
#include "gamedb/model/Statistics.h"

namespace velmora::transaction {

/// The settings that changed since the last such record.
class SetSettingsTransaction : public MergingTransactionOf<SetSettingsTransaction> {
public:
    // A second value for the same key replaces the first: a volume set to 0.5 and then to 0.8
    // leaves one entry, 0.8.
    void Set(const std::string& key, GenericValue value) { settings[key] = std::move(value); }
    // Counts keys, not calls of Set.
    int Changes() const { return static_cast<int>(settings.Size()); }

    // The values have no names in this call, so their order is the format; changing it changes how
    // stored records are read.
    void Fields(BinaryFields& f) { f(settings, dbInc); }
    void Fields(JsonFields& f) { f("dbi", dbInc), f("se", settings); }
    void Add(const SetSettingsTransaction& other);
    void Apply(TransactionDB& db, bool reApply) override;

private:
    OrderedMap<std::string, GenericValue> settings;
};

class SetTutorialTransaction : public TransactionOf<SetTutorialTransaction> {
public:
    SetTutorialTransaction() = default;
    SetTutorialTransaction(std::string key, GenericValue val) : entry{std::move(key), std::move(val)} {}

    // The entry lists its own fields, so the layout of this record changes with TutorialValue.
    void Fields(auto& f) { entry.Fields(f); }
    void Apply(TransactionDB& db, bool reApply) override;

private:
    TutorialValue entry;
};

class SetPlayerNameTransaction : public MergingTransactionOf<SetPlayerNameTransaction> {
public:
    SetPlayerNameTransaction() = default;
    /// Keeps the first 30 characters, as UTF-16 counts them.
    explicit SetPlayerNameTransaction(const std::string& playerName);

    void Fields(BinaryFields& f) { f(playerName, dbInc); }
    void Fields(JsonFields& f) { f("dbi", dbInc), f("na", playerName); }
    // The other record has to be the later one, because its name replaces this one.
    void Add(const SetPlayerNameTransaction& other) { playerName = other.playerName; }
    void Apply(TransactionDB& db, bool reApply) override;

private:
    std::string playerName;
};

/// The player wants no promotions on that local day. The zero time ends this.
class MarkPromoPopupTransaction : public TransactionOf<MarkPromoPopupTransaction> {
public:
    // The default is the zero time, so a record made without an argument is the one that lifts the
    // mark.
    explicit MarkPromoPopupTransaction(engine::DateTime localTime = {}) : markedAt(localTime) {}

    void Fields(auto& f) { f("time", markedAt); }
    void Apply(TransactionDB& db, bool reApply) override;

private:
    engine::DateTime markedAt;
};

class ActivatePromoTransaction : public TransactionOf<ActivatePromoTransaction> {
public:
    ActivatePromoTransaction() = default;
    /// With the zero time as its end, the promotion has no end.
    ActivatePromoTransaction(std::string promoId, engine::DateTime startTime, engine::DateTime endTime)
        : promoId(std::move(promoId)), startTime(startTime), endTime(endTime) {}

    void Fields(auto& f) { f("id", promoId), f("st", startTime), f("en", endTime); }
    void Apply(TransactionDB& db, bool reApply) override;

private:
    std::string promoId;
    engine::DateTime startTime, endTime;
};

class DeactivatePromoTransaction : public TransactionOf<DeactivatePromoTransaction> {
public:
    DeactivatePromoTransaction() = default;
    DeactivatePromoTransaction(std::string promoId, engine::DateTime time)
        : promoId(std::move(promoId)), time(time) {}

    void Fields(auto& f) { f("id", promoId), f("time", time); }
    void Apply(TransactionDB& db, bool reApply) override;

private:
    std::string promoId;
    engine::DateTime time;
};

/// The player's answer when the game asked for a rating.
class RatingTransaction : public TransactionOf<RatingTransaction> {
public:
    using RatingResult = db::Statistics::Rating::RatingResult;

    explicit RatingTransaction(engine::DateTime time = {}, RatingResult result = RatingResult::NoAnswer)
        : time(time), result(result) {}

    // Here the time comes first, in the JSON form the result. The two orders are independent of
    // each other.
    void Fields(BinaryFields& f) { f(time, result); }
    void Fields(JsonFields& f) { f("r", result), f("t", time); }
    void Apply(TransactionDB& db, bool reApply) override;

private:
    engine::DateTime time;
    RatingResult result;
};

/// The privacy consent.
class AcceptDSGVOTransaction : public TransactionOf<AcceptDSGVOTransaction> {
public:
    // Without an argument the consent counts as not given.
    explicit AcceptDSGVOTransaction(bool accepted = false) : accepted(accepted) {}

    void Fields(auto& f) { f("ac", accepted); }
    void Apply(TransactionDB& db, bool reApply) override;

private:
    bool accepted;
};

}  // namespace velmora::transaction
