/*
 * Keeps a set of named clips and starts or samples them through the parts of ClipPlayer. OnLoaded
 * builds the parts from the loaded fields, and Add can bring in more later. The overloads that
 * take a clip add it first and then go by its name.
 */
#include "engine/animation/Animation.h"

#include "engine/Platform.h"

namespace engine {

REGISTER_COMPONENT(Animation);

void Animation::Fields(FieldList& f) {
    f("Clip", defaultClip);
    f("Clips", clips);
    f("PlayOnActivation", playOnActivation);
}

void Animation::OnLoaded() {
    // Old parts are cleared first, so loading again builds the set anew from the fields.
    ClearParts();
    Add(defaultClip);
    for (const auto& clip : clips) Add(clip);
}

void Animation::StartByItself() {
    if (playOnActivation) Play();
}

bool Animation::Play() { return Play(defaultClip); }

bool Animation::Play(std::string_view name) {
    Part* part = FindPart(name);
    if (part) Start(*part);
    return part != nullptr;
}

bool Animation::PlayAny() {
    // Without parts there is no index to choose. Clips added after loading take part in the
    // choice, too.
    if (parts.empty()) return false;
    Start(parts[static_cast<size_t>(TheRandom().Int(0, static_cast<int>(parts.size())))]);
    return true;
}

bool Animation::Play(const std::shared_ptr<AnimationClip>& clip) {
    Add(clip);
    // Add ignores a null clip, and the check here then returns false before the name is read.
    return clip && Play(clip->Name());
}

void Animation::SetSpeed(std::string_view name, float speed) {
    if (Part* part = FindPart(name)) part->speed = speed;
}

bool Animation::Sample(std::string_view name, float time) {
    Part* part = FindPart(name);
    // Looked up before Stop, so an unknown name leaves the current playback alone.
    if (!part) return false;
    Stop();
    Show(*part, time);
    return true;
}

bool Animation::Sample(const std::shared_ptr<AnimationClip>& clip, float time) {
    Add(clip);
    return clip && Sample(clip->Name(), time);
}

void Animation::Add(const std::shared_ptr<AnimationClip>& clip) {
    if (clip) AddPart(clip->Name(), clip);
}

}  // namespace engine
