#include "gamedb/HashedFileUtil.h"

#include <utility>

#include "engine/Platform.h"
#include "engine/SafeFiles.h"
#include "gamedb/WithDigest.h"

namespace velmora::HashedFileUtil {

using engine::Bytes;
using engine::ByteView;

namespace {

std::string FirstCopy(const std::string& prefix) { return prefix + "_A.dat"; }
std::string SecondCopy(const std::string& prefix) { return prefix + "_B.dat"; }

}  // namespace

bool Save(const std::string& file, ByteView content) {
    engine::Files& files = engine::TheFiles();
    return files.WriteFromStart(file, transaction::WithDigest(content)) && files.Sync(file);
}

std::optional<Bytes> Load(const std::string& file) {
    return transaction::ReadWithDigest(engine::TheFiles(), file).content;
}

bool SaveSecure(const std::string& prefix, ByteView content) {
    std::string first = FirstCopy(prefix), second = SecondCopy(prefix);
    // If the last save was interrupted, only the first copy holds the latest content. Then the second copy is
    // written first, so that the first one stays until the new content is safe.
    if (const auto latest = Load(first); latest && latest != Load(second)) std::swap(first, second);
    return Save(first, content) && Save(second, content);
}

std::optional<Bytes> LoadSecure(const std::string& prefix) {
    if (auto content = Load(FirstCopy(prefix))) return content;
    if (auto content = Load(SecondCopy(prefix))) return content;
    SetAside(prefix);
    return std::nullopt;
}

void SetAside(const std::string& prefix) {
    engine::SetAside(engine::TheFiles(), FirstCopy(prefix));
    engine::SetAside(engine::TheFiles(), SecondCopy(prefix));
}

}  // namespace velmora::HashedFileUtil
