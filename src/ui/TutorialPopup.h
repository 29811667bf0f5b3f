#pragma once

// Types a message and waits for a tap: anywhere, or on the button that the message is about. The script that
// opened it closes it.
//
// A message about a button is hidden while a menu or a question covers that button. Otherwise the player
// could neither tap the button nor leave the menu.
//
// Templates of popups are "Destroyable" (see Prefetchable), so that each message is typed by a new object.

#include "engine/animation/Animation.h"
#include "ui/Dialog.h"
#include "ui/TextIteratorBehaviour.h"

namespace velmora {

class TutorialPopupConfig : public ScreenConfig {
public:
    engine::Callback<> ClickCallback;  // empty when no code waits for the tap
};

class TutorialPopup : public ScreenOf<TutorialPopupConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) {
        f(FIELDS(ClickCatcher, WaitForButton, TutorialId, FadeInAnim, FadeOutAnim, MainText, ContinueText,
                 MakesWay));
    }

    /// The current message, if it waits for a tap on a certain button; none otherwise.
    static const TutorialPopup* AwaitingButton();

    void OnCreate() override;
    void Reset() override;
    void onObjectReleased(engine::Object& released) override;
    void Init(const ScreenConfigPtr& opened) override;
    void FadeIn(engine::Callback<> callback) override { PlayFade(FadeInAnim, std::move(callback)); }
    void FadeOut(engine::Callback<> callback) override { PlayFade(FadeOutAnim, std::move(callback)); }
    void OnUpdate() override;

    engine::Ref<engine::Button> ClickCatcher;  // over the whole screen
    bool WaitForButton = false;
    std::string TutorialId;  // of that button
    std::shared_ptr<engine::AnimationClip> FadeInAnim, FadeOutAnim;
    engine::Ref<TextIteratorBehaviour> MainText;
    engine::Ref<Highlight> ContinueText;
    engine::Ref<engine::Object> MakesWay;  // what is hidden while a menu is open

private:
    void OnBackKey() override;
    void OnTap();
    void OnTextEnded();
    void PlayFade(const std::shared_ptr<engine::AnimationClip>& clip, engine::Callback<> callback);

    void StepAside(bool on);

    bool isAside = false;
    engine::Callback<> animEndedCallback;
    float timeElapsed = 0;
};

}  // namespace velmora
