/*
 * Turns the JSON of a clip into keys, tracks and events, and checks them on the way. Loading goes
 * from the asset loader through the field list of the clip into the FieldTraits below, which
 * report faults to the reader and go on. The value of a key stays raw JSON at first, because only
 * the object that the clip is bound to tells its type. ValuesAs converts it later, once for each
 * type.
 */
#include "engine/animation/AnimationClip.h"

#include <algorithm>

namespace engine {

namespace {

/// Reads the time that a key or an event starts with.
bool ReadTime(float& time, const Json& json, FieldReader& reader, size_t most) {
    // The size is checked before items[0] is touched, and a true result promises the caller that
    // items[1] exists too.
    const auto& items = json.Items();
    if (items.size() < 2 || items.size() > most || !items[0].IsNumber() || items[0].Double() < 0) {
        reader.Report(json, most == 2 ? "an event looks like [0.5, \"Open\"]"
                                      : "a key looks like [0.5, 1] or [0.5, 1, \"QuadOut\"]");
        return false;
    }
    time = static_cast<float>(items[0].Double());
    return true;
}

}  // namespace

template <>
struct FieldTraits<AnimationKey> {
    static void Read(AnimationKey& key, const Json& json, FieldReader& reader) {
        // A key that can't be read stays in its track with time 0 and an empty value.
        if (!ReadTime(key.time, json, reader, 3)) return;
        key.value = json.Items()[1];
        if (json.Items().size() < 3) return;
        SplineEasing easing = SplineEasing::Linear;
        FieldTraits<SplineEasing>::Read(easing, json.Items()[2], reader);
        key.easing = EasingEquations::Of(easing);
    }
};

template <>
struct FieldTraits<AnimationTracks> {
    static void Read(AnimationTracks& tracks, const Json& json, FieldReader& reader) {
        for (const auto& [path, keys] : json.Members()) {
            if (!keys.Is(Json::Kind::List) || keys.Items().empty()) {
                reader.Report(keys, "a list of keys belongs here");
                continue;
            }
            // Made only after the check for an empty list, so every track has at least one key.
            // The loader and BoundClip rely on that.
            AnimationTrack& track = tracks.all.emplace_back();
            track.path = path;
            track.line = keys.Line();
            for (const Json& item : keys.Items()) {
                AnimationKey& key = track.keys.emplace_back();
                FieldTraits<AnimationKey>::Read(key, item, reader);
                // A single number scales all axes alike: 2 becomes [2, 2, 2]. A path such as
                // "Icon.scale.x" doesn't end in "scale" and keeps its number.
                if (path.ends_with("scale") && key.value.IsNumber())
                    key.value = Json::List({key.value, key.value, key.value});
                // Playback searches the keys by time, so they must ascend. Equal times are allowed
                // and make the value jump.
                if (track.keys.size() > 1 && key.time < track.keys.end()[-2].time)
                    reader.Report(item, "this key comes before the one above it");
            }
        }
    }
    static Json Write(const AnimationTracks&) { return {}; }
    static void Copy(AnimationTracks&, const AnimationTracks&, FieldCopier&) {}
};

template <>
struct FieldTraits<AnimationEvent> : PlainFieldTraits<AnimationEvent> {
    static void Read(AnimationEvent& event, const Json& json, FieldReader& reader) {
        if (ReadTime(event.time, json, reader, 2)) ReadText(event.name, json.Items()[1], reader);
    }
    static Json Write(const AnimationEvent&) { return {}; }
};

// Types are told apart by their address. The lists lie behind unique_ptr, so a returned reference
// stays valid when another type is added. Faults in the values are reported only by the first call
// for a type.
const AnimationTrack::Values& AnimationTrack::ValuesAs(const FieldType& type, const std::string& file,
                                                       Faults& faults) const {
    for (const auto& [known, read] : values)
        if (known == &type) return *read;
    auto read = std::make_unique<Values>();
    FieldReader reader(file, faults);
    for (const AnimationKey& key : keys) {
        // One entry for each key, whatever the reader makes of its value, so that an index into
        // the keys also fits the values.
        read->push_back(type.Make());
        type.Read(read->back().get(), key.value, reader);
    }
    return *values.emplace_back(&type, std::move(read)).second;
}

void AnimationClip::Fields(FieldList& f) {
    f.Required(FIELDS(length));
    f(FIELDS(loop, tracks, events));
}

const AssetClass& AssetTraits<AnimationClip>::Class() {
    static const AssetClass type{
        "clip",
        "animations/",
        {".json"},
        [](const std::string& file, const std::string& path, Faults& faults) -> std::shared_ptr<Asset> {
            const std::string shown = "animations/" + path + ".json";
            const auto json = ReadJsonFile(file, shown, faults);
            if (!json) return nullptr;
            auto clip = std::make_shared<AnimationClip>();
            FieldReader reader(shown, faults);
            FieldsOf<AnimationClip>().Read(clip.get(), *json, reader, true);

            // Written as a negation so that NaN would be reported too. Looping divides by the
            // length, which therefore must not be 0.
            if (!(clip->length > 0)) reader.Report((*json)["length"], "a clip must last some time");
            float last = 0;
            for (const AnimationTrack& track : clip->Tracks()) last = std::max(last, track.keys.back().time);
            // RaiseEvents walks forward and stops at the first event that is still to come, so the
            // order matters. Events of the same time keep their order in the file.
            std::stable_sort(clip->events.begin(), clip->events.end(),
                             [](const auto& a, const auto& b) { return a.time < b.time; });
            if (!clip->events.empty()) last = std::max(last, clip->events.back().time);
            if (last > clip->length) reader.Report(*json, "a key or event comes after the clip's end");
            return clip;
        }};
    return type;
}

}  // namespace engine
