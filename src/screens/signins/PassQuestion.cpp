/*
 * Collects a name and a password and reports them through the callback in answer. Signing in or
 * creating a pass keeps that callback, so the player can try again after ShowFault; cancelling
 * uses it up. PassQuestions holds the window, refuses to open a second one and forwards faults and
 * closing to it. Cancelling only reports; the window goes when Close is called.
 */
#include "screens/signins/PassQuestion.h"

#include <utility>

#include "core/lifecycle/Lifecycle.h"
#include "core/texts/TextTable.h"

namespace velmora::ui {

REGISTER_COMPONENT(PassQuestion);

namespace {

const char* TextFor(PassFault fault) {
    switch (fault) {
        case PassFault::WrongPassword:
            return "signins.wrongPassword";
        case PassFault::NameTaken:
            return "signins.nameTaken";
        case PassFault::BadName:
            return "signins.badName";
        case PassFault::ShortPassword:
            return "signins.shortPassword";
        case PassFault::TooManyTries:
            return "signins.tooManyTries";
        case PassFault::NoAnswer:
            // Leaves the switch, so that a value without a case gets this text too.
            break;
    }
    return "signins.noAnswer";
}

}  // namespace

void PassQuestion::Fields(engine::FieldList& f) {
    f.Required(FIELDS(CancelButton, SignInButton, CreateButton, Name, Password, Fault, Waiting));
}

void PassQuestion::OnCreate() {
    DeviceWindow::OnCreate();
    CancelButton->Clicked.Add<&PassQuestion::OnCancel>(this);
    SignInButton->Clicked.Add<&PassQuestion::OnSignIn>(this);
    CreateButton->Clicked.Add<&PassQuestion::OnNewPass>(this);
    Name->Entered.Add<&engine::TextField::Open>(Password.Get());
}

/// While the player edits a text field, the key only ends the editing.
void PassQuestion::OnBackKey() {
    if (!Name->IsOpen() && !Password->IsOpen()) OnCancel();
}

void PassQuestion::Answer(PassWish wish) {
    // Must come before the callback: if that reports a fault at once, ShowFault ends the waiting,
    // and setting it afterwards would lock the buttons again.
    SetWaiting(true);
    std::string name = Name->GetText();
    // " Ann B " becomes "Ann B". A name of blanks only is erased completely here, and the next
    // line then erases from npos + 1 = 0, which is valid for an empty string. The password keeps
    // its blanks.
    name.erase(0, name.find_first_not_of(' '));  // nobody sees blanks at the ends
    name.erase(name.find_last_not_of(' ') + 1);
    answer({wish, std::move(name), Password->GetText()});
}

// The member is emptied before the call, so a Close or OnDestroy that follows from it can't report
// a second time. The empty answer stands for cancelling.
void PassQuestion::OnCancel() { std::exchange(answer, {})({}); }

void PassQuestion::ShowFault(PassFault fault) {
    SetWaiting(false);
    Fault->SetText(TextOf(TextFor(fault)));
}

void PassQuestion::SetWaiting(bool on) {
    Waiting->SetActive(on);
    SignInButton->SetInteractable(!on);
    CreateButton->SetInteractable(!on);
    if (on) Fault->SetText("");
}

void PassQuestion::Close() {
    // Dropped first, because OnDestroy cancels: the code that closes the window should not get
    // another answer.
    answer = {};
    CloseWindow();
}

/// Not while the game loads: a new player should see the game first, and loading would wait for the answer.
bool PassQuestions::Open(engine::Callback<const PassAnswer&> answer) {
    const auto state = Lifecycle::Instance().State();
    if (question || state == LifecycleState::None || state == LifecycleState::Boot) return false;
    question = DeviceWindow::Open<PassQuestion>("screens/PassQuestion", "Pass");
    if (question) question->Ask(std::move(answer));
    // When the result is false, the callback has not been kept and will not be called.
    return bool(question);
}

void PassQuestions::ShowFault(PassFault fault) {
    if (question) question->ShowFault(fault);
}

void PassQuestions::Close() {
    if (PassQuestion* open = std::exchange(question, {}).Get()) open->Close();
}

}  // namespace velmora::ui
