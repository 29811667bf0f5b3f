/*
 * Stores content together with a digest made from it and returns it only through the digest check.
 * The paired functions build on the single-file ones and take the copies in a fixed order, A
 * before B, both when writing and when reading.
 */
#include "gamedb/HashedFileUtil.h"

#include "engine/Platform.h"
#include "gamedb/WithDigest.h"

namespace velmora::HashedFileUtil {

using engine::Bytes;
using engine::ByteView;

namespace {

std::string FirstCopy(const std::string& prefix) { return prefix + "_A.dat"; }
std::string SecondCopy(const std::string& prefix) { return prefix + "_B.dat"; }

}  // namespace

bool Save(const std::string& file, ByteView content) {
    return engine::TheFiles().WriteFromStart(file, transaction::WithDigest(content));
}

std::optional<Bytes> Load(const std::string& file) {
    return transaction::ReadWithDigest(engine::TheFiles(), file).content;
}

bool SaveSecure(const std::string& prefix, ByteView content) {
    // If the first write fails, && skips the second, so copy B keeps its earlier content.
    return Save(FirstCopy(prefix), content) && Save(SecondCopy(prefix), content);
}

std::optional<Bytes> LoadSecure(const std::string& prefix) {
    auto content = Load(FirstCopy(prefix));
    return content ? content : Load(SecondCopy(prefix));
}

}  // namespace velmora::HashedFileUtil
