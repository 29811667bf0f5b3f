/*
 * Keeps the manager in a static local, which C++ initialises just once, even when several threads
 * ask for it together.
 */
#include "core/ClientBuildConfig.h"

namespace velmora::pellax {

REGISTER_RECORD(ClientBuildConfig);
REGISTER_RECORD(PellaxConfig);

const ClientBuildConfigManager& ClientBuildConfigManager::Instance() {
    static const ClientBuildConfigManager manager = [] {
        ClientBuildConfigManager made;
        made.config = engine::Assets::Load<ClientBuildConfig>("ClientBuildConfig");
        return made;
    }();
    return manager;
}

}  // namespace velmora::pellax
