/*
 * Registers each tracking record under its type during static initialization, so that the records
 * can be looked up by type, and holds the one Apply among them that changes the database.
 */
#include "actions/TrackingTransactions.h"

#include "gamedb/TransactionDB.h"
#include "gamedb/TransactionV1Manager.h"

namespace velmora::transaction {

namespace {
const RegisterTransaction<TrackAdIdTransaction> kTrackAdId{TransactionV1Type::TrackAdId};
const RegisterTransaction<TrackAppsFlyerIdTransaction> kTrackAppsFlyerId{TransactionV1Type::TrackAppsFlyerId};
const RegisterTransaction<TrackPlayerIdTransaction> kTrackPlayerId{TransactionV1Type::TrackPlayerId};
const RegisterTransaction<AttributionTransaction> kAttribution{TransactionV1Type::Attribution};
const RegisterTransaction<AttributionTransaction_v2> kAttribution2{TransactionV1Type::Attribution_v2};
const RegisterTransaction<CustomTrackingTransaction> kCustomTracking{TransactionV1Type::CustomTracking};
const RegisterTransaction<UserBehaviourTransaction> kUserBehaviour{TransactionV1Type::UserBehaviour};
}  // namespace

// Assigns instead of adding, so applying the record again gives the same result, and a later
// record replaces the id.
void TrackPlayerIdTransaction::Apply(TransactionDB& db, bool) { db.Statistics.meta.PlayerTrackingId = id; }

}  // namespace velmora::transaction
