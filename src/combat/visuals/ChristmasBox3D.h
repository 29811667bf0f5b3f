#pragma once

// A gift box with a camera of its own: it wobbles while it is locked, opens, shows a light for each reward,
// and closes again. Its template lists the animations and particles for each of these steps.
//
//     box->Reset(), box->MarkUnlocked();
//     box->Open();                 // raises StateChanged: Opening now, Opened at the animation's end

#include <string_view>
#include <vector>

#include "core/scene/CachedCamera.h"
#include "engine/animation/Animation.h"
#include "engine/audio/AudioSource.h"
#include "engine/graphics/ParticleSystem.h"
#include "engine/graphics/SceneText.h"

namespace velmora {

class ChristmasBox3D : public util::AnimatedObjectWithCamera {
public:
    enum class BoxState : int32_t { Closed, Opening, Opened, Closing, Wobbling };

    struct AnimationData {
        engine::Ref<engine::Animation> Object;
        std::shared_ptr<engine::AnimationClip> Clip;
        void Fields(auto& f) { f.Required(FIELDS(Object, Clip)); }
    };
    struct ParticleData {
        engine::Ref<engine::ParticleSystem> Object;
        bool State = true;  // plays; otherwise stops
        void Fields(auto& f) {
            f.Required(FIELDS(Object));
            f(FIELDS(State));
        }
    };
    using Animations = std::vector<AnimationData>;
    using Particles = std::vector<ParticleData>;

    void Fields(engine::FieldList& f);

    BoxState State() const { return state; }
    engine::Event<BoxState> StateChanged;

    // Immediately, without raising StateChanged
    void Reset();  // closed, with its label
    void SetOpen();

    void SetPrice(std::string_view text);
    void HideLabel() { ShowLabel(false); }

    // Each works only in the given state; otherwise it does nothing.
    void MarkUnlocked();  // from Closed, and stays so
    void Open();          // from Closed
    void Reopen();        // from Opened, and stays so: for the next reward
    void Close();         // from Opened
    void Wobble();        // from Closed

    void OnUpdate() override;

private:
    void ShowLabel(bool on);
    void Sound(const std::shared_ptr<engine::AudioClip>& clip);
    void SetState(BoxState next);

    engine::Ref<engine::SceneText> Price, PriceShadow;
    Animations ResetAnimations, OpeningAnimations, ReopenAnimations, ClosingAnimations, WobbleAnimations,
        UnlockedAnimations;
    Particles ResetParticles, OpeningParticles, ReopenParticles, OpenedParticles, ClosingParticles,
        WobbleParticles, UnlockedParticles;
    std::shared_ptr<engine::AudioClip> OpeningSound, WobbleSound;
    BoxState state = BoxState::Closed;
};

}  // namespace velmora
