#pragma once

// Knows every kind of transaction: the number that stands for it in the log, and how to make an empty one.
// Each class registers itself in its own source file:
//
//     const RegisterTransaction<SessionTransaction> kSession{TransactionV1Type::Session};

#include <memory>
#include <string>
#include <typeindex>
#include <unordered_map>

#include "engine/Files.h"
#include "gamedb/TransactionV1.h"
#include "gamedb/TransactionV1Type.h"

namespace velmora::transaction {

class TransactionV1Manager {
public:
    using Factory = std::unique_ptr<TransactionV1> (*)();

    static TransactionV1Manager& Instance();

    /// Appends the kind's number and the transaction's fields. False, and nothing written, for a class that
    /// isn't registered.
    bool Serialize(engine::Bytes& target, const TransactionV1& transaction) const;
    /// None for an unknown number, and for bytes that don't hold such a transaction from end to end.
    std::unique_ptr<TransactionV1> Deserialize(engine::ByteView body) const;

    /// An empty transaction of that kind; none for an unknown number.
    std::unique_ptr<TransactionV1> Make(TransactionV1Type type) const;

    /// The number of exactly this class; a derived class has its own.
    TransactionV1Type GetTypeOfTransaction(const TransactionV1& transaction) const;

    void Register(TransactionV1Type type, std::type_index exactClass, Factory make);

private:
    std::unordered_map<TransactionV1Type, Factory> lookup;
    std::unordered_map<std::type_index, TransactionV1Type> reverseLookup;
};

template <class T>
struct RegisterTransaction {
    explicit RegisterTransaction(TransactionV1Type type) {
        TransactionV1Manager::Instance().Register(
            type, typeid(T), []() -> std::unique_ptr<TransactionV1> { return std::make_unique<T>(); });
    }
};

/// "velmora.transaction.SessionTransaction", for log messages.
std::string ClassNameOf(const TransactionV1& transaction);

}  // namespace velmora::transaction
