#include "screens/fight/PlayerSpeechBubble.h"

#include "core/Phase.h"
#include "core/time/TimeManager.h"
#include "rules/TutorialManager.h"

using engine::AlphaGroup;
using velmora::util::SplineEasing;

namespace velmora::ui {

REGISTER_COMPONENT(PlayerSpeechBubble, Phase::Interface);

void PlayerSpeechBubble::OnCreate() { Get<AlphaGroup>()->SetAlpha(0); }

void PlayerSpeechBubble::OnUpdate() {
    constexpr float silence = 10, speech = 5;  // seconds
    const float gameTime = TimeManager::DeltaTime();
    timeElapsed += gameTime;
    age += static_cast<double>(gameTime);
    if (state == State::Wait && timeElapsed >= silence) {
        timeElapsed = 0;
        if (FindWords()) Fade(State::FadeIn, 1, SplineEasing::QuadIn);
    }
    if (state == State::Show && timeElapsed >= speech) Fade(State::FadeOut, 0, SplineEasing::QuadOut);
    alpha.Move(gameTime, [this](float now) { Get<AlphaGroup>()->SetAlpha(now); });
}

bool PlayerSpeechBubble::FindWords() {
    if (!Label) return true;
    if (TutorialManager::Instance().TutorialActive() || TimeManager::CutsceneActive()) return false;
    for (size_t i = 0; i < Lines.size(); ++i) {
        Line& line = Lines[nextLine++ % Lines.size()];
        if (age < line.notBefore || !line.Conditions.Evaluate()) continue;
        line.notBefore = age + static_cast<double>(line.Pause);
        Label->SetText(line.Text.LocalizedText());
        return true;
    }
    return false;
}

void PlayerSpeechBubble::Fade(State during, float to, SplineEasing curve) {
    state = during;
    timeElapsed = 0;
    alpha.To(to, 0.5f, curve, engine::Callback<>::Of<&PlayerSpeechBubble::OnFaded>(this));
}

void PlayerSpeechBubble::OnFaded() {
    state = state == State::FadeIn ? State::Show : State::Wait;
    timeElapsed = 0;
}

}  // namespace velmora::ui
