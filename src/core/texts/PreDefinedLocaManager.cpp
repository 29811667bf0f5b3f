/*
 * Loads the predefined texts into a map by id and answers lookups from it. Until the first load
 * has finished, lookups give an empty text.
 */
#include "core/texts/PreDefinedLocaManager.h"

#include "core/config/AsyncConfigLoader.h"
#include "core/config/PredefinedLocaConfig.h"

namespace velmora {

engine::Routine PreDefinedLocaManager::InitCo() {
    AsyncConfigLoader<PredefinedLocaConfig> loader;
    co_await loader.LoadCo();
    // Emptied only after the wait, so earlier texts stay available during another load.
    cache.clear();
    for (const auto& text : loader.Found())
        cache.emplace(text->id, text);  // of two texts with the same id, the first counts
}

const std::string& PreDefinedLocaManager::GetText(const std::string& id) const {
    static const std::string none;
    const auto found = cache.find(id);
    return found == cache.end() ? none : found->second->Text.LocalizedText();
}

}  // namespace velmora
