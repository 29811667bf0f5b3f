// Generates the game's sound effects in assets/sounds. Sounds of one kind have the same loudness, so that the
// game needs no volume corrections. Run it from the repository's folder.

#include <cstdio>

#include "art/Synth.h"

using namespace art;

namespace {

// Each sound effect is built in one chain. A Sound holds a track, and Tone, Bell, Wind, Buzz and
// Thump each mix a voice into it through Layer. Room and Crunch then change everything mixed so
// far, and Save trims, levels and writes the result, so it comes last. Noise and the random
// placing of layers share this one generator, which the Sound constructor seeds again, so one
// sound has to be finished before the next is constructed.
engine::Random random;

// White noise. Each sample of a Wind takes one value from the shared generator, so changing a
// Wind's length also changes the random values that later layers of the same sound get.
float Noise() { return random.Float(-1, 1); }

/// A sound made of layers. Each layer starts at a given time and is a function of the seconds since then.
class Sound {
public:
    /// Seeds the random generator, so that adding a sound doesn't change the others. Each take has another
    /// seed.
    explicit Sound(double seconds, int take = 0) : track(seconds) {
        // Random values for placing layers must be drawn after this line, as the loops below do.
        // Drawn earlier, they would depend on the sound made before. The numbered variants pass 1,
        // 2 and so on, so MachineGun3 has the seed 80.
        random.Seed(77 + static_cast<uint64_t>(take));
    }

