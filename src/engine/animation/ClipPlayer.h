#pragma once

// The base of components that play clips on their object, one at a time. A clip that begins shows its first
// moment at once; its time runs once that was drawn, so that no clip ends before it was seen. It counts as
// playing until it has run its whole length. A clip started on an inactive object waits for the activation; a
// deactivation stops it.

#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "engine/World.h"
#include "engine/animation/BoundClip.h"

namespace engine {

class ClipPlayer : public Component {
public:
    bool IsPlaying() const;
    /// Everything stays as the clip has left it.
    void Stop();
    /// Shows the first moment of the clip that played last.
    void Rewind();
    /// Of all clips, also of the one that is playing: 1 is as authored, 0 stands still. Holds until the
    /// object is deactivated.
    void SetSpeed(float speed);

    /// Checks all clips against this object. Whatever a clip can't find here is a fault.
    void Check(Faults& faults) const;

    void OnActivate() override;
    void OnDeactivate() override;

protected:
    /// A clip under the name that it has here.
    struct Part {
        std::string name;
        std::shared_ptr<const AnimationClip> clip;
        float speed = 1;
        std::shared_ptr<BoundClip> bound;  // from the first time that it was needed
    };
    /// None when there is no such clip.
    Part* FindPart(std::string_view name);
    /// Replaces another clip of the same name.
    void AddPart(std::string_view name, std::shared_ptr<const AnimationClip> clip);
    void ClearParts();

    void Start(Part& part);
    void Show(Part& part, float time);

    /// Begins what plays by itself on activation.
    virtual void StartByItself() = 0;
    virtual void OnClipEnd() {}

    std::deque<Part> parts;  // a deque, since `current` must stay valid while parts are added
    Part* current = nullptr;

private:
    friend class PlayingClips;
    void Advance(float seconds);
    void RaiseEvents(const AnimationClip& clip, float until);

    bool playing = false;
    bool listed = false;  // among the playing clips
    float time = 0;
    size_t nextEvent = 0;
    uint32_t changes = 0;  // counts starts and stops, which a listener may cause
    uint64_t framesDrawnAtStart = 0;
};

/// Moves all playing clips on, once a frame.
class PlayingClips final : public FrameSystem {
public:
    static PlayingClips& Current();
    void Add(ClipPlayer& player);
    void Remove(ClipPlayer& player);

    void Animate() override;
    void Draw() override { ++pictures; }

private:
    std::vector<ClipPlayer*> players;  // null for one that has stopped
    uint64_t pictures = 0;             // drawn so far
};

}  // namespace engine
