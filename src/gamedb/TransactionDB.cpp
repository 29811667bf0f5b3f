/*
 * Applies numbered transactions to the player's state and moves that state to and from two files.
 * A transaction must carry the number the database expects next, which makes replaying a log
 * repeatable: what is already contained gets skipped. Saving turns the parts into a payload, adds
 * a digest and replaces one copy after the other. Loading ranks the copies by version and falls
 * back to the second if the first can't be parsed. State is read into a separate object and
 * swapped in only when complete.
 */
#include "gamedb/TransactionDB.h"

#include <array>

#include "engine/Log.h"
#include "engine/Platform.h"
#include "engine/SafeFiles.h"
#include "gamedb/FrameBudget.h"
#include "gamedb/TransactionV1Manager.h"
#include "gamedb/WithDigest.h"

namespace velmora::transaction {

using engine::Bytes;
using engine::ByteView;
using engine::TheFiles;

namespace {

constexpr int32_t kFormat = 2;

/// The parts in the order of the file. The oldest format ends before the last one.
template <class State>
auto PartsOf(State& state) {
    using Part = std::conditional_t<std::is_const_v<State>, const db::DatabasePart, db::DatabasePart>;
    // Payload and deserialize both walk this list, so a changed order would make existing files
    // unreadable.
    return std::array<Part*, 7>{&state.User,       &state.Inventory, &state.ShipData,  &state.TutorialData,
                                &state.Statistics, &state.Messages,  &state.MQMessages};
}

// Reads just the format and the version, enough to rank two copies without parsing their parts. An
// unknown format counts as version 0.
uint64_t readDBVersion(ByteView payload) {
    DataStream stream(payload);
    const int32_t format = stream.ReadInt();
    return format == 1 || format == kFormat ? stream.ReadULong() : 0;
}

}  // namespace

bool TransactionDB::applyTransaction(TransactionV1& transaction, bool isReapply) {
    if (inTransaction) {
        engine::LogError("Cannot interrupt current Transaction!");
        return false;
    }
    // At 41 only a transaction numbered 41 is accepted. With an increment of 1 the database then
    // expects 42, so applying the same one twice has no effect.
    if (transaction.DBVersion() != latestTransaction) {
        engine::LogInfo("Ignoring Transaction " + ClassNameOf(transaction) + " " +
                        std::to_string(transaction.DBVersion()));
        return false;
    }
    {
        // Clears the flag at the end of this block, before the callbacks run, and also if Apply
        // throws.
        struct Guard {
            bool& flag;
            explicit Guard(bool& flag) : flag(flag) { flag = true; }
            ~Guard() { flag = false; }
        } guard(inTransaction);
        notifications.clear();
        // Must be set before Apply, because AfterApply checks it to drop callbacks during a
        // replay.
        inReplay = isReapply;
        transaction.Apply(*this, isReapply);
        latestTransaction += transaction.DBIncrement();
    }
    // A callback may apply another transaction, which fills the list again.
    auto due = std::exchange(notifications, {});
    for (const auto& notify : due) notify();
    return true;
}

// The list is held by reference across frames, so it must outlive the routine.
engine::Routine TransactionDB::ReapplyTransactionsCo(const TransactionList& list) {
    FrameBudget budget;
    for (const auto& transaction : list) {
        // The expected number grows with each replay: a database at 40 skips 38 and 39 of a list,
        // then takes 40 and 41.
        if (transaction->DBVersion() == latestTransaction) applyTransaction(*transaction, true);
        if (!budget.IsSpent()) continue;
        co_await engine::EndOfFrame{};
        budget = FrameBudget();
    }
}

Bytes TransactionDB::Payload() const {
    Bytes payload;
    DataStream stream(payload);
    stream.Write(kFormat);
    stream.Write(latestTransaction);
    for (const db::DatabasePart* part : PartsOf(static_cast<const PlayerState&>(*this)))
        part->Serialize(stream);
    // Empty bytes signal failure. FileBytes passes them on unframed, since a length and digest
    // around them would hide it.
    return stream.Failed() ? Bytes() : payload;
}

Bytes TransactionDB::FileBytes() const {
    const Bytes payload = Payload();
    return payload.empty() ? payload : WithDigest(payload);
}

bool TransactionDB::deserialize(ByteView payload) {
    DataStream stream(payload);
    const int32_t format = stream.ReadInt();
    if (format != 1 && format != kFormat) return false;
    const uint64_t version = stream.ReadULong();
    PlayerState read;
    auto parts = PartsOf(read);
    // Format 1 has six parts, so MQMessages keeps its default state there.
    for (size_t i = 0; i < parts.size() - (format == 1 ? 1 : 0) && !stream.Failed(); ++i)
        parts[i]->Deserialize(stream);
    // Bytes left over after the last part mean that the payload doesn't fit the format, so it is
    // refused too.
    if (stream.Failed() || stream.CanRead()) return false;
    static_cast<PlayerState&>(*this) = std::move(read);
    latestTransaction = lastSavedTransaction = version;
    return true;
}

bool TransactionDB::TryLoad(const std::string& from) {
    const std::string paths[] = {GetDBFilePath(from, 0), GetDBFilePath(from, 1)};
    const DigestedFile copies[] = {ReadWithDigest(TheFiles(), paths[0]),
                                   ReadWithDigest(TheFiles(), paths[1])};
    const auto version = [&](int copy) {
        return copies[copy].content ? readDBVersion(*copies[copy].content) : 0;
    };
    // SaveCopies writes a before b, so an interrupted save can leave a at 42 and b at 41; a is
    // then tried first. With equal versions b comes first.
    const int newer = copies[1].content && version(1) >= version(0) ? 1 : 0;
    couldNotRead = false;
    // A copy that the disk failed to deliver stays where it is, as it may be intact.
    for (const int copy : {0, 1})
        if (!copies[copy].content && !copies[copy].couldNotRead) SetAside(TheFiles(), paths[copy]);
    for (const int copy : {newer, 1 - newer}) {
        if (!copies[copy].content) continue;
        if (deserialize(*copies[copy].content)) return true;
        // The digest matched but the content couldn't be parsed, so this copy makes way and the
        // other gets its turn.
        SetAside(TheFiles(), paths[copy]);
    }
    couldNotRead = copies[0].couldNotRead || copies[1].couldNotRead;
    return false;
}

void TransactionDB::TakeOver(const TransactionDB& other) {
    static_cast<PlayerState&>(*this) = other;
    // lastSavedTransaction stays, since nothing has been written to this database's own files.
    latestTransaction = other.latestTransaction;
}

bool TransactionDB::SaveCopies(engine::Files& files, const std::string& name, ByteView fileBytes) {
    const std::string a = GetDBFilePath(name, 0), b = GetDBFilePath(name, 1);
    // If a fails, b isn't touched and still holds the old state.
    return ReplaceFile(files, a, fileBytes) && ReplaceFile(files, b, fileBytes) && files.Sync(b);
}

bool TransactionDB::Save() {
    if (!SaveCopies(TheFiles(), name, FileBytes())) {
        engine::LogError("Could not save the database " + name);
        return false;
    }
    // Reached only when both copies are written; after a failure the last saved version stays as
    // it was.
    MarkSaved(latestTransaction);
    return true;
}

void TransactionDB::ResetDB() {
    engine::LogInfo("Resetting DB");
    PlayerState fresh;
    // Has to be rescued before the assignment below overwrites the whole state.
    fresh.MQMessages = std::move(MQMessages);
    static_cast<PlayerState&>(*this) = std::move(fresh);
    latestTransaction = 0;
}

std::string TransactionDB::GetDBFilePath(const std::string& name, int backupIdx) {
    // "LIVE" gives "LIVEa.db" for index 0 and "LIVEb.db" for any other.
    return name + (backupIdx == 0 ? "a.db" : "b.db");
}

bool TransactionDB::ExistsDBFiles(const std::string& name) {
    return TheFiles().Exists(GetDBFilePath(name, 0)) || TheFiles().Exists(GetDBFilePath(name, 1));
}

}  // namespace velmora::transaction
