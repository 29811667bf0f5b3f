/*
 * Counts the JSON objects a template unfolds into, including those of the templates it uses. Of
 * reads a file once and remembers its size; Count walks the content and goes back to Of for each
 * "use".
 */
#include "core/assets/TemplateSizes.h"

#include <algorithm>

#include "engine/Assets.h"
#include "engine/Template.h"

namespace velmora {

int TemplateSizes::Of(const std::string& path) {
    constexpr int deepest = 30;
    const auto [place, isNew] = known.try_emplace(path, 0);  // ends the recursion when it uses itself
    if (!isNew) return place->second;
    if (depth == deepest) return kTooMuch;
    const std::string file =
        engine::Assets::Current().FileOf(engine::AssetTraits<engine::Template>::Class(), path);
    engine::Faults faults;  // reported when the template is loaded
    const auto json = file.empty() ? std::nullopt : engine::ReadJsonFile(file, path, faults);
    if (!json) return 0;
    int size = 0;
    ++depth;
    Count(*json, size);
    --depth;
    return known[path] = size;
}

void TemplateSizes::Count(const engine::Json& json, int& size) {
    // Stopping at kTooMuch keeps the sum from overflowing when templates use each other many
    // times.
    const auto add = [&](int more) { size = std::min(size + more, kTooMuch); };
    if (json.Is(engine::Json::Kind::Object)) add(1);
    // The whole size is added for each use, even when it is already known.
    if (const engine::Json* used = json.Find("use")) add(Of(used->Text()));
    for (const engine::Json& item : json.Items()) Count(item, size);
    for (const auto& [name, value] : json.Members()) Count(value, size);
}

}  // namespace velmora
