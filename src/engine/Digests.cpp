/*
 * Wraps OpenSSL's digests, HMAC, Base64 and random source as plain functions from bytes to values.
 * The plain digests share Digested(), and each keeps the method that it fetched once in a static
 * of its own. Crc32() works from a table computed at compile time instead.
 */
#include "engine/Digests.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>

namespace engine {

namespace {

/// A context is reused, since making one costs more than digesting a short record.
template <size_t kSize>
Digest<kSize> Digested(const EVP_MD* method, ByteView bytes) {
    struct Context {
        EVP_MD_CTX* context = EVP_MD_CTX_new();
        ~Context() { EVP_MD_CTX_free(context); }
    };
    // There is one context for each thread and digest size, so threads don't share any.
    // EVP_DigestInit_ex starts it afresh for each digest.
    thread_local const Context kept;
    Digest<kSize> digest{};
    EVP_DigestInit_ex(kept.context, method, nullptr);
    EVP_DigestUpdate(kept.context, bytes.data(), bytes.size());
    EVP_DigestFinal_ex(kept.context, digest.data(), nullptr);
    return digest;
}

/// Looking a method up by name takes a lock and a search each time, so callers keep the result.
const EVP_MD* Method(const char* name) { return EVP_MD_fetch(nullptr, name, nullptr); }

// Entry i is what eight single-bit steps make of the byte i, so Crc32() can take a whole byte at
// once. The constant is the CRC-32 polynomial with its bits mirrored, which is why the shifts go
// right.
constexpr std::array<uint32_t, 256> kCrcTable = [] {
    std::array<uint32_t, 256> table{};
    for (uint32_t i = 0; i < 256; ++i) {
        uint32_t value = i;
        for (int bit = 0; bit < 8; ++bit) value = value >> 1 ^ (value & 1 ? 0xedb88320u : 0);
        table[i] = value;
    }
    return table;
}();

}  // namespace

Digest<16> Md5(ByteView bytes) {
    static const EVP_MD* const method = Method("MD5");
    return Digested<16>(method, bytes);
}

Digest<20> Sha1(ByteView bytes) {
    static const EVP_MD* const method = Method("SHA1");
    return Digested<20>(method, bytes);
}

Digest<32> Sha256(ByteView bytes) {
    static const EVP_MD* const method = Method("SHA256");
    return Digested<32>(method, bytes);
}

Digest<32> HmacSha256(ByteView key, ByteView bytes) {
    Digest<32> digest{};
    HMAC(EVP_sha256(), key.data(), static_cast<int>(key.size()), bytes.data(), bytes.size(), digest.data(),
         nullptr);
    return digest;
}

uint32_t Crc32(ByteView bytes) {
    // Starting from all ones makes leading zero bytes count. Empty input gives 0, since the two
    // inversions cancel out.
    uint32_t crc = ~0u;
    for (const uint8_t byte : bytes) crc = crc >> 8 ^ kCrcTable[(crc ^ byte) & 0xff];
    return ~crc;
}

std::string Base64(ByteView bytes) {
    // Each started group of three bytes becomes four characters: 4 bytes need 8, and 9 with the
    // zero.
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');  // one more for the closing zero
    const int length = EVP_EncodeBlock(reinterpret_cast<uint8_t*>(text.data()), bytes.data(),
                                       static_cast<int>(bytes.size()));
    text.resize(length);
    return text;
}

std::optional<Bytes> FromBase64(std::string_view text) {
    if (text.size() % 4 != 0) return std::nullopt;
    if (text.empty()) return Bytes();
    const size_t padding = text.ends_with("==") ? 2 : text.ends_with("=");
    // EVP_DecodeBlock takes dashes and blanks for the end of the text.
    if (text.find_first_of("=- \t\r\n") < text.size() - padding) return std::nullopt;
    Bytes bytes(text.size() / 4 * 3);
    if (EVP_DecodeBlock(bytes.data(), BytesOf(text).data(), static_cast<int>(text.size())) < 0)
        return std::nullopt;
    // Four characters always decode to three bytes, so "QQ==" gives 3, and the two that stand for
    // padding are cut off.
    bytes.resize(bytes.size() - padding);
    return bytes;
}

std::string HexText(ByteView bytes) {
    static constexpr char digits[] = "0123456789abcdef";
    std::string text;
    for (const uint8_t byte : bytes) {
        text += digits[byte >> 4];
        text += digits[byte & 15];
    }
    return text;
}

std::optional<Bytes> RandomBytes(size_t count) {
    Bytes bytes(count);
    return RAND_bytes(bytes.data(), static_cast<int>(count)) == 1 ? std::optional(bytes) : std::nullopt;
}

}  // namespace engine
