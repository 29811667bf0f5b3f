#pragma once

// How the backend makes and keeps secrets: of none of them is more stored than a digest.

#include <string>

#include "backend/Sqlite.h"
#include "engine/Files.h"

namespace velmora::backend {

engine::Bytes RandomBytes(size_t count);
/// Takes the same time wherever the two differ.
bool IsSameSecret(engine::ByteView one, engine::ByteView other);

/// What is stored of a password. An empty one is that of nobody.
struct PasswordDigest {
    engine::Bytes salt, hash;
};

/// To try a password takes long, also for whoever has got hold of the database. Others have their turn at it
/// meanwhile, so that what was read before may have changed.
class Passwords {
public:
    explicit Passwords(Database& database) : database(database) {}

    PasswordDigest DigestOf(const std::string& password);
    bool IsRight(const std::string& password, const PasswordDigest& stored);

private:
    engine::Bytes Hash(const std::string& password, engine::ByteView salt);

    Database& database;
};

}  // namespace velmora::backend
