/*
 * Keeps a list of handled message ids and finds the outdated ones by the time at the start of each
 * id.
 */
#include "gamedb/model/MQMessages.h"

#include <algorithm>

#include "gamedb/RecordFields.h"

namespace velmora::transaction::db {

namespace {

constexpr size_t kTimeDigits = 10;

bool IsBefore(std::string_view id, int timestamp) {
    // A shorter id could parse as a small number and look very old, so it counts as having no
    // time.
    if (id.size() < kTimeDigits) return false;
    const auto time = ParseInt(id.substr(0, kTimeDigits));
    return time && *time < timestamp;
}

}  // namespace

std::vector<std::string> MQMessages::Messages() const {
    std::vector<std::string> sorted = ack.InOrder();
    // The times have equal length, so sorting as text also sorts by time.
    std::ranges::sort(sorted);
    return sorted;
}

bool MQMessages::HasBefore(int timestamp) const {
    return std::ranges::any_of(ack.InOrder(), [&](const std::string& id) { return IsBefore(id, timestamp); });
}

bool MQMessages::RemoveAllBefore(int timestamp) {
    return ack.RemoveWhere([&](const std::string& id) { return IsBefore(id, timestamp); });
}

void MQMessages::Fields(BinaryFields& f) {
    f.Version(1);
    ack.Field(f, "ack");
}

void MQMessages::Fields(JsonFields& f) { ack.Field(f, "ack"); }

}  // namespace velmora::transaction::db
