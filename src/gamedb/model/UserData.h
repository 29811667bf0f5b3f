#pragma once

// The player's account with the backend.

#include "gamedb/DatabasePart.h"

namespace velmora::transaction::db {

class UserData : public DatabasePart {
public:
    void Serialize(DataStream& stream) const override { stream.Write(int32_t{1}); }
    void Deserialize(DataStream& stream) override {
        if (stream.ReadInt() != 1) stream.Fail();
    }
    bool ReadPartition(const engine::Json&) override { return true; }
};

}  // namespace velmora::transaction::db
