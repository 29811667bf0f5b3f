#pragma once

// How the backend makes and keeps secrets: of none of them is more stored than a digest.

#include <string>

#include "engine/Files.h"

namespace velmora::backend {

engine::Bytes RandomBytes(size_t count);
/// For passwords: to try one takes long, whoever has got hold of the database.
engine::Bytes SlowHash(const std::string& password, engine::ByteView salt);
/// Takes the same time wherever the two differ.
bool IsSameSecret(engine::ByteView one, engine::ByteView other);

}  // namespace velmora::backend
