/*
 * Loads the ids on the first call of Instance and keeps them; if the asset can't be loaded, a
 * record with empty ids takes its place.
 */
#include "online/GooglePlayConfig.h"

#include <memory>

#include "engine/Assets.h"

namespace velmora {

REGISTER_RECORD(GooglePlayConfig);

const GooglePlayConfig& GooglePlayConfig::Instance() {
    static const auto config = [] {
        auto loaded = engine::Assets::Load<GooglePlayConfig>("GooglePlayConfig");
        return loaded ? loaded : std::make_shared<GooglePlayConfig>();
    }();
    return *config;
}

}  // namespace velmora
