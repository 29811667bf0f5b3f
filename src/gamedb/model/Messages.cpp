/*
 * Stores two id lists: the binary form nests each in its own versioned record, while the JSON puts
 * both side by side in one object.
 */
#include "gamedb/model/Messages.h"

#include "gamedb/RecordFields.h"

namespace velmora::transaction::db {

void Messages::DevMessages::Fields(BinaryFields& f) {
    f.Version(1);
    acks.Field(f, "devMsg");
}

void Messages::Broadcast::Fields(BinaryFields& f) {
    f.Version(1);
    viewed.Field(f, "broadcast");
}

void Messages::Fields(BinaryFields& f) {
    f.Version(1);
    f(devMessages, broadcast);
}

void Messages::Fields(JsonFields& f) {
    broadcast.viewed.Field(f, "broadcast");
    devMessages.acks.Field(f, "devMsg");
}

}  // namespace velmora::transaction::db
