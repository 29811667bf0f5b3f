#pragma once

// Identifies this build. Every transaction contains its hash, and the game menu shows it.

#include "engine/Record.h"

namespace velmora::pellax {

class ClientBuildConfig : public engine::Record {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(BuildHash, SavegameKey)); }
    std::string BuildHash;
    std::string SavegameKey;  // 32 letters and digits; signs savegames of the old format
};

/// Settings of the build tools. The game itself never reads them.
class PellaxConfig : public engine::Record {
public:
    void Fields(engine::FieldList& f) {
        f(FIELDS(ProjectId, LocalDefines, DebugDefines, StableDefines, ReleaseDefines));
    }
    std::string ProjectId;
    std::string LocalDefines, DebugDefines, StableDefines, ReleaseDefines;  // one for each kind of build
};

class ClientBuildConfigManager {
public:
    /// Loads the configuration when it is first asked for.
    static const ClientBuildConfigManager& Instance();

    /// Empty, after an error in the log, when the game was packed without its configuration.
    std::string BuildHash() const { return config ? config->BuildHash : std::string(); }
    std::string SavegameKey() const { return config ? config->SavegameKey : std::string(); }

private:
    std::shared_ptr<ClientBuildConfig> config;
};

}  // namespace velmora::pellax
