/*
 * Passes the installer's note to the waiting callback at the next poll, as pairs of name and
 * value.
 */
#include "device/DesktopAttribution.h"

#include "engine/Json.h"
#include "engine/Platform.h"

namespace velmora {

void DesktopAttribution::Poll() {
    if (!waiting) return;
    const auto answer = std::exchange(waiting, {});
    const auto note = engine::TheFiles().Read(kNote);
    if (!note) return;
    const auto json = engine::Json::Parse(engine::AsText(*note));
    // Deleted before the result is checked, so an unreadable note isn't tried again.
    engine::TheFiles().Delete(kNote);
    if (!json) return;
    DeepLink link;
    // Values other than text are passed on as JSON: the number 12 becomes "12".
    for (const auto& [name, value] : json->Members())
        link.emplace_back(name, value.Is(engine::Json::Kind::Text) ? value.Text() : value.Write());
    answer(link);
}

}  // namespace velmora
