#pragma once

// What the player has already been shown: tutorial steps, hints, one-time rewards. Each is a value under the
// key that names it.

#include <map>
#include <string>
#include <string_view>

#include "gamedb/DatabasePart.h"
#include "gamedb/RecordFields.h"

namespace velmora::transaction::db {

class StoredTimes;

class TutorialData : public DatabasePart {
public:
    void SetTutorialKey(const std::string& key, GenericValue value) { tutorialData[key] = std::move(value); }
    bool ExistsTutorialKey(const std::string& key) const { return tutorialData.Has(key); }
    /// The key is there, and its value has that type.
    template <class T>
    bool ExistsTutorialKey(const std::string& key) const {
        const GenericValue* value = tutorialData.Find(key);
        return value && std::holds_alternative<T>(*value);
    }
    /// Also returns the fallback when the value has another type.
    template <class T>
    T GetTutorialKey(const std::string& key, T fallback) const {
        return ValueOr(tutorialData.Find(key), std::move(fallback));
    }
    /// The integer values whose keys consist of the prefix and a number, sorted by that number.
    std::map<int32_t, int32_t> NumbersUnder(std::string_view prefix) const;

    void Fields(BinaryFields& f) override;
    void Fields(JsonFields& f) override;
    void Times(StoredTimes& times);

private:
    OrderedMap<std::string, GenericValue> tutorialData;
};

}  // namespace velmora::transaction::db
