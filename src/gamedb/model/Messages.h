#pragma once

// Messages from the developers that the player has already received, so that none is given twice.

#include <string>

#include "gamedb/DatabasePart.h"
#include "gamedb/model/IdList.h"

namespace velmora::transaction::db {

class Messages : public DatabasePart {
public:
    /// Messages that brought items or repaired data.
    class DevMessages {
    public:
        void AddMsgId(const std::string& id) { acks.Add(id); }
        bool hasAckedMsgId(const std::string& id) const { return acks.Has(id); }

        void Fields(BinaryFields& f);

    private:
        friend class Messages;
        IdList acks;
    };

    /// News for all players.
    class Broadcast {
    public:
        void AddViewed(const std::string& msgId) { viewed.Add(msgId); }
        bool HasViewed(const std::string& msgId) const { return viewed.Has(msgId); }

        void Fields(BinaryFields& f);

    private:
        friend class Messages;
        IdList viewed;
    };

    DevMessages devMessages;
    Broadcast broadcast;

    void Fields(BinaryFields& f) override;
    void Fields(JsonFields& f) override;
};

}  // namespace velmora::transaction::db
