#pragma once

// What the player has already been shown: tutorial steps, hints, one-time rewards. Each is a value under the
// key that names it.

#include <string>

#include "gamedb/DatabasePart.h"
#include "gamedb/RecordFields.h"

namespace velmora::transaction::db {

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

    void Fields(BinaryFields& f) override;
    void Fields(JsonFields& f) override;

private:
    OrderedMap<std::string, GenericValue> tutorialData;
};

}  // namespace velmora::transaction::db
