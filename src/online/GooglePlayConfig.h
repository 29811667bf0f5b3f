#pragma once

// Under which ids the store's game service knows this game: assets/GooglePlayConfig.json.

#include <string>

#include "engine/Record.h"

namespace velmora {

class GooglePlayConfig : public engine::Record {
public:
    static const GooglePlayConfig& Instance();

    void Fields(engine::FieldList& f) {
        f.Required("WebClientId", WebClientId), f.Required("HighestSectorBoard", HighestSectorBoard);
    }

    std::string WebClientId;  // our backend's, for which the id tokens are meant
    std::string HighestSectorBoard;
};

}  // namespace velmora
