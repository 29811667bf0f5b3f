#pragma once

// Opens a screen the way all menus are opened, and closes it again when it has answered. The compiler checks
// that the config's class fits the screen:
//
//     auto config = std::make_shared<TechtreeUpgradeConfig>();
//     config->TechtreeConfig = &entry;
//     config->ClosedCallback = Callback<std::string>::Of<&ResearchScreen::OnEntryClosed>(this);
//     OpenScreen(UpgradeScreen, config, &TechtreeUpgradeConfig::ClosedCallback);
//
// Opening pauses the game, unless ScreenPlace says otherwise. When the screen calls back, it fades out first;
// then the game runs on, if no other menu keeps it stopped, and then the opener's callback gets the answer.
// In a scene without that layer, or when the template contains another screen, the opener gets an empty
// answer at once: a question that can't be asked is answered with no. The same happens when the menu is open
// already, or when other code closes it. On other layers, such as that of the rewards, a second screen with
// the same id waits until the first one has closed.

#include <utility>

#include "core/assets/AssetCache.h"
#include "core/time/TimeManager.h"
#include "ui/ScreenController.h"

namespace velmora {

/// The template of a screen that takes this class of configs, loaded when it is opened.
template <class Config>
class ScreenReference : public WeakPrefetchableReference {
public:
    using WeakPrefetchableReference::WeakPrefetchableReference;
};

struct ScreenPlace {
    ScreenType Layer = ScreenType::Menu;
    bool IsOverlay = false;  // above the current screen instead of in its place
    bool PausesGame = true;
};
/// Above a menu, which keeps the game stopped already.
inline constexpr ScreenPlace kAboveMenu{.IsOverlay = true, .PausesGame = false};

/// None, with an error in the log, when the layer is missing or the template holds no such screen.
template <class Config>
ScreenController* LayerFor(const ScreenController::ScreenTemplate& screen, ScreenType layer) {
    const std::string path = screen ? screen->Path() : "none";
    ScreenController* controller = ScreenController::GetByType(layer);
    if (!controller)
        engine::LogError("This scene has no layer for the screen", path);
    else if (!screen || !screen->Get<IScreenFor<Config>>())
        engine::LogError("This is no screen for the config that it was to be opened with", path);
    else
        return controller;
    return nullptr;
}
template <class Config>
ScreenController* LayerFor(const ScreenReference<Config>& screen, ScreenType layer) {
    return LayerFor<Config>(AssetCache::Instance().LoadSync(screen), layer);
}

/// For a template that is loaded already, such as one from a downloaded asset bundle.
template <class Config, class Base, class... Answer>
void OpenScreen(const ScreenController::ScreenTemplate& screen, const std::shared_ptr<Config>& config,
                engine::Callback<Answer...> Base::*closed, ScreenPlace place = {}) {
    const engine::Callback<Answer...> opener = (*config).*closed;
    ScreenController* layer = LayerFor<Config>(screen, place.Layer);
    if (!layer) return opener(Answer{}...);

    const std::weak_ptr<Config> own = config;  // weak, since the config stores the callback below
    (*config).*closed = engine::Callback<Answer...>::Do(layer, [layer, place, opener, own](Answer... answer) {
        const auto goOn = engine::Callback<>::Do([=] {
            if (place.PausesGame) TimeManager::Instance().HandleMenuScreenPopEvent();
            opener(answer...);
        });
        layer->Close(own.lock(), place.IsOverlay, goOn);
    });
    if (place.Layer == ScreenType::Menu)
        config->Dismissed = engine::Callback<>::Do([own, closed] {
            if (const auto dismissed = own.lock()) std::exchange((*dismissed).*closed, {})(Answer{}...);
        });
    place.IsOverlay ? layer->PushOverlay(screen, config) : layer->PushScreen(screen, config);
    if (place.PausesGame) TimeManager::Instance().StopForMenu();
}

template <class Config, class Base, class... Answer>
void OpenScreen(const ScreenReference<Config>& screen, const std::shared_ptr<Config>& config,
                engine::Callback<Answer...> Base::*closed, ScreenPlace place = {}) {
    OpenScreen(AssetCache::Instance().LoadSync(screen), config, closed, place);
}

/// For screens that need no values.
inline void OpenScreen(const ScreenReference<SimpleScreenConfig>& screen, engine::Callback<> closed,
                       ScreenPlace place = {}) {
    const auto config = std::make_shared<SimpleScreenConfig>();
    config->ClosedCallback = std::move(closed);
    OpenScreen(screen, config, &SimpleScreenConfig::ClosedCallback, place);
}
inline void OpenScreen(const ScreenReference<SimpleScreenConfig>& screen, ScreenPlace place = {}) {
    OpenScreen(screen, engine::Callback<>(), place);
}

}  // namespace velmora
