/*
 * Draws random bytes, compares secrets, and turns passwords into salted scrypt hashes. A digest
 * keeps its salt, so a password is checked by hashing it again with that salt. Both ways lead
 * through Hash, which gives up the database turn and therefore throws within an open change.
 */
#include "backend/Secrets.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>

#include <stdexcept>
#include <utility>

#include "engine/Digests.h"

namespace velmora::backend {

using engine::Bytes;
using engine::ByteView;

Bytes RandomBytes(size_t count) {
    auto bytes = engine::RandomBytes(count);
    if (!bytes) throw std::runtime_error("no random bytes");
    return std::move(*bytes);
}

bool ConstantTimeEqual(ByteView one, ByteView other) {
    return one.size() == other.size() && CRYPTO_memcmp(one.data(), other.data(), one.size()) == 0;
}

PasswordDigest Passwords::DigestOf(const std::string& password) {
    Bytes salt = RandomBytes(16), hash = Hash(password, salt);
    return {std::move(salt), std::move(hash)};
}

bool Passwords::IsRight(const std::string& password, const PasswordDigest& stored) {
    return ConstantTimeEqual(Hash(password, stored.salt), stored.hash);
}

Bytes Passwords::Hash(const std::string& password, ByteView salt) {
    Bytes hash(32);
    const bool isDone = database.RunUnlocked([&] {
        // Taken only after the turn is given up, so a thread that waits for a place doesn't hold
        // up the database.
        places.acquire();
        // The memory is 128 * 8 * 16384 bytes, which is 16 MB and stays below the limit of 32 MB
        // passed here.
        const int result = EVP_PBE_scrypt(password.data(), password.size(), salt.data(), salt.size(), 1 << 14,
                                          8, 1, 32 << 20, hash.data(), hash.size());
        places.release();
        return result == 1;
    });
    if (!isDone) throw std::runtime_error("no memory to hash a password");
    return hash;
}

}  // namespace velmora::backend
