#include "gamedb/model/MQMessages.h"

#include <algorithm>

#include "gamedb/RecordFields.h"

namespace velmora::transaction::db {

namespace {

constexpr size_t kTimeDigits = 10;

bool IsBefore(std::string_view id, int timestamp) {
    if (id.size() < kTimeDigits) return false;
    const auto time = ParseInt(id.substr(0, kTimeDigits));
    return time && *time < timestamp;
}

}  // namespace

void MQMessages::AddMsgId(const std::string& id) {
    if (ackLookup.insert(id).second) ack.push_back(id);
}

std::vector<std::string> MQMessages::Messages() const {
    std::vector<std::string> sorted = ack;
    std::ranges::sort(sorted);
    return sorted;
}

bool MQMessages::HasBefore(int timestamp) const {
    return std::ranges::any_of(ack, [&](const std::string& id) { return IsBefore(id, timestamp); });
}

bool MQMessages::RemoveAllBefore(int timestamp) {
    return std::erase_if(ack, [&](const std::string& id) {
               if (!IsBefore(id, timestamp)) return false;
               ackLookup.erase(id);
               return true;
           }) > 0;
}

void MQMessages::Fields(BinaryFields& f) {
    f.Version(1);
    f(ack);
    if (f.IsReading() && !FillLookup()) f.Fail();
}

void MQMessages::Fields(JsonFields& f) {
    f("ack", ack);
    if (f.IsReading() && !FillLookup()) f.Fail();
}

bool MQMessages::FillLookup() {
    ackLookup = {ack.begin(), ack.end()};
    return ackLookup.size() == ack.size();
}

}  // namespace velmora::transaction::db
