#pragma once

// A tutorial key with its value. The backend's JSON holds only flags, whole numbers and times; for other
// values it holds the key alone.

#include <string>

#include "gamedb/TransactionFields.h"

namespace velmora::transaction {

struct TutorialValue {
    std::string key;
    GenericValue val;

    void Fields(BinaryFields& f) { f(key, val); }
    void Fields(JsonFields& f) {
        GenericObjectJson json = GenericObjectJson::From(val);
        if (json.c > 3) json.c = 0;
        f("c", json.c), f("key", key), f("vb", json.vb), f("vi", json.vi);
        if (f.IsReading()) val = json.Value();
    }
};

}  // namespace velmora::transaction