    // Calls the voice once per sample, in order, with the time since the layer's start. The voices
    // that keep a phase or a filter between calls rely on this. Whatever reaches beyond the
    // track's end is cut off: the last Bell of ChestOpen starts at 0.7 s and would last 3 s, but
    // the track has only 2.6 s.
    template <class F>
    Sound& Layer(double at, double length, F voice, float pan = 0) {
        size_t start = static_cast<size_t>(at * Rate), count = static_cast<size_t>(length * Rate);
        for (size_t i = 0; i < count && start + i < track.Length(); i++) {
            // Short ramps against clicks: the first sample has 1/40 of the volume and the 40th all
            // of it, and the last 300 samples fall to 1/300. A layer that is cut by the track's
            // end misses the second ramp, and only the fade in Save softens it.
            float edge =
                std::min({1.0f, static_cast<float>(i + 1) / 40, static_cast<float>(count - i) / 300});
            track.Add(start + i, voice(static_cast<float>(i) / Rate) * edge, pan);
        }
        return *this;
    }
    /// A tone that glides from one pitch to another and fades.
    Sound& Tone(double at, double length, float from, float to, float strength, float fade = 0.1f,
                float overtone = 0.15f, float pan = 0) {
        // Counted in cycles, not radians; the voice keeps its own copy and advances it with each
        // sample.
        float phase = 0;
        return Layer(
            at, length,
            [=, seconds = static_cast<float>(length)](float t) mutable {
                // The pitch moves by equal ratios in equal times, so both pitches must be above
                // zero. From 220 to 880 Hz in 0.9 s, it passes 440 Hz after 0.45 s. Summing up the
                // phase keeps the wave continuous; multiplying the current pitch by t instead
                // would bend the glide.
                phase += from * std::pow(to / from, t / seconds) / Rate;
                // The second harmonic has the strength of the overtone and the third has half of
                // it: 0.4 and 0.2 for an overtone of 0.4.
                return (std::sin(Tau * phase) + overtone * std::sin(2 * Tau * phase) +
                        overtone * 0.5f * std::sin(3 * Tau * phase)) *
                       Decay(t, fade) * strength;
            },
            pan);
    }
    // The pitch is a note number, in semitones, which Note turns into a frequency. The ring sets
    // both the fade and the length, which is six times as long: 1.5 s for the usual 0.25.
    Sound& Bell(double at, float midi, float strength, float ring = 0.25f, float pan = 0) {
        float f = Note(midi);
        return Layer(
            at, ring * 6,
            [=](float t) {
                // A second sine at 2.76 times the pitch shifts the phase of the first. As 2.76 is
                // no whole number, the strike sounds metallic; this part fades with a fifth of the
                // ring, so a purer tone remains. The pitch is constant, so no phase has to be
                // summed up here.
                return (std::sin(Tau * f * t + 1.1f * Decay(t, ring * 0.2f) * std::sin(Tau * f * 2.76f * t)) +
                        0.3f * std::sin(Tau * f * 2 * t) * Decay(t, ring * 0.5f)) *
                       Decay(t, ring) * strength;
            },
            pan);
    }
    /// Noise behind a filter that moves from one frequency to another.
    Sound& Wind(double at, double length, float from, float to, float strength, float fade,
                Filter::Kind kind = Filter::Band, float resonance = 0.4f, float rise = 0.002f,
                float pan = 0) {
        // Copied into the voice, so each Wind has a filter state of its own.
        Filter filter;
        return Layer(
            at, length,
            [=, seconds = static_cast<float>(length)](float t) mutable {
                // The volume grows evenly during the rise, and the fade begins only after it. In
                // Swipe, with a rise of 0.16 s in a layer of 0.35 s, the noise swells for almost
                // half of the time.
                return filter(kind, Noise(), from * std::pow(to / from, t / seconds), resonance) *
                       std::min(1.0f, t / rise) * Decay(std::max(0.0f, t - rise), fade) * strength;
            },
            pan);
    }
    /// Two detuned saw waves, for motors, lasers and alarms.
    Sound& Buzz(double at, double length, float from, float to, float strength, float fade,
                float bright = 2500, float pan = 0) {
        Wave first, second(0.5f);
        Filter filter;
        return Layer(
            at, length,
            [=, seconds = static_cast<float>(length)](float t) mutable {
                // The second wave is 1.2 % higher than the first, so the two drift in and out of
                // phase: at 440 Hz, about five times a second. The filter's frequency stays fixed
                // while the pitch glides, so high notes keep fewer of their overtones than low
                // ones.
                float f = from * std::pow(to / from, t / seconds);
                return filter(Filter::Low, first.Saw(f) + second.Saw(f * 1.012f), bright, 0.3f) *
                       Decay(t, fade) * strength * 0.5f;
            },
            pan);
    }
    // A drum: the pitch drops quickly towards its end value, with a quarter of the volume's fade,
    // so most of the sound is at the low pitch. The layer lasts seven fades, 1.4 s for a fade of
    // 0.2. It has no pan and stays in the middle.
    Sound& Thump(double at, float from, float to, float strength, float fade) {
        float phase = 0;
        return Layer(at, fade * 7, [=](float t) mutable {
            phase += (to + (from - to) * Decay(t, fade * 0.25f)) / Rate;
            // The curve flattens the peaks of the sine, which adds odd overtones to the low tone;
            // the peak is about 0.95 of the strength.
            return std::tanh(1.8f * std::sin(Tau * phase)) * Decay(t, fade) * strength;
        });
    }
    // Adds the echo to the unchanged sound, so an amount above 1 is possible. Layers added after
    // this call stay dry. The seconds given to the constructor should leave time for the echo
    // after the last layer.
    Sound& Room(float size, float amount) {
        Reverb reverb(size, 0.35f);
        // Captured by reference, since the reverb has to remember earlier samples from one call to
        // the next.
        track.Process([&](float l, float r) {
            auto [a, b] = reverb(l, r);
            return std::pair{l + a * amount, r + b * amount};
        });
        return *this;
    }
    // Bends loud peaks towards 1 and leaves quiet parts almost alone: with a drive of 1.5, 0.1
    // becomes 0.15 but 1 becomes 0.91. Here the absolute strengths of the layers matter; without
    // this call, they mostly set the balance between layers, since Save sets the loudness. Call it
    // before Room to keep the echo undistorted.
    Sound& Crunch(float drive) {
        track.Process([=](float l, float r) {
            return std::pair{std::tanh(l * drive), std::tanh(r * drive)};
        });
        return *this;
    }

