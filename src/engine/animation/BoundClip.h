#pragma once

// A clip together with the object it moves. Each track already knows the value that it changes, so that
// playing only writes numbers.

#include <memory>
#include <vector>

#include "engine/Object.h"
#include "engine/animation/AnimationClip.h"

namespace engine {

class BoundClip {
public:
    /// A track whose value isn't there is a fault, and does nothing.
    BoundClip(Object& root, std::shared_ptr<const AnimationClip> clip, Faults& faults);

    /// Forgets what was shown last, so that the next moment writes every value.
    void Restart();
    /// Shows one moment. Values that stand still aren't written again.
    void Show(float time);
    /// False once an object or component that the clip moves is gone.
    bool IsWhole() const;

private:
    /// Interpolates between the values of two keys. Types without a mixer change at the key.
    using Mixer = void (*)(void* to, const void* from, const void* next, float part);
    enum class Part { Field, MaterialValue, Active, Position, Rotation, Scale };

    struct Target {
        const AnimationTrack* track;
        const AnimationTrack::Values* values = nullptr;
        const FieldType* type = nullptr;
        Mixer mix = nullptr;
        Ref<Object> object;
        Ref<Component> component;
        Part part = Part::Field;
        void* field = nullptr;
        int materialValue = -1;
        int axis = -1;  // of a vector; -1: the whole value
        int shown = -1;

        /// Whether the object still exists, and the component, if the value belongs to one.
        bool IsThere() const { return object && !component.IsLost(); }
        void Show(float time);
        /// Writes the value that lies this part of the way from a key to the next; 0 is the key's own.
        void Write(void* value, int key, float way) const;
    };

    bool Find(Target& target, Object& root) const;

    std::shared_ptr<const AnimationClip> clip;
    std::vector<Target> targets;
};

}  // namespace engine
