/*
 * Translates between transaction objects and numbered bodies. Registration fills one map from
 * number to factory, for reading, and one from class to number, for writing. A class must be
 * registered before its first record is written or read.
 */
#include "gamedb/TransactionV1Manager.h"

#include <cxxabi.h>

#include <cstdlib>
#include <typeinfo>

#include "engine/Log.h"

namespace velmora::transaction {

// Each listed kind becomes a case, so a number used twice in the list doesn't compile. Without a
// default, other values reach the last line: 500 gives "500".
std::string NameOf(TransactionV1Type type) {
    switch (type) {
#define VELMORA_TYPE(name, id)    \
    case TransactionV1Type::name: \
        return #name;
        VELMORA_TYPE(Unknown, 0)
        VELMORA_TRANSACTION_TYPES(VELMORA_TYPE)
#undef VELMORA_TYPE
    }
    return std::to_string(static_cast<int32_t>(type));
}

std::string ClassNameOf(const TransactionV1& transaction) {
    int status = 0;
    // The demangled name is allocated with malloc and must be freed here. It is null on failure;
    // then the raw name serves, and free accepts the null.
    char* readable = abi::__cxa_demangle(typeid(transaction).name(), nullptr, nullptr, &status);
    std::string name = readable ? readable : typeid(transaction).name();
    std::free(readable);
    for (size_t at; (at = name.find("::")) != std::string::npos;) name.replace(at, 2, ".");
    return name;
}

TransactionV1Manager& TransactionV1Manager::Instance() {
    // Registrations run during static initialization, in no fixed order across source files. A
    // local static is ready for whichever comes first.
    static TransactionV1Manager manager;
    return manager;
}

void TransactionV1Manager::Register(TransactionV1Type type, std::type_index exactClass, Factory make) {
    if (!lookup.emplace(type, make).second) {
        // Two classes with the same number would read each other's records and damage the player's data.
        engine::LogError("Two classes claim the transaction type " + NameOf(type));
        std::abort();
    }
    // A class registered under two numbers keeps the first for writing, while records of both can
    // be read.
    reverseLookup.emplace(exactClass, type);
}

TransactionV1Type TransactionV1Manager::GetTypeOfTransaction(const TransactionV1& transaction) const {
    // Since the class is polymorphic, typeid gives the object's real class, not TransactionV1. A
    // derived class that isn't registered is not found under its base.
    const auto found = reverseLookup.find(typeid(transaction));
    return found == reverseLookup.end() ? TransactionV1Type::Unknown : found->second;
}

bool TransactionV1Manager::Serialize(engine::Bytes& target, const TransactionV1& transaction) const {
    // Looked up before the target is touched, so that a refusal leaves the caller's bytes as they
    // were.
    const TransactionV1Type type = GetTypeOfTransaction(transaction);
    if (type == TransactionV1Type::Unknown) {
        engine::LogError("Cannot serialize unknown transaction of type: " + ClassNameOf(transaction));
        return false;
    }
    DataStream stream(target);
    stream.Write(static_cast<int32_t>(type));
    transaction.Serialize(stream);
    return true;
}

std::unique_ptr<TransactionV1> TransactionV1Manager::Make(TransactionV1Type type) const {
    const auto found = lookup.find(type);
    if (found != lookup.end()) return found->second();
    engine::LogError("Unknown transaction type id: " + NameOf(type));
    return nullptr;
}

std::unique_ptr<TransactionV1> TransactionV1Manager::Deserialize(engine::ByteView body) const {
    DataStream stream(body);
    std::unique_ptr<TransactionV1> transaction = Make(static_cast<TransactionV1Type>(stream.ReadInt()));
    if (!transaction) return nullptr;
    transaction->Deserialize(stream);
    // The fields must use up the body exactly. Too few bytes make the stream fail, and leftover
    // ones show that the record was written with other fields than the class reads.
    if (stream.Failed() || stream.CanRead()) return nullptr;
    return transaction;
}

}  // namespace velmora::transaction
