#pragma once

// The window in which the player signs in with a pilot's pass, or creates one.

#include "device/PilotPass.h"
#include "engine/ui/TextField.h"
#include "screens/DeviceWindow.h"

namespace velmora::ui {

class PassQuestion : public DeviceWindow {
public:
    void Fields(engine::FieldList& f);
    void Ask(engine::Callback<const PassAnswer&> callback) { answer = std::move(callback); }
    void ShowFault(PassFault fault);
    void Close();

    void OnCreate() override;
    /// The asking code also gets an answer when the scene is left.
    void OnDestroy() override { OnCancel(); }

private:
    void OnBackKey() override;
    void OnSignIn() { Answer(PassWish::SignIn); }
    void OnNewPass() { Answer(PassWish::Create); }
    void OnCancel();
    void Answer(PassWish wish);
    void SetWaiting(bool on);

    engine::Ref<engine::Button> CancelButton, SignInButton, CreateButton;
    engine::Ref<engine::TextField> Name, Password;
    engine::Ref<engine::Text> Fault;
    engine::Ref<engine::Object> Waiting;
    engine::Callback<const PassAnswer&> answer;
};

class PassQuestions : public engine::Living, public PassWindow {
public:
    bool Open(engine::Callback<const PassAnswer&> answer) override;
    void ShowFault(PassFault fault) override;
    void Close() override;

private:
    engine::Ref<PassQuestion> question;
};

}  // namespace velmora::ui
