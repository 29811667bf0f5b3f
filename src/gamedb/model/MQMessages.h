#pragma once

// Messages from other players (invites, answers, gifts) that were already handled. An id begins with the
// message's time: ten digits of Unix seconds. The oldest ones are forgotten once the backend has, too.

#include <string>
#include <unordered_set>
#include <vector>

#include "gamedb/DatabasePart.h"

namespace velmora::transaction::db {

class MQMessages : public DatabasePart {
public:
    void AddMsgId(const std::string& id);
    bool Contains(const std::string& id) const { return ackLookup.contains(id); }
    /// Sorted.
    std::vector<std::string> Messages() const;
    int Count() const { return static_cast<int>(ack.size()); }

    bool HasBefore(int timestamp) const;
    /// True when there was one. Ids without a time stay.
    bool RemoveAllBefore(int timestamp);

    void Fields(BinaryFields& f) override;
    void Fields(JsonFields& f) override;

private:
    /// False when an id stands there twice.
    bool FillLookup();

    std::vector<std::string> ack;  // in the order they came
    std::unordered_set<std::string> ackLookup;
};

}  // namespace velmora::transaction::db
