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
    /// Reads any known version. An unknown version or damaged bytes fail the stream. The database then
    /// discards all that it read, so the part may be left half filled.
    void Deserialize(DataStream& stream);
    /// Reads the backend's form into this fresh part; false when it doesn't fit, or a key occurs twice.
    bool ReadPartition(const engine::Json& partition);
    /// Writes the form that ReadPartition reads, for the backend, which answers a restore with it.
    engine::Json WritePartition() const;

    /// Lists the part's fields, both for writing and for reading (RecordFields.h).
    virtual void Fields(BinaryFields& f) = 0;
    virtual void Fields(JsonFields& f) = 0;
};

}  // namespace velmora::transaction::db
