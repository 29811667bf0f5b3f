#include "backend/Secrets.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <stdexcept>
#include <utility>

namespace velmora::backend {

using engine::Bytes;
using engine::ByteView;

Bytes RandomBytes(size_t count) {
    Bytes bytes(count);
    if (RAND_bytes(bytes.data(), static_cast<int>(count)) != 1) throw std::runtime_error("no random bytes");
    return bytes;
}

bool IsSameSecret(ByteView one, ByteView other) {
    return one.size() == other.size() && CRYPTO_memcmp(one.data(), other.data(), one.size()) == 0;
}

PasswordDigest Passwords::DigestOf(const std::string& password) {
    Bytes salt = RandomBytes(16), hash = Hash(password, salt);
    return {std::move(salt), std::move(hash)};
}

bool Passwords::IsRight(const std::string& password, const PasswordDigest& stored) {
    return IsSameSecret(Hash(password, stored.salt), stored.hash);
}

Bytes Passwords::Hash(const std::string& password, ByteView salt) {
    return database.LetOthersIn([&] {
        Bytes hash(32);
        if (EVP_PBE_scrypt(password.data(), password.size(), salt.data(), salt.size(), 1 << 14, 8, 1,
                           32 << 20, hash.data(), hash.size()) != 1)
            throw std::runtime_error("no memory to hash a password");
        return hash;
    });
}

}  // namespace velmora::backend
