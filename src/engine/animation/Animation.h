#pragma once

// Plays clips by name: "Open", then "Loop", then "Close". A clip is called what its file is called.
//
//     "Animation": { "Clip": "screens/Appear", "Clips": ["screens/FadeOut"], "PlayOnActivation": true }

#include "engine/animation/ClipPlayer.h"

namespace engine {

class Animation final : public ClipPlayer {
public:
    void Fields(FieldList& f);
    void OnLoaded();

    /// Each of these begins the clip anew, and is false when there is no such clip.
    bool Play();  // the default clip
    bool Play(std::string_view name);
    bool PlayAny();  // a random one
    /// Adds the clip first when it isn't here yet.
    bool Play(const std::shared_ptr<AnimationClip>& clip);

    using ClipPlayer::IsPlaying;
    bool IsPlaying(std::string_view name) const { return IsPlaying() && current->name == name; }
    using ClipPlayer::SetSpeed;
    void SetSpeed(std::string_view name, float speed);

    /// Shows one moment of a clip and stops there.
    bool Sample(std::string_view name, float time);
    bool Sample(const std::shared_ptr<AnimationClip>& clip, float time);

    void Add(const std::shared_ptr<AnimationClip>& clip);

private:
    void StartByItself() override;

    std::shared_ptr<AnimationClip> defaultClip;
    std::vector<std::shared_ptr<AnimationClip>> clips;
    bool playOnActivation = false;
};

}  // namespace engine
