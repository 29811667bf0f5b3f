#pragma once

// The volumes of the game. Every sound belongs to a group ("Music", "SFX"), groups lie within others, and
// each has a volume in decibels that is set by its name: -144 is silence, 0 leaves the sound as it is.

#include <atomic>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Record.h"

namespace engine {

inline constexpr float kSilentDecibels = -144;

/// The factor that a volume in decibels means.
float GainOf(float decibels);

/// Read by the sound device's thread while the game changes it.
class AudioGroup {
public:
    AudioGroup(std::string name, std::string parameter, const AudioGroup* outer)
        : name(std::move(name)), parameter(std::move(parameter)), outer(outer) {}

    /// Includes the volumes of all outer groups.
    float Gain() const { return gain * (outer ? outer->Gain() : 1); }

private:
    friend class AudioMixer;
    std::string name;
    std::string parameter;
    const AudioGroup* outer;
    float decibels = 0;
    std::atomic<float> gain = 1;
};

/// An authored record of groups. An outer group comes before the groups inside it.
class AudioMixer : public Record, public std::enable_shared_from_this<AudioMixer> {
public:
    struct Group {
        std::string Name;
        std::string Parameter;  // the name under which its volume is set
        std::string Outer;      // empty for a group that stands alone
        void Fields(FieldList& f) {
            f.Required(FIELDS(Name, Parameter));
            f(FIELDS(Outer));
        }
    };
    std::vector<Group> Groups;
    void Fields(FieldList& f) { f(FIELDS(Groups)); }
    void OnLoaded();

    /// The first group of that name, or none. The pointer keeps the mixer alive.
    std::shared_ptr<const AudioGroup> FindGroup(std::string_view name) const;
    /// By the names of a mixer and its group: "MainMixer/Music".
    static std::shared_ptr<const AudioGroup> GroupAt(const std::string& path);

    /// False when no volume has that name.
    bool SetFloat(std::string_view parameter, float decibels);
    std::optional<float> GetFloat(std::string_view parameter) const;

private:
    const AudioGroup* Find(std::string_view name) const;
    std::vector<std::unique_ptr<AudioGroup>> groups;
};

}  // namespace engine
