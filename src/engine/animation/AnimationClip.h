#pragma once

// A clip says how listed values of an object and its children change over time: a fade, a bounce, a lid that
// opens. It is a JSON file below assets/animations/; the README there explains the format.

#include <memory>
#include <string>
#include <vector>

#include "engine/Assets.h"
#include "engine/animation/EasingEquations.h"

namespace engine {

struct AnimationKey {
    float time = 0;
    Json value;
    /// The curve from the key before to this one.
    EasingEquations::Equation easing = EasingEquations::Linear;
};

/// The keys of one value.
class AnimationTrack {
public:
    std::string path;  // of the value, as in a template: "Panel.Icon.scale"
    int line = 0;
    std::vector<AnimationKey> keys;

    using Values = std::vector<std::shared_ptr<void>>;
    /// The values of all keys, read as a field of this type. They are kept for each type.
    const Values& ValuesAs(const FieldType& type, const std::string& file, Faults& faults) const;

private:
    mutable std::vector<std::pair<const FieldType*, std::unique_ptr<const Values>>> values;
};

struct AnimationTracks {
    std::vector<AnimationTrack> all;
};

struct AnimationEvent {
    float time = 0;
    std::string name;
};

class AnimationClip : public Asset {
public:
    void Fields(FieldList& f);

    float Length() const { return length; }
    bool Loops() const { return loop; }
    const std::vector<AnimationTrack>& Tracks() const { return tracks.all; }
    /// In the order of their times.
    const std::vector<AnimationEvent>& Events() const { return events; }
    /// As it is shown in messages.
    std::string File() const { return "animations/" + Path() + ".json"; }

private:
    friend struct AssetTraits<AnimationClip>;
    float length = 0;
    bool loop = false;
    AnimationTracks tracks;
    std::vector<AnimationEvent> events;
};

template <>
struct AssetTraits<AnimationClip> {
    static const AssetClass& Class();
};

}  // namespace engine