    void Save(const char* name, double lufs) {
        // Drop the silence at the end, then let the rest fade out completely.
        size_t end = track.Length();
        while (end > 2000 && std::abs(track.left[end - 1]) + std::abs(track.right[end - 1]) < 0.0008f) end--;
        // The silence is judged by the sum of both sides, before mastering. The loop stops at 2000
        // samples, so even a silent track isn't cut to nothing.
        track.left.resize(end);
        track.right.resize(end);
        // At most a third of a second, and at most a quarter of what is left, so that a short
        // sound keeps its beginning: of 8000 samples, no more than 2000 fade.
        size_t fade = std::min<size_t>(end / 4, Rate / 3);
        for (size_t i = 0; i < fade; i++) {
            // Counts backwards from the end, so the very last sample becomes exactly 0. With a
            // fade of 0 the loop doesn't run, and nothing is divided by zero.
            float level = static_cast<float>(i) / static_cast<float>(fade);
            track.left[end - 1 - i] *= level;
            track.right[end - 1 - i] *= level;
        }
        // Comes after trimming and fading, so that the loudness is set for the sound as it is
        // saved. It goes by the loudest moment, as an average would depend on the length of the
        // tail.
        Master(track, lufs, &Loudness::Loudest);
        bool good = SaveSound(track, std::string("assets/sounds/") + name + ".ogg");
        // Measures the finished track again, so the list shows the loudness that was reached, not
        // the one asked for. A failed file is only marked here, and the program continues with the
        // next sound.
        std::printf("%-22s %5.2f s  %6.1f LUFS%s\n", name, static_cast<double>(end) / Rate,
                    Loudness(track.left, track.right).Loudest(), good ? "" : "  NOT SAVED");
    }

private:
    Track track;
};

// The loudness of each kind of sound in LUFS; the music has -16. Shots and blasts are quieter, since many
// play at the same time.
constexpr double Click = -24, Interface = -20, Reward = -17, Shot = -28, Blast = -22, Big = -18;

void MakeInterface() {
    // The chain works on a temporary Sound that lives until the semicolon. Sounds that need a loop
    // use a named variable instead.
    Sound(0.2)
        .Tone(0, 0.08, 900, 1250, 0.6f, 0.016f)
        .Wind(0, 0.02, 5000, 3000, 0.25f, 0.004f)
        .Save("Tap", Click);
    Sound(0.2)
        .Tone(0, 0.09, 820, 540, 0.6f, 0.02f)
        .Wind(0, 0.02, 3500, 2500, 0.2f, 0.004f)
        .Save("Back", Click);
    Sound(0.25)
        .Tone(0, 0.05, 700, 700, 0.5f, 0.012f)
        .Tone(0.06, 0.08, 1050, 1050, 0.6f, 0.02f)
        .Save("ToggleOn", Click);
    // The two notes of ToggleOn in reverse order, a fifth apart (1050 / 700 = 1.5): on rises, off
    // falls.
    Sound(0.25)
        .Tone(0, 0.05, 1050, 1050, 0.5f, 0.012f)
        .Tone(0.06, 0.08, 700, 700, 0.6f, 0.02f)
        .Save("ToggleOff", Click);
    // Two notes with a gap of 0.04 s, the second about a fourth lower in both layers: 165 to 123
    // Hz and 932 to 698 Hz.
    Sound(0.5)
        .Buzz(0, 0.13, 165, 160, 0.5f, 0.09f, 2200)
        .Tone(0, 0.13, 932, 915, 0.35f, 0.09f, 0.3f)
        .Buzz(0.17, 0.2, 123, 117, 0.6f, 0.09f, 2000)
        .Tone(0.17, 0.2, 698, 680, 0.4f, 0.09f, 0.3f)
        .Save("Error", Interface);
    Sound(0.6).Wind(0, 0.35, 350, 2200, 0.4f, 0.12f, Filter::Band, 0.4f, 0.16f).Save("Swipe", Interface - 4);
    Sound(1.0)
        .Bell(0, 79, 0.5f, 0.18f)
        .Bell(0.12, 84, 0.55f, 0.25f)
        .Room(0.5f, 0.5f)
        .Save("Notification", Interface);
}

void MakeRewards() {
    {
        Sound sound(2.2);
        const float notes[] = {72, 76, 79, 84, 88};
        // A rising major chord that wanders from one side to the other: the bells start every
        // 0.075 s, with pans from -0.4 to 0.4, and the last one rings twice as long.
        for (int i = 0; i < 5; i++)
            sound.Bell(i * 0.075, notes[i], 0.5f, i == 4 ? 0.4f : 0.2f, -0.4f + 0.2f * static_cast<float>(i));
        sound.Bell(0.32, 96, 0.2f, 0.3f)
            .Wind(0.28, 0.8, 6000, 9000, 0.12f, 0.2f, Filter::High, 0.1f)
            .Room(0.6f, 0.7f)
            .Save("Reward", Reward);
    }
    {
        Sound sound(1.5);
        // The random delay of up to 0.02 s is shorter than the step of 0.055 s, so the coins sound
        // irregular but keep their order.
        for (int i = 0; i < 13; i++)
            sound.Bell(0.055 * i + random.Float(0, 0.02f),
                       91 + static_cast<float>(random.Int(0, 5) * 2 + i % 3), 0.4f, 0.06f,
                       random.Float(-0.6f, 0.6f));
        sound.Room(0.3f, 0.4f).Save("Coins", Interface);
    }
    {
        Sound sound(1.6);
        // Two interleaved rising lines, one on each side: the notes are 88, 96, 90, 98, 92 and
        // 100.
        for (int i = 0; i < 6; i++)
            sound.Bell(0.06 * i, 88 + static_cast<float>(i % 2 ? 7 : 0) + static_cast<float>(i), 0.4f, 0.2f,
                       i % 2 ? 0.5f : -0.5f);
        sound.Room(0.7f, 0.8f).Save("Crystals", Interface);
    }
    Sound(2.0)
        .Tone(0, 1.1, 65, 130, 0.6f, 0.5f, 0.4f)
        .Bell(0.1, 63, 0.4f, 0.4f, -0.4f)
        .Bell(0.25, 70, 0.4f, 0.4f, 0.4f)
        .Bell(0.4, 77, 0.4f, 0.4f)
        .Room(0.85f, 1.1f)
        .Save("DarkMatter", Interface);
    // Plays after each purchase, maybe ten times in a row, so it is short and lighter than a reward.
    Sound(0.6)
        .Bell(0.02, 88, 0.5f, 0.06f, -0.3f)
        .Bell(0.08, 95, 0.5f, 0.1f, 0.3f)
        .Tone(0.02, 0.12, 520, 1040, 0.25f, 0.05f)
        .Room(0.25f, 0.2f)
        .Save("Purchase", Interface);
    Sound(1.3)
        .Buzz(0, 0.3, 180, 720, 0.4f, 0.2f, 3000)
        .Tone(0.02, 0.28, 360, 1440, 0.3f, 0.2f)
        .Bell(0.27, 84, 0.5f, 0.2f)
        .Bell(0.27, 91, 0.35f, 0.25f)
        .Wind(0.26, 0.3, 4000, 8000, 0.2f, 0.06f)
        .Room(0.4f, 0.5f)
        .Save("Upgrade", Reward);
    {
        Sound sound(3.2);
        const float notes[][4] = {{60, 64, 67, 72}, {65, 69, 72, 77}, {67, 71, 74, 79}, {72, 76, 79, 84}};
        const double times[] = {0, 0.16, 0.32, 0.52};
        // Three short chords and a long one, each spread over four places from -0.45 to 0.45. The
        // third ends at 0.48 s, which leaves a tiny pause before the last at 0.52 s.
        for (int i = 0; i < 4; i++)
            for (int k = 0; k < 4; k++) {
                float f = Note(notes[i][k]), pan = -0.45f + 0.3f * static_cast<float>(k);
                sound.Buzz(times[i], i == 3 ? 1.3 : 0.16, f, f, 0.2f, i == 3 ? 0.45f : 0.2f, 3800, pan);
                // Only the last chord gets bells, an octave higher and on the opposite side of the
                // same note's buzz.
                if (i == 3) sound.Bell(times[i], notes[i][k] + 12, 0.25f, 0.5f, -pan);
            }
        sound.Thump(0.52, 140, 50, 0.6f, 0.1f)
            .Wind(0.52, 1.2, 5000, 7000, 0.2f, 0.25f, Filter::High, 0.1f)
            .Room(0.65f, 0.8f)
            .Save("LevelUp", Reward);
    }
    Sound(2.6)
        .Wind(0, 0.18, 700, 400, 0.5f, 0.05f, Filter::Band, 0.7f)
        .Thump(0.02, 160, 80, 0.6f, 0.05f)
        .Wind(0.15, 0.6, 500, 6000, 0.3f, 0.2f, Filter::Band, 0.4f, 0.25f)
        .Bell(0.5, 72, 0.4f, 0.4f, -0.4f)
        .Bell(0.56, 79, 0.4f, 0.4f, 0.4f)
        .Bell(0.62, 84, 0.4f, 0.5f)
        .Bell(0.7, 91, 0.3f, 0.5f)
        .Room(0.6f, 0.8f)
        .Save("ChestOpen", Reward);
    Sound(0.5)
        .Thump(0, 220, 120, 0.4f, 0.025f)
        .Wind(0, 0.1, 1400, 900, 1, 0.02f, Filter::Band, 0.6f)
        .Bell(0.02, 79, 0.3f, 0.06f)
        .Save("ChestTap", Interface);
    Sound(0.12)
        .Wind(0, 0.03, 2400, 2000, 0.8f, 0.006f, Filter::Band, 0.7f)
        .Thump(0, 500, 300, 0.4f, 0.006f)
        .Save("WheelTick", Click);
    {
        Sound sound(2.4);
        // The same note three times, then at 0.4 s a higher one, which the two bells below
        // complete to a major chord.
        for (int i = 0; i < 4; i++)
            sound.Bell(i < 3 ? i * 0.11 : 0.4, i < 3 ? 79 : 84, 0.5f, i < 3 ? 0.1f : 0.5f);
        sound.Bell(0.4, 88, 0.35f, 0.5f)
            .Bell(0.4, 91, 0.3f, 0.5f)
            .Room(0.6f, 0.7f)
            .Save("Achievement", Reward);
    }
    Sound(1.6)
        .Tone(0, 0.9, 220, 880, 0.3f, 0.6f, 0.3f)
        .Bell(0.3, 76, 0.3f, 0.3f)
        .Bell(0.45, 83, 0.3f, 0.3f)
        .Bell(0.6, 88, 0.35f, 0.4f)
        .Room(0.6f, 0.8f)
        .Save("Research", Reward);
}

void MakeShots() {
    for (int variant = 1; variant <= 4; variant++) {
        // The variants start at 1340, 1430, 1520 and 1610 Hz and end at the same pitch, so that
        // rapid fire doesn't repeat one identical sound.
        float high = 1250 + 90 * static_cast<float>(variant);
        Sound(0.3, variant)
            .Buzz(0, 0.09, high, 260, 0.5f, 0.02f, 4200)
            .Thump(0, 300, 110, 0.5f, 0.014f)
            .Wind(0, 0.06, 5200, 2000, 0.4f, 0.009f)
            .Save(("MachineGun" + std::to_string(variant)).c_str(), Shot);
    }
    for (int variant = 1; variant <= 2; variant++)
        Sound(0.4, variant)
            .Buzz(0, 0.2, 620 + 80 * static_cast<float>(variant), 140, 0.6f, 0.05f, 1700)
            .Wind(0, 0.08, 1800, 700, 0.3f, 0.02f)
            .Save(("EnemyShot" + std::to_string(variant)).c_str(), Shot - 1);
    for (int variant = 1; variant <= 3; variant++) {
        // The noise climbs to 4.5 times this frequency: from 560 to 2520 Hz for the first variant.
        float f = 500 + 60 * static_cast<float>(variant);
        Sound(1.1, variant)
            .Thump(0, 170, 60, 0.7f, 0.05f)
            .Wind(0, 0.9, f, f * 4.5f, 2, 0.22f, Filter::Band, 0.3f, 0.03f)
            .Wind(0.01, 0.5, 3000, 6000, 0.2f, 0.1f)
            .Room(0.3f, 0.3f)
            .Save(("Missile" + std::to_string(variant)).c_str(), Shot + 3);
    }
    Sound(1.2)
        .Buzz(0, 0.9, 1900, 180, 0.6f, 0.2f, 5000)
        .Tone(0, 0.9, 3600, 300, 0.25f, 0.15f)
        .Wind(0, 0.1, 6000, 3000, 0.3f, 0.02f)
        .Room(0.3f, 0.35f)
        .Save("Laser", Blast - 2);
    Sound(1.0)
        .Buzz(0, 0.7, 90, 640, 0.5f, 0.6f, 1800)
        .Tone(0, 0.7, 180, 1280, 0.3f, 0.6f)
        .Save("Charge", Shot + 2);
}

void MakeBlasts() {
    for (int variant = 1; variant <= 4; variant++) {
        // From 0.93 to 1.32. Pitches are divided by it and fades multiplied, so a larger blast is
        // both deeper and longer: the thump starts at about 204 Hz in the first variant and 144 Hz
        // in the last.
        float size = 0.8f + 0.13f * static_cast<float>(variant);
        Sound sound(1.4, variant);
        sound.Thump(0, 190 / size, 46 / size, 0.9f, 0.06f * size)
            .Wind(0, 0.9, 2600 / size, 160, 1.7f, 0.1f * size, Filter::Low, 0.2f)
            .Wind(0.01, 0.2, 5000, 2500, 0.3f, 0.02f);
        // Debris: five short bursts that start between 0.05 and 0.3 s, at random pitches and
        // places.
        for (int i = 0; i < 5; i++)
            sound.Wind(0.05 + random.Float(0, 0.25f), 0.1, random.Float(900, 2500), 500, 0.6f, 0.02f,
                       Filter::Band, 0.4f, 0.001f, random.Float(-0.7f, 0.7f));
        sound.Crunch(1.5f).Room(0.45f, 0.4f).Save(("Explosion" + std::to_string(variant)).c_str(), Blast);
    }
    {
        Sound sound(3.6);
        sound.Thump(0, 160, 32, 1, 0.2f)
            .Thump(0.16, 120, 30, 0.8f, 0.22f)
            .Wind(0, 2.6, 2200, 90, 1.8f, 0.35f, Filter::Low, 0.2f)
            .Wind(0.01, 0.5, 5000, 1500, 0.35f, 0.06f);
        for (int i = 0; i < 14; i++)
            sound.Wind(0.1 + random.Float(0, 1.2f), 0.2, random.Float(500, 2200), 300, 0.7f, 0.04f,
                       Filter::Band, 0.4f, 0.001f, random.Float(-0.8f, 0.8f));
        sound.Crunch(1.6f).Room(0.8f, 0.7f).Save("ExplosionBig", Big);
    }
    for (int variant = 1; variant <= 3; variant++)
        Sound(0.35, variant)
            .Thump(0, 380 + 50 * static_cast<float>(variant), 140, 0.5f, 0.015f)
            .Wind(0, 0.12, 2600, 900, 0.6f, 0.018f, Filter::Band, 0.5f)
            .Bell(0, 72 + static_cast<float>(variant) * 2, 0.16f, 0.025f)
            .Save(("Hit" + std::to_string(variant)).c_str(), Shot + 1);
    for (int variant = 1; variant <= 4; variant++) {
        float size = 0.85f + 0.08f * static_cast<float>(variant);
        Sound(0.7, variant)
            .Thump(0, 170 / size, 66 / size, 0.7f, 0.04f * size)
            .Buzz(0, 0.25, 420 / size, 180 / size, 0.4f, 0.05f, 2600)
            .Bell(0, 78 - static_cast<float>(variant) * 2, 0.3f, 0.05f)
            .Wind(0, 0.3, 2300 / size, 700, 2.2f, 0.05f * size)
            .Room(0.3f, 0.3f)
            .Save(("PlayerHit" + std::to_string(variant)).c_str(), Blast - 1);
    }
    // All three tones climb to about three times their pitch in the same time, so the intervals
    // between them stay the same on the way up.
    Sound(1.5)
        .Tone(0, 0.8, 180, 540, 0.25f, 0.4f, 0.4f)
        .Tone(0, 0.8, 480, 1440, 0.4f, 0.4f, 0.3f, -0.4f)
        .Tone(0, 0.8, 722, 2165, 0.25f, 0.4f, 0.2f, 0.4f)
        .Wind(0, 0.8, 600, 5000, 0.3f, 0.2f, Filter::Band, 0.6f, 0.1f)
        .Room(0.6f, 0.7f)
        .Save("ShieldUp", Interface);
    Sound(1.2)
        .Tone(0, 0.7, 520, 110, 0.2f, 0.25f, 0.4f)
        .Tone(0, 0.7, 1900, 640, 0.5f, 0.2f, 0.3f)
        .Wind(0, 0.4, 4000, 600, 0.4f, 0.08f, Filter::Band, 0.5f)
        .Room(0.5f, 0.5f)
        .Save("ShieldDown", Interface);
    Sound(2.0)
        .Thump(0, 120, 38, 0.8f, 0.15f)
        .Tone(0, 1.4, 1400, 60, 0.35f, 0.3f, 0.3f)
        .Wind(0, 1.2, 7000, 300, 0.5f, 0.2f, Filter::Band, 0.6f)
        .Room(0.7f, 0.8f)
        .Save("Pulse", Blast);
    {
        // A clock that slows down, in a freezing wind.
        Sound sound(2.2);
        // The factor in brackets makes each pause longer than the one before: the ticks start at
        // 0, 0.07, 0.17, 0.31, 0.48 and 0.69 s, each three semitones lower.
        for (int i = 0; i < 6; i++)
            sound.Bell(0.05 * i * (1 + 0.35 * i), 88 - static_cast<float>(i) * 3, 0.3f, 0.06f,
                       i % 2 ? 0.4f : -0.4f);
        sound.Tone(0, 1.3, 1500, 240, 0.35f, 0.4f, 0.3f)
            .Wind(0, 1.4, 6000, 900, 0.4f, 0.35f, Filter::Band, 0.7f)
            .Room(0.8f, 1)
            .Save("TimeStop", Interface);
    }
    {
        // Rising tones, like systems that start one after the other.
        Sound sound(1.4);
        // Steps of a third of an octave: about 523, 659, 830 and 1046 Hz. Start and end pitch are
        // equal, so the tones don't glide.
        for (int i = 0; i < 4; i++)
            sound.Tone(0.09 * i, 0.12, 523 * std::exp2(static_cast<float>(i) / 3),
                       523 * std::exp2(static_cast<float>(i) / 3), 0.4f, 0.05f, 0.3f);
        sound.Buzz(0, 0.5, 110, 440, 0.3f, 0.4f, 2400)
            .Bell(0.4, 91, 0.4f, 0.2f)
            .Room(0.4f, 0.5f)
            .Save("Reboot", Interface);
    }
    {
        Sound sound(1.3);
        // The sparks start at random times in no particular order, which is fine, as Layer places
        // each one by its own start.
        for (int i = 0; i < 16; i++)
            sound.Wind(random.Float(0, 0.7f), 0.08, random.Float(2500, 7000), 2000, 0.6f, 0.01f, Filter::Band,
                       0.6f, 0.0005f, random.Float(-0.8f, 0.8f));
        sound.Buzz(0, 0.8, 118, 96, 0.5f, 0.2f, 3200)
            .Thump(0, 300, 70, 0.6f, 0.05f)
            .Room(0.5f, 0.5f)
            .Save("Lightning", Blast - 1);
    }
}

void MakeJourney() {
    {
        Sound sound(2.8);
        // Three pulses of 0.5 s with pauses of 0.22 s. Each note slides up from 6 % below its
        // pitch, and the notes 57 and 63 are a tritone apart, as are 81 and 87.
        for (int i = 0; i < 3; i++) {
            for (float f : {Note(57), Note(63), Note(45)})
                sound.Buzz(i * 0.72, 0.5, f * 0.94f, f, 0.12f, 0.5f, 1900);
            for (float f : {Note(81), Note(87)})  // the alarm itself, also for small speakers
                sound.Buzz(i * 0.72, 0.5, f * 0.94f, f, 0.3f, 0.5f, 3600);
        }
        sound.Thump(0, 110, 42, 0.4f, 0.15f).Room(0.6f, 0.6f).Save("BossWarning", Reward);
    }
    {
        Sound sound(3.6);
        // The build-up: its fades of 2 s are longer than the layers, so it is still strong when
        // the impact comes at 1.6 s. Move both together.
        sound.Buzz(0, 1.6, 55, 440, 0.5f, 2.0f, 1500)
            .Tone(0, 1.6, 110, 1760, 0.25f, 2.0f)
            .Wind(0, 1.65, 200, 6500, 0.5f, 2.0f, Filter::Band, 0.5f, 1.5f);
        sound.Thump(1.6, 180, 34, 1, 0.2f)
            .Wind(1.6, 1.8, 7000, 200, 0.8f, 0.3f, Filter::Band, 0.3f)
            .Bell(1.6, 64, 0.2f, 0.5f, -0.5f)
            .Bell(1.62, 71, 0.2f, 0.5f, 0.5f)
            .Room(0.8f, 0.8f)
            .Save("HyperJump", Big);
    }
    Sound(1.8)
        .Wind(0, 1.5, 300, 3500, 0.7f, 0.5f, Filter::Band, 0.4f, 0.4f)
        .Buzz(0, 1.2, 70, 180, 0.4f, 0.5f, 900)
        .Room(0.6f, 0.5f)
        .Save("HyperDrive", Blast);
    {
        Sound sound(3.4);
        sound.Thump(0, 140, 34, 0.6f, 0.2f).Wind(0, 1.8, 2600, 200, 0.9f, 0.25f, Filter::Low, 0.2f);
        // Four falling steps from note 62 to 53, each sliding down by a semitone and doubled 19
        // semitones higher. They start every 0.3 s but last 0.32 s, so they overlap slightly, and
        // the last one lingers.
        for (int i = 0; i < 4; i++)
            for (float up : {0.0f, 19.0f})
                sound.Buzz(0.35 + i * 0.3, i == 3 ? 1.1 : 0.32, Note(62 + up - static_cast<float>(i) * 3),
                           Note(61 + up - static_cast<float>(i) * 3), 0.5f, i == 3 ? 0.35f : 0.2f, 3000);
        sound.Room(0.7f, 0.8f).Save("Death", Big);
    }
    {
        Sound sound(3.6);
        const float notes[][3] = {{62, 66, 69}, {67, 71, 74}, {69, 73, 76}, {74, 78, 81}};
        const double times[] = {0, 0.3, 0.45, 0.6};
        // A fanfare of major chords in the rhythm long, short, short, very long. Each chord ends
        // 0.01 or 0.02 s before the next, so that they stay separate.
        for (int i = 0; i < 4; i++)
            for (int k = 0; k < 3; k++)
                sound.Buzz(times[i],
                           i == 3 ? 1.8
                           : i    ? 0.14
                                  : 0.28,
                           Note(notes[i][k]), Note(notes[i][k]), 0.25f, i == 3 ? 0.6f : 0.3f, 3400,
                           -0.4f + 0.4f * static_cast<float>(k));
        sound.Thump(0, 130, 50, 0.6f, 0.08f)
            .Thump(0.6, 130, 46, 0.8f, 0.12f)
            .Wind(0.6, 1.5, 4500, 6500, 0.25f, 0.35f, Filter::High, 0.1f)
            .Room(0.7f, 0.8f)
            .Save("BossDefeated", Reward);
    }
    // Wind that rises and falls, as the stars rush past during the jump.
    Sound(2.8)
        .Bell(0, 81, 0.2f, 0.25f)
        .Bell(0.12, 86, 0.2f, 0.3f)
        .Wind(0, 1, 400, 3200, 0.7f, 2, Filter::Band, 0.5f, 0.9f)
        .Wind(1, 1.6, 3200, 500, 0.7f, 0.4f, Filter::Band, 0.5f)
        .Room(0.6f, 0.7f)
        .Save("SectorCleared", Interface);
}

}  // namespace

int main() {
    // The order of these calls doesn't change the sounds, because each Sound seeds the generator
    // for itself.
    MakeInterface();
    MakeRewards();
    MakeShots();
    MakeBlasts();
    MakeJourney();
}
