#pragma once

// Texts that the interface asks for by their id.

#include <memory>
#include <string>
#include <unordered_map>

#include "engine/Routine.h"

namespace velmora {

class PredefinedLocaConfig;

class PreDefinedLocaManager {
public:
    static PreDefinedLocaManager& Instance() {
        static PreDefinedLocaManager manager;
        return manager;
    }

    engine::Routine InitCo();
    /// In the player's language; empty for an id that doesn't exist.
    const std::string& GetText(const std::string& id) const;

private:
    std::unordered_map<std::string, std::shared_ptr<const PredefinedLocaConfig>> cache;
};

}  // namespace velmora
