#pragma once

// Messages from the developers that the player has already received, so that none is given twice.

#include <string>
#include <vector>

#include "gamedb/DatabasePart.h"

namespace velmora::transaction::db {

class Messages : public DatabasePart {
public:
    /// Messages that brought items or repaired data.
    class DevMessages {
    public:
        void AddMsgId(const std::string& id);
        bool hasAckedMsgId(const std::string& id) const;

        void Fields(BinaryFields& f);

    private:
        friend class Messages;
        std::vector<std::string> acks;
    };

    /// News for everybody.
    class Broadcast {
    public:
        void AddViewed(const std::string& msgId);
        bool HasViewed(const std::string& msgId) const;

        void Fields(BinaryFields& f);

    private:
        friend class Messages;
        std::vector<std::string> viewed;
    };

    DevMessages devMessages;
    Broadcast broadcast;

    void Fields(BinaryFields& f) override;
    void Fields(JsonFields& f) override;
};

}  // namespace velmora::transaction::db
