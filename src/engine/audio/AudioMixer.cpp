/*
 * Builds the volume groups from the authored record and finds them by name, or by parameter when a
 * volume is set or asked for. OnLoaded has to run first, since the lookups go through the groups
 * it makes.
 */
#include "engine/audio/AudioMixer.h"

#include <cmath>

namespace engine {

REGISTER_RECORD(AudioMixer);

// For example, -20 dB gives 0.1 and 0 dB gives 1.
float GainOf(float decibels) { return decibels <= kSilentDecibels ? 0 : std::pow(10.0f, decibels / 20); }

void AudioMixer::OnLoaded() {
    groups.clear();
    // Find sees just the groups made so far, so an outer group listed later isn't found and the
    // inner one stands alone.
    for (const Group& group : Groups)
        groups.push_back(std::make_unique<AudioGroup>(group.Name, group.Parameter, Find(group.Outer)));
}

const AudioGroup* AudioMixer::Find(std::string_view name) const {
    for (const auto& group : groups)
        if (group->name == name) return group.get();
    return nullptr;
}

std::shared_ptr<const AudioGroup> AudioMixer::FindGroup(std::string_view name) const {
    const AudioGroup* group = Find(name);
    // Points to the group but shares ownership of the mixer.
    return group ? std::shared_ptr<const AudioGroup>(shared_from_this(), group) : nullptr;
}

std::shared_ptr<const AudioGroup> AudioMixer::GroupAt(const std::string& path) {
    const size_t slash = path.rfind('/');
    if (slash == std::string::npos) return nullptr;
    const auto mixer = Assets::TryLoad<AudioMixer>(path.substr(0, slash));
    return mixer ? mixer->FindGroup(path.substr(slash + 1)) : nullptr;
}

bool AudioMixer::SetFloat(std::string_view parameter, float decibels) {
    bool isKnown = false;
    for (const auto& group : groups) {
        // Goes on after a match, because several groups may share a parameter.
        if (group->parameter != parameter) continue;
        group->decibels = decibels;
        group->gain = GainOf(decibels);
        isKnown = true;
    }
    return isKnown;
}

std::optional<float> AudioMixer::GetFloat(std::string_view parameter) const {
    for (const auto& group : groups)
        if (group->parameter == parameter) return group->decibels;
    return std::nullopt;
}

}  // namespace engine
