#pragma once

// A list of unique ids in the order in which they were added, with a fast look-up. The ids come from other
// players and the backend, so the look-up uses a sorted set and no hash table: nobody can slow it down with
// ids whose hashes collide.

#include <set>
#include <string>
#include <vector>

namespace velmora::transaction::db {

class IdList {
public:
    void Add(const std::string& id) {
        if (known.insert(id).second) ids.push_back(id);
    }
    bool Has(const std::string& id) const { return known.contains(id); }
    const std::vector<std::string>& InOrder() const { return ids; }

    /// True when an id was removed.
    template <class Condition>
    bool RemoveWhere(const Condition& goes) {
        return std::erase_if(ids, [&](const std::string& id) { return goes(id) && known.erase(id) > 0; }) > 0;
    }

    /// A field of a stored record. An id that is listed twice is read once.
    void Field(auto& record, const char* name) {
        record(name, ids);
        if (!record.IsReading()) return;
        known.clear();
        std::erase_if(ids, [&](const std::string& id) { return !known.insert(id).second; });
    }

private:
    std::vector<std::string> ids;
    std::set<std::string> known;
};

}  // namespace velmora::transaction::db
