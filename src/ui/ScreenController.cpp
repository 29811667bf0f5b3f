/*
 * Shows screens and overlays in two piles, each with a stack of entries but at most one live
 * object, the current one. Every request becomes a command in a queue, and processQueue runs one
 * at a time, since fades take several frames. A command passes its Done through fade-out, exchange
 * and fade-in; when that runs, the next command starts. Covered screens are released with their
 * state saved, and are created again when they return to the top.
 */
#include "ui/ScreenController.h"

#include <algorithm>
#include <array>
#include <climits>
#include <utility>

#include "core/assets/AssetCache.h"
#include "core/pools/PooledObjectManager.h"
#include "engine/Log.h"

using engine::Callback;
using engine::Object;

namespace velmora {

REGISTER_COMPONENT(ScreenController);

namespace {

std::array<engine::Ref<ScreenController>, 4> instances;  // by type

engine::Ref<ScreenController>* SlotOf(ScreenType type) {
    const auto index = static_cast<size_t>(type);
    // A type outside the table has no slot; a negative value becomes a huge index and is refused
    // too.
    return index < instances.size() ? &instances[index] : nullptr;
}

std::string IdOf(const engine::Template& screen) { return screen.Get<IScreen>()->GetScreenId(); }

void Dismiss(const ScreenConfigPtr& config) {
    if (config) config->Dismissed();
}

}  // namespace

ScreenController* ScreenController::GetByType(ScreenType type) {
    const auto* slot = SlotOf(type);
    return slot ? slot->Get() : nullptr;
}

void ScreenController::OnCreate() {
    auto* slot = SlotOf(Type);
    // Without a slot the controller stays, but GetByType can't find it.
    if (!slot) return;
    // The first controller of a type keeps the slot, and a later one removes itself.
    if (*slot) return Owner().Destroy();
    *slot = this;
}

void ScreenController::OnStart() {
    // A command may have begun before this start and still need the blocker.
    if (ClickBlocker && !isProcessing) ClickBlocker->SetActive(false);
}

std::string ScreenController::GetCurrentScreenId() const {
    return screens.current ? screens.current->GetScreenId() : std::string();
}

// ---- commands ----

void ScreenController::PushScreen(ScreenTemplate screen, ScreenConfigPtr config) {
    Enqueue({CommandType::Push, std::move(screen), {}, std::move(config), {}});
}

void ScreenController::PushScreen(const WeakPrefetchableReference& screen, ScreenConfigPtr config) {
    Enqueue({CommandType::PushScreenReference, nullptr, screen, std::move(config), {}});
}

void ScreenController::PopScreen(Callback<> callback) {
    Enqueue({CommandType::Pop, nullptr, {}, nullptr, std::move(callback)});
}

void ScreenController::PushOverlay(ScreenTemplate overlay, ScreenConfigPtr config) {
    Enqueue({CommandType::PushOverlay, std::move(overlay), {}, std::move(config), {}});
}

void ScreenController::PushOverlay(const WeakPrefetchableReference& overlay, ScreenConfigPtr config) {
    Enqueue({CommandType::PushOverlayReference, nullptr, overlay, std::move(config), {}});
}

void ScreenController::PopOverlay(Callback<> callback) {
    Enqueue({CommandType::PopOverlay, nullptr, {}, nullptr, std::move(callback)});
}

void ScreenController::Close(ScreenConfigPtr config, bool isOverlay, Callback<> callback) {
    if (!config) return callback();  // the screen has closed, and its config is gone
    const CommandType type = isOverlay ? CommandType::PopOverlay : CommandType::Pop;
    Enqueue({type, nullptr, {}, std::move(config), std::move(callback)});
}

void ScreenController::ClearScreens() { Enqueue({CommandType::Clear, nullptr, {}, nullptr, {}}); }

// Unlike PushScreen, this waits until the stack of screens is empty. Queued screens thus appear
// one after another, each when the one before has closed.
void ScreenController::QueueScreen(ScreenTemplate screen, ScreenConfigPtr config) {
    queuedScreens.push_back({CommandType::Push, std::move(screen), {}, std::move(config), {}});
    ShowQueuedScreen();
}

void ScreenController::Enqueue(CommandBlob command) {
    queuedCommands.push_back(std::move(command));
    processQueue();
}

void ScreenController::processQueue() {
    if (isProcessing) return;
    if (queuedCommands.empty()) {
        // Only an empty command queue lets the others in: first screens held back by PushAnother,
        // then queued ones.
        if (!ShowWaiting()) ShowQueuedScreen();
        return;
    }
    isProcessing = true;
    if (Type == ScreenType::Menu || Type == ScreenType::UI_FX_Overlay) backKeyHold.emplace();
    const CommandBlob command = std::move(queuedCommands.front());
    queuedCommands.pop_front();
    // The callback is copied, because the command itself ends with this function while its fades
    // may go on.
    Run(command, Done::Do(this, [this, callback = command.Callback] {
            // Cleared before the callback, so a command that the callback enqueues can start right
            // away. It goes to the back of the queue, behind those already there.
            isProcessing = false;
            backKeyHold.reset();
            if (ClickBlocker) ClickBlocker->SetActive(false);
            callback();
            processQueue();
        }));
}

void ScreenController::ShowQueuedScreen() {
    // While a command runs, its screen may not be on the stack yet.
    if (isProcessing || !screens.stack.empty() || queuedScreens.empty()) return;
    CommandBlob next = std::move(queuedScreens.front());
    queuedScreens.pop_front();
    Enqueue(std::move(next));
}

// Takes the first held-back command whose id is no longer anywhere in its stack. If two screens
// with the same id wait, the second stays until the first has closed.
bool ScreenController::ShowWaiting() {
    const auto next = std::ranges::find_if(waiting, [this](const CommandBlob& command) {
        const Pile& pile = command.Type == CommandType::Push ? screens : overlays;
        return std::ranges::none_of(pile.stack, [&](const ScreenStackEntry& entry) {
            return IdOf(*entry.screen) == IdOf(*command.Prefab);
        });
    });
    if (next == waiting.end()) return false;
    CommandBlob command = std::move(*next);
    // Erased before Enqueue, which may run the command at once and change the list.
    waiting.erase(next);
    Enqueue(std::move(command));
    return true;
}

void ScreenController::Run(const CommandBlob& command, Done done) {
    // Called only for the two reference commands, so loading happens when the command's turn
    // comes, not when it is queued.
    const auto load = [&] { return AssetCache::Instance().LoadSync(command.PrefabReference); };
    switch (command.Type) {
        case CommandType::Pop:
            return Pop(screens, command.Data, done);
        case CommandType::Push:
            return Push(screens, command.Prefab, command.Data, done);
        case CommandType::Clear:
            return Clear(done);
        case CommandType::PopOverlay:
            return Pop(overlays, command.Data, done);
        case CommandType::PushOverlay:
            return Push(overlays, command.Prefab, command.Data, done);
        case CommandType::PushScreenReference:
            return Push(screens, load(), command.Data, done);
        case CommandType::PushOverlayReference:
            return Push(overlays, load(), command.Data, done);
    }
}

// ---- what the commands do ----

void ScreenController::Push(Pile& pile, const ScreenTemplate& screen, const ScreenConfigPtr& config,
                            Done done) {
    const IScreen* source = screen ? screen->Get<IScreen>() : nullptr;
    if (!source) {
        engine::LogError("This is no screen", screen ? screen->Path() : "none");
        // Even a failed command must call done: until then isProcessing stays set and all later
        // commands would wait.
        return done();
    }
    const std::string id = source->GetScreenId();
    // An empty id never counts as the same, so screens without one can follow each other.
    if (pile.current && !id.empty() && pile.current->GetScreenId() == id) {
        PushAnother(pile, screen, config);
        return done();
    }

    // Screen and config are captured by copy, as the fade may outlive the command they came from.
    // The pile is a member of the controller, so a reference is enough.
    const auto replace = Done::Do(this, [=, this, &pile] {
        if (pile.current) {
            // The last entry belongs to the current screen. Its state is saved before the object
            // is released, for BringBack to restore.
            pile.stack.back().serializedData = pile.current->Serialize();
            pile.current->OnHide(false);
            Release(pile);
        }
        const ScreenStackEntry entry{screen, config};
        pile.current = &Create(pile, entry);
        pile.stack.push_back(entry);
        pile.current->Show(true);
        FadeInCurrent(pile, done);
    });
    const auto fadeOut = Done::Do(this, [this, &pile, replace] { FadeOutCurrent(pile, replace); });
    if (ClickBlocker) ClickBlocker->SetActive(true);
    // A new screen first closes all overlays, while a new overlay just covers the one before it.
    if (&pile == &screens)
        CloseOverlays(fadeOut);
    else
        fadeOut();
}

/// For a second screen with the id of the current one. It can't just be dropped, since its opener may wait
/// for an answer.
void ScreenController::PushAnother(const Pile& pile, const ScreenTemplate& screen,
                                   const ScreenConfigPtr& config) {
    // Without a config nobody can wait for an answer, and the same config is already showing; both
    // are dropped.
    if (!config || config == pile.stack.back().config) return;
    // An opener that listens for Dismissed gets its answer at once; otherwise the screen waits its
    // turn.
    if (config->Dismissed) return config->Dismissed();
    const CommandType type = &pile == &screens ? CommandType::Push : CommandType::PushOverlay;
    waiting.push_back({type, screen, {}, config, {}});
}

void ScreenController::Pop(Pile& pile, const ScreenConfigPtr& config, Done done) {
    // A config that isn't on top is removed without a fade. With A below B, closing A leaves B
    // visible and only drops A's entry, or its waiting command if it was never shown.
    if (config && (pile.stack.empty() || pile.stack.back().config != config)) {
        std::erase_if(pile.stack, [&](const ScreenStackEntry& entry) { return entry.config == config; });
        std::erase_if(waiting, [&](const CommandBlob& command) { return command.Data == config; });
        return done();
    }
    if (ClickBlocker) ClickBlocker->SetActive(true);
    FadeOutCurrent(pile, Done::Do(this, [this, &pile, config, done] {
                       if (pile.current) {
                           pile.current->OnHide(true);
                           Release(pile);
                       }
                       if (!pile.stack.empty()) {
                           const ScreenConfigPtr gone = pile.stack.back().config;
                           pile.stack.pop_back();
                           // Close passes the config and brings its own callback, so only a pop
                           // without a config reports the dismissal.
                           if (!config) Dismiss(gone);
                       }
                       if (!pile.stack.empty()) BringBack(pile);
                       FadeInCurrent(pile, done);
                   }));
}

void ScreenController::BringBack(Pile& pile) {
    const ScreenStackEntry entry = pile.stack.back();
    IScreen& screen = Create(pile, entry);
    // Must follow Init, which Create has already called, so that the saved state is applied on top
    // of the config.
    screen.Deserialize(entry.serializedData);
    pile.current = &screen;
    screen.Show(false);
}

void ScreenController::CloseOverlays(Done done) {
    if (overlays.stack.empty()) return done();
    // Each round removes one entry and brings back the overlay below, which then closes in turn,
    // until the stack is empty.
    Pop(overlays, nullptr, Done::Do(this, [this, done] { CloseOverlays(done); }));
}

void ScreenController::Clear(Done done) {
    FadeOutCurrent(screens, Done::Do(this, [this, done] {
                       if (screens.current) Release(screens);
                       // The stack is emptied before the callbacks run, so they can't disturb the
                       // loop. Overlays are left alone.
                       for (const auto& entry : std::exchange(screens.stack, {})) Dismiss(entry.config);
                       done();
                   }));
}

void ScreenController::FadeOutCurrent(const Pile& pile, Done done) {
    if (pile.current)
        pile.current->FadeOut(done);
    else
        done();
}

void ScreenController::FadeInCurrent(const Pile& pile, Done done) {
    // ScreenChanged comes after the fade-in and before the command ends, also when the pile is now
    // empty.
    const auto finish = Done::Do(this, [this, done] {
        ScreenChanged();
        done();
    });
    if (pile.current)
        pile.current->FadeIn(finish);
    else
        finish();
}

IScreen& ScreenController::Create(const Pile& pile, const ScreenStackEntry& entry) {
    Object* object = nullptr;
    if (entry.screen->Get<IScreen>()->GetScreenId().empty()) {
        engine::LogError(std::string(pile.kind) + " without prefetchable " + entry.screen->Name());
        object = &entry.screen->Instantiate(&Owner());
    } else {
        object = PooledObjectManager::Instance().GetObject(entry.screen);
        object->SetParent(&Owner());
    }
    // Screens lie below all overlays, also one that comes back while an overlay is open.
    object->SetSiblingIndex(&pile == &screens ? 0 : INT_MAX);
    object->SetLocalPosition({});
    IScreen& screen = *object->Get<IScreen>();
    screen.SetScreenController(this);
    ScreenShown(screen.GetScreenId());
    // Comes last, when the screen already has its parent, place and controller.
    screen.Init(entry.config);
    return screen;
}

void ScreenController::Release(Pile& pile) {
    Object& object = pile.current->Owner();
    // Read first, because it is still needed after the pile has let go of the screen.
    const std::string id = pile.current->GetScreenId();
    ScreenHidden(id);
    pile.current = nullptr;
    // Mirrors Create: an object with an id came from the pool and returns there, while one without
    // was instantiated and is destroyed.
    if (!id.empty()) return PooledObjectManager::Instance().ReleaseObject(object);
    object.SetActive(false);
    object.Destroy();
}

}  // namespace velmora
