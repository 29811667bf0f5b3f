#pragma once

#include <string>

#include "ui/IScreen.h"

namespace velmora {
class TechtreeEntryConfig;
}

namespace velmora::ui {

/// The config of `TechtreeUpgradeScreen`.
class TechtreeUpgradeConfig : public ScreenConfig {
public:
    const TechtreeEntryConfig* TechtreeConfig = nullptr;
    engine::Callback<std::string> ClosedCallback;  // with the id of the research to open next; mostly empty
};

}  // namespace velmora::ui
