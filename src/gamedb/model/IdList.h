#pragma once

// Ids in the order in which they came, each of them once. Whether one is there is known at once, also among
// many: other players and the backend decide how many there are, and what they are called. So they lie
// sorted, not hashed: nobody can choose ids that are slow to find.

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

    /// True when there was one.
    template <class Condition>
    bool RemoveWhere(const Condition& goes) {
        return std::erase_if(ids, [&](const std::string& id) { return goes(id) && known.erase(id) > 0; }) > 0;
    }

    /// A field of a stored record. False when an id stands there twice.
    bool Field(auto& record, const char* name) {
        record(name, ids);
        if (record.IsReading()) known = {ids.begin(), ids.end()};
        return known.size() == ids.size();
    }

private:
    std::vector<std::string> ids;
    std::set<std::string> known;
};

}  // namespace velmora::transaction::db
