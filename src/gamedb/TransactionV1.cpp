/*
 * Handles the fields that all transactions share: the constructor stamps them, Serialize and
 * Deserialize carry them through the log, and Envelope and ReadEnvelope through JSON. Reading
 * replaces the stamps, so a replayed transaction keeps its original time and build.
 */
#include "gamedb/TransactionV1.h"

#include <utility>

#include "engine/Platform.h"
#include "gamedb/JsonRecords.h"
#include "gamedb/TransactionV1Manager.h"

namespace velmora::transaction {

namespace {
// Created on first use, so that it exists even for a transaction made during static
// initialization.
std::string& BuildHash() {
    static std::string hash;
    return hash;
}
}  // namespace

void TransactionV1::SetBuildHash(std::string hash) { BuildHash() = std::move(hash); }

TransactionV1::TransactionV1()
    : gameVersion(engine::Platform::Current().version),
      gameHash(BuildHash()),
      timestamp(engine::TheClock().UtcNow().ticks) {}

// The binary form has no field names, so Deserialize must read in this very order. The version has
// to stay first: LogRecord::DBVersion picks it out right behind the kind's number.
void TransactionV1::Serialize(DataStream& stream) const {
    stream.Write(dbVersion);
    stream.Write(timestamp);
    stream.Write(gameVersion);
    stream.Write(gameHash);
}

void TransactionV1::Deserialize(DataStream& stream) {
    dbVersion = stream.ReadULong();
    timestamp = stream.ReadLong();
    gameVersion = stream.ReadText();
    gameHash = stream.ReadText();
}

engine::Json TransactionV1::Envelope() const {
    engine::Json json = engine::Json::Object();
    json.Append("cmd", static_cast<int>(TransactionV1Manager::Instance().GetTypeOfTransaction(*this)));
    json.Append("db", WriteJson(jsonlong::From(dbVersion)));
    json.Append("ts", WriteJson(jsonlong::From(timestamp)));
    json.Append("gv", gameVersion);
    json.Append("gh", gameHash);
    return json;
}

// Only db and ts decide the result, and no field changes before both have been read. The kind in
// cmd isn't compared here.
bool TransactionV1::ReadEnvelope(const engine::Json& json) {
    jsonlong version, time;
    if (!json.Is(engine::Json::Kind::Object) || !ReadJson(json["db"], version) || !ReadJson(json["ts"], time))
        return false;
    dbVersion = version.ULongValue();
    timestamp = time.LongValue();
    gameVersion = json["gv"].Text();
    gameHash = json["gh"].Text();
    return true;
}

}  // namespace velmora::transaction
