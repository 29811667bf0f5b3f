#pragma once

// The ids of this game at the store's game service: assets/GooglePlayConfig.json.

#include <memory>
#include <string>

#include "engine/Record.h"

namespace velmora {

class GooglePlayConfig : public engine::Record {
public:
    static std::shared_ptr<const GooglePlayConfig> Get();

    void Fields(engine::FieldList& f) { f.Required(FIELDS(WebClientId, HighestSectorBoard)); }

    std::string WebClientId;  // the backend's id, for which the player's id tokens are issued
    std::string HighestSectorBoard;
};

}  // namespace velmora
