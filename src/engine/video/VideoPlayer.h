#pragma once

// Plays a video file in step with the frames of the game, as a texture that can be drawn like any other. A
// headless game decodes no pictures, but the video takes as long.

#include <cstdint>
#include <memory>
#include <string>

#include "engine/Component.h"
#include "engine/audio/SoundMix.h"
#include "engine/graphics/Texture.h"
#include "engine/video/VideoDecoder.h"

namespace engine {

class VideoPlayer : public Component {
public:
    /// "file://" and a whole path, or a path below the asset folder.
    std::string Address;
    /// The mixer and its group whose volumes count for the sound. Empty: no volume setting applies, so the
    /// sound is heard even while the game is muted.
    std::string Output;

    void Fields(FieldList& f) { f(FIELDS(Address, Output)); }

    /// Opens the file. Prepared or Failed is raised in one of the next frames.
    void Prepare();
    /// Plays from the start, and prepares first if needed.
    void Play();
    /// Ends the playing, without an event, and closes the file.
    void Stop();

    bool IsPrepared() const { return state == State::Ready || state == State::Playing; }
    bool IsPlaying() const { return state == State::Playing; }
    /// Known once it is prepared, 0 before.
    int64_t FrameCount() const { return video ? video->FrameCount() : 0; }
    double FrameRate() const { return video ? video->FrameRate() : 0; }

    /// The texture with the current picture; a copied pointer keeps it after Stop. None until prepared.
    const std::shared_ptr<Texture>& Picture() const { return picture; }

    Event<> Prepared;
    Event<> Failed;
    /// The last picture stays.
    Event<> Ended;

    void OnUpdate() override;
    void OnDeactivate() override { Stop(); }

private:
    enum class State { Idle, Preparing, Ready, Playing };

    void Open();
    void Advance();
    void Start();
    void StopSound();

    State state = State::Idle;
    std::string opened;  // the address that the video came from
    bool playWhenReady = false;
    std::shared_ptr<VideoDecoder> video;
    std::shared_ptr<Texture> picture;
    std::shared_ptr<AudioClip> sound;
    SoundMix::Voice voice = SoundMix::kNoVoice;
    double time = 0;
};

}  // namespace engine
