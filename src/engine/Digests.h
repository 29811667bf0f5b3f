#pragma once

// Hashes and checksums, which tell whether stored or received bytes are intact; Base64, which carries bytes
// in texts; and random bytes for secrets.

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/Files.h"

namespace engine {

template <size_t kSize>
using Digest = std::array<uint8_t, kSize>;

Digest<16> Md5(ByteView bytes);
Digest<20> Sha1(ByteView bytes);
Digest<32> Sha256(ByteView bytes);
Digest<32> HmacSha256(ByteView key, ByteView bytes);
uint32_t Crc32(ByteView bytes);

std::string Base64(ByteView bytes);
/// None when the text isn't Base64 from end to end.
std::optional<Bytes> FromBase64(std::string_view text);
/// Two lower-case digits for each byte.
std::string HexText(ByteView bytes);
/// Cryptographically secure: unlike the numbers of Random, they can't be predicted. None when the system
/// can't supply any.
std::optional<Bytes> RandomBytes(size_t count);

}  // namespace engine
