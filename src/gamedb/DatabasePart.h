#pragma once

// One part of the player's database, such as the inventory or the ship. It knows its binary form in every
// version that was ever written, and the form in which the backend sends it back during a restore.

#include "core/DataStream.h"
#include "engine/Json.h"

namespace velmora::transaction::db {

class BinaryFields;
class JsonFields;

class DatabasePart {
public:
    virtual ~DatabasePart() = default;

    /// Writes the part's own version first, then its newest form.
    void Serialize(DataStream& stream) const;
    /// Reads any known version. An unknown one, or damaged bytes, fail the stream; the database then drops
    /// the whole part, so a reader may leave it half filled.
    void Deserialize(DataStream& stream);
    /// Reads the backend's form into this fresh part; false when it doesn't fit, be it only a doubled key.
    bool ReadPartition(const engine::Json& partition);
    /// The same form, for the side that answers a restore.
    engine::Json WritePartition() const;

    /// What the part consists of (RecordFields.h).
    virtual void Fields(BinaryFields& f) = 0;
    virtual void Fields(JsonFields& f) = 0;
};

}  // namespace velmora::transaction::db
