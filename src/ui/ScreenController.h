#pragma once

// One layer of screens, such as the menus or the tutorial. It shows one screen at a time, and one overlay
// above it. Covered screens and overlays exist only as records, from which they are created again.
//
// Every opening and closing is a command. They run one after another, each when the fades of the one before
// have ended; without fades, and with nothing else to do, a command has run when the call returns.
//
//     ScreenController::MenuInstance()->PushScreen(shop, config);
//     ScreenController::MenuInstance()->PopScreen();

#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/BackKey.h"
#include "core/GameStates.h"
#include "core/assets/WeakReference.h"
#include "ui/IScreen.h"

namespace velmora {

class ScreenController : public engine::Component {
public:
    using ScreenType = velmora::ScreenType;
    using ScreenTemplate = std::shared_ptr<engine::Template>;

    void Fields(engine::FieldList& f) { f(FIELDS(Type, ClickBlocker)); }

    /// None when the scene has no such layer.
    static ScreenController* GetByType(ScreenType type);
    static ScreenController* TutorialInstance() { return GetByType(ScreenType::Tutorial); }
    static ScreenController* UiFxInstance() { return GetByType(ScreenType::UI_FX); }
    static ScreenController* MenuInstance() { return GetByType(ScreenType::Menu); }
    static ScreenController* UiFxOverlayInstance() { return GetByType(ScreenType::UI_FX_Overlay); }

    /// Closes the overlays and covers the current screen. If the current screen has the same id, the new one
    /// is dismissed (ScreenConfig::Dismissed), or waits until that screen has closed. Without a config of its
    /// own it is ignored.
    void PushScreen(ScreenTemplate screen, ScreenConfigPtr config = nullptr);
    void PushScreen(const WeakPrefetchableReference& screen, ScreenConfigPtr config = nullptr);
    /// Closes the current screen and shows the one below it again.
    void PopScreen(engine::Callback<> callback = {});
    void DoBackButton() { PopScreen(); }
    /// Another screen waits below this one.
    bool BackPossible() const { return ScreenCount() > 1; }
    /// Closes the screen or overlay that was opened with that config, also when another one has come over it
    /// in the same frame. Does nothing but call back when it is gone already.
    void Close(ScreenConfigPtr config, bool isOverlay, engine::Callback<> callback = {});
    /// Covers the current overlay; the screen stays.
    void PushOverlay(ScreenTemplate overlay, ScreenConfigPtr config = nullptr);
    void PushOverlay(const WeakPrefetchableReference& overlay, ScreenConfigPtr config = nullptr);
    void PopOverlay(engine::Callback<> callback = {});
    /// Closes all screens at once, without bringing the lower ones back. Overlays stay.
    void ClearScreens();
    /// Opens the screen as soon as no other is open.
    void QueueScreen(ScreenTemplate screen, ScreenConfigPtr config = nullptr);

    int ScreenCount() const { return static_cast<int>(screens.stack.size()); }
    int OverlayCount() const { return static_cast<int>(overlays.stack.size()); }
    IScreen* CurrentScreen() const { return screens.current.Get(); }
    IScreen* CurrentOverlay() const { return overlays.current.Get(); }
    std::string GetCurrentScreenId() const;
    bool IsProcessing() const { return isProcessing; }

    engine::Event<> ScreenChanged;
    /// The id of each screen and overlay that comes or goes, on any layer.
    static inline engine::Event<const std::string&> ScreenShown, ScreenHidden;

    void OnCreate() override;
    void OnStart() override;

    ScreenType Type = ScreenType::Menu;
    engine::Ref<engine::Object> ClickBlocker;  // blocks touches while screens open and close

private:
    using Done = engine::Callback<>;

    struct ScreenStackEntry {
        ScreenTemplate screen;
        ScreenConfigPtr config;
        SerializableData serializedData{1};  // its state when it was covered
    };
    /// The stack of all screens, or of all overlays. Its last entry belongs to the current one, the others to
    /// those that are covered.
    struct Pile {
        const char* kind;
        engine::Ref<IScreen> current;
        std::vector<ScreenStackEntry> stack;
    };

    enum class CommandType {
        Pop,
        Push,
        Clear,
        PopOverlay,
        PushOverlay,
        PushScreenReference,
        PushOverlayReference
    };
    struct CommandBlob {
        CommandType Type;
        ScreenTemplate Prefab;
        WeakPrefetchableReference PrefabReference;
        ScreenConfigPtr Data;
        engine::Callback<> Callback;
    };

    void Enqueue(CommandBlob command);
    void processQueue();
    void ShowQueuedScreen();
    /// Opens the first waiting screen whose id is no longer open. False when there is none.
    bool ShowWaiting();
    void Run(const CommandBlob& command, Done done);

    void Push(Pile& pile, const ScreenTemplate& screen, const ScreenConfigPtr& config, Done done);
    void PushAnother(const Pile& pile, const ScreenTemplate& screen, const ScreenConfigPtr& config);
    /// Closes the screen that was opened with that config, or the current one when `config` is empty.
    void Pop(Pile& pile, const ScreenConfigPtr& config, Done done);
    void Clear(Done done);
    void CloseOverlays(Done done);

    void FadeOutCurrent(const Pile& pile, Done done);
    /// Raises ScreenChanged in the end, also when there is no screen to fade in.
    void FadeInCurrent(const Pile& pile, Done done);
    IScreen& Create(const Pile& pile, const ScreenStackEntry& entry);
    void BringBack(Pile& pile);
    static void Release(Pile& pile);

    Pile screens{"Screen", {}, {}};
    Pile overlays{"Overlay", {}, {}};
    std::deque<CommandBlob> queuedCommands;
    std::deque<CommandBlob> queuedScreens;  // wait until no screen is open
    std::vector<CommandBlob> waiting;       // wait until no screen with their id is open
    bool isProcessing = false;
    std::optional<BackKey::Hold> backKeyHold;
};

}  // namespace velmora
