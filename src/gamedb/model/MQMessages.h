#pragma once

// Messages from other players (invites, answers, gifts) that were already handled. An id begins with the
// message's time: ten digits of Unix seconds. Ids are removed once the backend has deleted their messages.

#include <string>
#include <vector>

#include "gamedb/DatabasePart.h"
#include "gamedb/model/IdList.h"

namespace velmora::transaction::db {

class MQMessages : public DatabasePart {
public:
    void AddMsgId(const std::string& id) { ack.Add(id); }
    bool Contains(const std::string& id) const { return ack.Has(id); }
    /// Sorted.
    std::vector<std::string> Messages() const;
    int Count() const { return static_cast<int>(ack.InOrder().size()); }

    bool HasBefore(int timestamp) const;
    /// True when any was removed. Ids without a time stay.
    bool RemoveAllBefore(int timestamp);

    void Fields(BinaryFields& f) override;
    void Fields(JsonFields& f) override;

private:
    IdList ack;
};

}  // namespace velmora::transaction::db
