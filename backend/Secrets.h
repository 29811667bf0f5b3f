#pragma once

// Random secrets and password hashes. Of each secret, only a digest is stored.

#include <semaphore>
#include <string>

#include "backend/Sqlite.h"
#include "engine/Files.h"

namespace velmora::backend {

engine::Bytes RandomBytes(size_t count);
/// Takes the same time wherever the two differ, so that an attacker can't guess a secret byte by byte.
bool ConstantTimeEqual(engine::ByteView one, engine::ByteView other);

/// What is stored of a password. An empty digest matches no password.
struct PasswordDigest {
    engine::Bytes salt, hash;
};

/// Hashes passwords. Each hash takes long and 16 MB of memory, which also slows down a thief of the database.
/// Other requests use the database meanwhile, so what was read before the call may have changed. Only a few
/// passwords are hashed at the same time, however many requests there are.
class Passwords {
public:
    explicit Passwords(Database& database) : database(database) {}

    PasswordDigest DigestOf(const std::string& password);
    bool IsRight(const std::string& password, const PasswordDigest& stored);

private:
    engine::Bytes Hash(const std::string& password, engine::ByteView salt);

    Database& database;
    std::counting_semaphore<> places{8};
};

}  // namespace velmora::backend
