#pragma once

// Under which ids the store's game service knows this game: assets/GooglePlayConfig.json.

#include <memory>
#include <string>

#include "engine/Record.h"

namespace velmora {

class GooglePlayConfig : public engine::Record {
public:
    static std::shared_ptr<const GooglePlayConfig> Get();

    void Fields(engine::FieldList& f) {
        f.Required("WebClientId", WebClientId), f.Required("HighestSectorBoard", HighestSectorBoard);
    }

    std::string WebClientId;  // our backend's, for which the id tokens are meant
    std::string HighestSectorBoard;
};

}  // namespace velmora
