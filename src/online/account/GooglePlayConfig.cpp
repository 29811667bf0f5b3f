/*
 * Loads the game's ids from the assets; without them it returns a record with empty ids, never
 * null.
 */
#include "online/account/GooglePlayConfig.h"

#include "engine/Assets.h"

namespace velmora {

REGISTER_RECORD(GooglePlayConfig);

std::shared_ptr<const GooglePlayConfig> GooglePlayConfig::Get() {
    const auto config = engine::Assets::Load<GooglePlayConfig>("GooglePlayConfig");
    return config ? config : std::make_shared<GooglePlayConfig>();
}

}  // namespace velmora
