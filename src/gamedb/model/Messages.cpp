#include "gamedb/model/Messages.h"

#include <algorithm>

#include "gamedb/RecordFields.h"

namespace velmora::transaction::db {

void Messages::DevMessages::AddMsgId(const std::string& id) {
    if (!hasAckedMsgId(id)) acks.push_back(id);
}

bool Messages::DevMessages::hasAckedMsgId(const std::string& id) const {
    return std::ranges::find(acks, id) != acks.end();
}

void Messages::DevMessages::Fields(BinaryFields& f) {
    f.Version(1);
    f(acks);
}

void Messages::Broadcast::AddViewed(const std::string& msgId) {
    if (!HasViewed(msgId)) viewed.push_back(msgId);
}

bool Messages::Broadcast::HasViewed(const std::string& msgId) const {
    return std::ranges::find(viewed, msgId) != viewed.end();
}

void Messages::Broadcast::Fields(BinaryFields& f) {
    f.Version(1);
    f(viewed);
}

void Messages::Fields(BinaryFields& f) {
    f.Version(1);
    f(devMessages, broadcast);
}

void Messages::Fields(JsonFields& f) { f("broadcast", broadcast.viewed), f("devMsg", devMessages.acks); }

}  // namespace velmora::transaction::db
