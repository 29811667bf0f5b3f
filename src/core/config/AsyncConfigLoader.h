#pragma once

// Loads all configuration of one kind while the loading screen keeps moving: after 25 milliseconds of real
// time it waits for the next frame.
//
//     AsyncConfigLoader<ShipPartConfig> loader;
//     co_await loader.LoadCo();
//     parts = loader.Found();

#include "core/config/ConfigIndexManager.h"
#include "engine/Platform.h"
#include "engine/Routine.h"

namespace velmora {

template <class T>
class AsyncConfigLoader {
public:
    static constexpr double kSecondsPerFrame = 0.025;

    engine::Routine LoadCo() {
        const std::vector<std::string> files = ConfigIndexManager::GetIndexedFiles<T>();
        data.assign(files.size(), nullptr);
        double batchStart = engine::TheClock().RealSeconds();
        for (size_t i = 0; i < files.size(); ++i) {
            data[i] = ConfigIndexManager::Load<T>(files[i]);
            if (engine::TheClock().RealSeconds() - batchStart <= kSecondsPerFrame) continue;
            co_await engine::EndOfFrame{};
            batchStart = engine::TheClock().RealSeconds();
        }
    }

    /// In the order of the index. A missing file leaves a null.
    const std::vector<std::shared_ptr<ConfigAsset<T>>>& Data() const { return data; }
    /// The same without the nulls.
    std::vector<std::shared_ptr<ConfigAsset<T>>> Found() const {
        auto found = data;
        std::erase(found, nullptr);
        return found;
    }

private:
    std::vector<std::shared_ptr<ConfigAsset<T>>> data;
};

}  // namespace velmora
