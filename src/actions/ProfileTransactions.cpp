/*
 * Writes the player's settings, tutorial state, name, promotions, rating and consent to the
 * database. Each Apply sets values in one area from what the record carries, without reading the
 * clock, so a replay uses the original times. None of them queues an event or treats a replay
 * differently. Only the settings record has an Add here, which combines two records before they
 * are applied.
 */
#include "actions/ProfileTransactions.h"

#include "actions/Booking.h"
#include "engine/Utf8.h"
#include "gamedb/TransactionDB.h"
#include "gamedb/TransactionV1Manager.h"

namespace velmora::transaction {

namespace {
const RegisterTransaction<SetSettingsTransaction> kSetSettings{TransactionV1Type::SetSettings};
const RegisterTransaction<SetTutorialTransaction> kSetTutorial{TransactionV1Type::SetTutorial};
const RegisterTransaction<SetPlayerNameTransaction> kSetPlayerName{TransactionV1Type::SetPlayerName};
const RegisterTransaction<MarkPromoPopupTransaction> kMarkPromoPopup{TransactionV1Type::MarkPromoPopup};
const RegisterTransaction<ActivatePromoTransaction> kActivatePromo{TransactionV1Type::ActivatePromo};
const RegisterTransaction<DeactivatePromoTransaction> kDeactivatePromo{TransactionV1Type::DeactivatePromo};
const RegisterTransaction<RatingTransaction> kRating{TransactionV1Type::Rating};
const RegisterTransaction<AcceptDSGVOTransaction> kAcceptDSGVO{TransactionV1Type::AcceptDSGVO};
}  // namespace

void SetSettingsTransaction::Add(const SetSettingsTransaction& other) {
    ReplaceEntries(settings, other.settings);
}

// Only the keys in the record are written; other settings keep their values.
void SetSettingsTransaction::Apply(TransactionDB& db, bool) {
    for (const auto& [key, value] : settings) db.Inventory.settings.Set(key, value);
}

void SetTutorialTransaction::Apply(TransactionDB& db, bool) {
    db.TutorialData.SetTutorialKey(entry.key, entry.val);
}

// The limit counts UTF-16 units, not bytes or visible characters: an emoji outside the basic plane
// takes two, so 15 of them fill the 30. The name is cut before it is stored, so Apply can use it
// as it is.
SetPlayerNameTransaction::SetPlayerNameTransaction(const std::string& playerName)
    : playerName(engine::FirstUtf16Units(playerName, 30)) {}

void SetPlayerNameTransaction::Apply(TransactionDB& db, bool) { db.Statistics.meta.Name = playerName; }

void MarkPromoPopupTransaction::Apply(TransactionDB& db, bool) {
    // Despite its name, the field receives a time and not a flag.
    db.Inventory.promo.DontShowPopupToday = markedAt;
}

void ActivatePromoTransaction::Apply(TransactionDB& db, bool) {
    db.Inventory.promo.ActivatePromo(promoId, startTime, endTime);
}

void DeactivatePromoTransaction::Apply(TransactionDB& db, bool) {
    db.Inventory.promo.DeactivatePromo(promoId, time);
}

// The count goes up by one with each Apply, say from 2 to 3, while time and answer are
// overwritten. The result therefore depends on the state before, and only the last answer is kept.
void RatingTransaction::Apply(TransactionDB& db, bool) {
    db::Statistics::Rating& rating = db.Statistics.rating;
    ++rating.Count;
    rating.Timestamp = time;
    rating.Answer = result;
}

void AcceptDSGVOTransaction::Apply(TransactionDB& db, bool) {
    // A refusal changes nothing, so it doesn't take back a consent given earlier.
    if (accepted) db.Statistics.meta.DSVGOAccepted = true;
}

}  // namespace velmora::transaction
