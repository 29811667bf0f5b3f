#include "online/requests/BackendKeys.h"

#include "engine/Assets.h"

namespace velmora {

REGISTER_RECORD(BackendKeys);

const BackendKeys& BackendKeys::Instance() {
    // A copy, since the record itself is cleared when its assets are unloaded.
    static const BackendKeys keys = [] {
        const auto loaded = engine::Assets::Load<BackendKeys>("BackendKeys");
        return loaded ? *loaded : BackendKeys();
    }();
    return keys;
}

void BackendKeys::Check(std::vector<std::string>& complaints) const {
    if (SigningWord.size() != 8) complaints.push_back("SigningWord must have 8 letters");
    if (SigningKey.size() != 32) complaints.push_back("SigningKey must have 32 letters and digits");
    if (TrackerKey.size() != 20) complaints.push_back("TrackerKey must have 20 letters and digits");
}

}  // namespace velmora
