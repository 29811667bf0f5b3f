/*
 * Runs one clip at a time for a component, with PlayingClips moving all listed players on once a
 * frame. Start shows the first moment and joins the list; Advance then adds the frame's time,
 * shows the new moment, raises the events that are due and reports the end. Showing and raising
 * can call back into Start or Stop. Both raise the counter `changes`, and code that has made such
 * a call compares it with an earlier copy and gives up if it differs.
 */
#include "engine/animation/ClipPlayer.h"

#include <algorithm>
#include <cmath>

#include "engine/Log.h"
#include "engine/animation/AnimationEventListener.h"

namespace engine {

bool ClipPlayer::IsPlaying() const { return playing && Owner().IsActive() && IsEnabled(); }

void ClipPlayer::Stop() {
    playing = false;
    ++changes;
    if (listed) PlayingClips::Current().Remove(*this);
}

void ClipPlayer::Rewind() {
    if (!current) return;
    time = 0;
    nextEvent = 0;
    Show(*current, 0);
}

void ClipPlayer::SetSpeed(float speed) {
    for (Part& part : parts) part.speed = speed;
}

void ClipPlayer::Check(Faults& faults) const {
    // The temporary is built only for the faults that its constructor finds.
    for (const Part& part : parts) BoundClip(Owner(), part.clip, faults);
}

void ClipPlayer::OnActivate() {
    // Already true when the clip was started on an inactive object: its first moment is shown, and
    // only the listing is left to do.
    if (playing)
        PlayingClips::Current().Add(*this);
    else
        StartByItself();
}

void ClipPlayer::OnDeactivate() {
    Stop();
    SetSpeed(1);
}

ClipPlayer::Part* ClipPlayer::FindPart(std::string_view name) {
    const auto found =
        std::find_if(parts.begin(), parts.end(), [&](const Part& part) { return part.name == name; });
    return found == parts.end() ? nullptr : &*found;
}

void ClipPlayer::AddPart(std::string_view name, std::shared_ptr<const AnimationClip> clip) {
    Part* part = FindPart(name);
    if (!part) part = &parts.emplace_back(Part{std::string(name)});
    // Adding the same clip again disturbs neither its playback nor its binding.
    if (part->clip == clip) return;
    if (part == current) Stop();
    part->clip = std::move(clip);
    part->bound = nullptr;
}

void ClipPlayer::ClearParts() {
    Stop();
    current = nullptr;
    parts.clear();
}

void ClipPlayer::Start(Part& part) {
    playing = true;
    // If showing the first moment leads to another start or a stop, the number no longer matches,
    // and this call must not list the player.
    const uint32_t start = ++changes;
    current = &part;
    time = 0;
    nextEvent = 0;
    Show(part, 0);
    if (IsActive() && changes == start) PlayingClips::Current().Add(*this);
}

void ClipPlayer::Show(Part& part, float moment) {
    // Binds on first use, and again after an object or component that the clip moves has gone.
    if (!part.bound || !part.bound->IsWhole()) {
        Faults faults;
        part.bound = std::make_shared<BoundClip>(Owner(), part.clip, faults);
        for (const Fault& fault : faults) LogError(fault.Text());
    }
    // Kept alive here: showing a value may switch objects on or off, and their hooks may replace this clip.
    const std::shared_ptr<BoundClip> bound = part.bound;
    bound->Restart();
    bound->Show(moment);
}

void ClipPlayer::Advance(float seconds) {
    const std::shared_ptr<const AnimationClip> clip = current->clip;
    const std::shared_ptr<BoundClip> bound = current->bound;
    const uint32_t before = changes;
    time += seconds * current->speed;

    bool ends = time >= clip->Length();
    if (ends && clip->Loops()) {
        // Finishes the round before the time wraps. With length 2, a step from 1.9 to 2.2 raises
        // the events up to 2 here and those up to 0.2 below.
        RaiseEvents(*clip, clip->Length());
        if (changes != before) return;
        // Whole rounds that a long frame has skipped raise no events.
        time = std::fmod(time, clip->Length());
        nextEvent = 0;
        ends = false;
    }
    bound->Show(std::min(time, clip->Length()));
    if (changes != before) return;

    if (ends) {
        // Done before the events, so that a clip started by a listener isn't switched off again.
        // Stop would raise `changes` and so hold back the last events and OnClipEnd.
        playing = false;
        PlayingClips::Current().Remove(*this);
    }
    RaiseEvents(*clip, time);
    if (ends && changes == before) OnClipEnd();
}

void ClipPlayer::RaiseEvents(const AnimationClip& clip, float until) {
    const auto& events = clip.Events();
    const auto& components = Owner().Components();
    const uint32_t before = changes;
    while (changes == before && nextEvent < events.size() && events[nextEvent].time <= until) {
        // Moves on before the listeners run, since a Start among them sets nextEvent back to 0.
        // All listeners still get this event, even if one of them changes the clip.
        const AnimationEvent& event = events[nextEvent++];
        for (size_t i = 0; i < components.size(); ++i)
            if (auto* listener = dynamic_cast<AnimationEventListener*>(components[i].get()))
                listener->OnAnimationEvent(event.name);
    }
}

// ---- all playing clips ----

PlayingClips& PlayingClips::Current() { return *World::Current().playingClips; }

void PlayingClips::Add(ClipPlayer& player) {
    // Set also for a player that is already listed, so that a restarted clip waits to be drawn
    // again.
    player.framesDrawnAtStart = pictures;
    if (player.listed) return;
    player.listed = true;
    players.push_back(&player);
}

void PlayingClips::Remove(ClipPlayer& player) {
    player.listed = false;
    // Only blanks the entry, because Animate may be walking the list right now; it erases the
    // blanks when done.
    std::replace(players.begin(), players.end(), &player, static_cast<ClipPlayer*>(nullptr));
}

void PlayingClips::Animate() {
    const float seconds = World::Current().FrameTime();
    // By index, since Advance may add players and so move the storage. Those wait for the next
    // picture.
    for (size_t i = 0; i < players.size(); ++i)
        if (players[i] && players[i]->framesDrawnAtStart < pictures) players[i]->Advance(seconds);
    std::erase(players, nullptr);
}

}  // namespace engine
