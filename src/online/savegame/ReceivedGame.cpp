/*
 * Collects the parts of a downloaded game and then puts them in the place of this device's game.
 * Callers add each response, ask IsWhole, and only then call TakeOver, which doesn't count the
 * parts itself. Part gives an empty value for a part that isn't there, so the checks can read
 * fields without asking first.
 */
#include "online/savegame/ReceivedGame.h"

#include <algorithm>

#include "engine/Log.h"
#include "gamedb/JsonRecords.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/MQMessages.h"
#include "gamedb/model/Statistics.h"
#include "gamedb/model/UserData.h"
#include "online/account/AccountLinking.h"
#include "rules/PaidGoods.h"

namespace velmora {

using engine::Json;
using transaction::TransactionDBManager;

const Json& ReceivedGame::Part(const char* name) const {
    static const Json none;
    const auto found = parts.find(name);
    return found == parts.end() ? none : found->second;
}

bool ReceivedGame::Add(int status, const std::string& answer) {
    auto json = status == 200 ? Json::Parse(answer) : std::nullopt;
    const std::string name = json ? (*json)["partitionId"].Text() : "";
    engine::LogInfo("GOT Partition: " + std::to_string(status) + " " + name);
    // Without valid JSON the name is empty and not in the list, so the empty optional is never
    // dereferenced.
    return std::ranges::count(kParts, name) > 0 && parts.emplace(name, std::move(*json)).second;
}

bool ReceivedGame::IsWhole(const std::string& userId) const {
    // Add admits only names from kParts, and each once, so comparing the counts is enough.
    return parts.size() == kParts.size() && Part("user")["userId"].Text() == userId;
}

// Parts with the versions 40, 42 and 41 give 42.
uint64_t ReceivedGame::Version() const {
    uint64_t highest = 0;
    for (const auto& [name, part] : parts) {
        uint64_t version = 0;
        transaction::ReadJson(part["v"], version);  // the user part has none
        highest = std::max(highest, version);
    }
    return highest;
}

bool ReceivedGame::TakeOver() const {
    // Without a name and password the game would register a new account, and the player's would be lost. And
    // if nothing was ever uploaded, the backend's game is empty, and mustn't replace this one.
    const uint64_t version = Version();
    const std::string& userId = Part("user")["userId"].Text();
    if (version == 0 || userId.empty() || Part("user")["password"].Text().empty()) return false;
    // These two are read into local objects first, so that invalid data ends the method before
    // anything is overwritten.
    transaction::db::MQMessages messages;
    transaction::db::Statistics statistics;
    if (!messages.ReadPartition(Part("mqMessages")) || !statistics.ReadPartition(Part("statistics")))
        return false;

    TransactionDBManager& database = TransactionDBManager::Instance();
    const bool isLastCopy = userId == database.User().UserName || !AccountLinking::IsAccountLinked();
    // Has to come before the overwriting, since it compares the new statistics with those of the
    // game that is still here.
    if (!savegame::KeepPaidGoods(statistics, isLastCopy)) return false;
    database.BeginServerRecovery();
    database.OverwriteInventoryData(Part("inventory"));
    database.OverwriteShipData(Part("ship"));
    database.OverwriteTutorialData(Part("tutorial"));
    database.OverwriteStatisticsData(Part("statistics"));
    database.OverwriteMessagesData(Part("messages"));
    database.OverwriteMqMessagesdata(std::move(messages));
    database.OverwriteUserData(Part("user"));
    database.OverwriteDBId(version);
    return database.EndServerRecovery();
}

}  // namespace velmora
