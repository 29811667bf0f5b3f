// Generates the game's music in assets/sounds/music: six pieces that loop without a break. The player chooses
// one of them in the options. Each piece is a function below; the oscillators and effects are in art/Synth.h.
// Run it from the repository's folder.

#include <cstdio>
#include <cstring>

#include "art/Synth.h"

using namespace art;

namespace {

/// A mixer channel with its volume, its sends to reverb (`room`) and echo, and how much the kick drum lowers
/// it (`duck`).
struct Bus {
    // Filled by AddBus with a copy of the still silent master, so it has the length of the whole
    // piece from the start and Sound can write to any position in it.
    Track track;
    float volume, room, echo, duck;
};

// The pieces index `notes` with patterns that run from 0 to 3, so a chord needs four notes. They
// are listed from low to high, and Undertow relies on the first one being the lowest.
struct Chord {
    int bass;                // note of the bass, as in MIDI
    std::vector<int> notes;  // notes of the chord around middle C
};

using Chords = std::vector<Chord>;

/// How many instruments play in a section, from almost none to all.
enum Band { Rest, Light, Rising, Full, Peak };

/// Eight bars with the same chords and instruments.
struct Section {
    // Only a reference: the table of chords has to outlive the Song, which holds because each
    // piece keeps its tables as locals declared before the song. EachBar reads eight entries from
    // it, one for each bar.
    const Chords& row;
    Band band;
};

// What EachBar hands to a piece for one bar. The chord is a reference into the piece's own table,
// and nothing here changes while the bar is being played.
struct Bar {
    const Chord& chord;
    Band band;
    double at;  // beats since the start
    int number, section, inSection;
    // Computed as inSection / 7, so the first bar has 0, the fourth 0.43 and the last exactly 1.
    // Thresholds in the pieces, such as 0.4 or 0.8, therefore switch between whole bars.
    float growth;  // from 0 to 1 over its section

    bool IsLast() const { return inSection == 7; }
};

// Renders one piece into memory. A piece first adds its buses, then plays notes in any order of
// time, since each instrument adds its samples straight to its bus through Sound. Finish comes
// last and once: it ducks and mixes the buses, adds the effects and saves the file. Positions and
// lengths are in beats, and `beat` converts them to seconds.
class Song {
public:
    // The form fixes the length of the track before any note is played. Harbour has 7 sections of
    // 32 beats at 82 beats per minute: 224 beats of 0.732 s, or about 164 s. `this->form` is
    // needed because the parameter of the same name has already been moved from.
    Song(double beatsPerMinute, uint64_t seed, std::vector<Section> form, int beatsPerBar = 4)
        : beat(60 / beatsPerMinute),
          beatsPerBar(beatsPerBar),
          form(std::move(form)),
          master(beat * Start(static_cast<int>(this->form.size())), true),
          random(seed) {}

    /// In beats.
    double Start(int section) const { return section * 8.0 * beatsPerBar; }

    // Calls `play` for each bar from the first to the last. In four-four time, bar 19 lies in
    // section 2 as its bar 3, starts at beat 76 and has a growth of 0.43.
    template <class F>
    void EachBar(F play) {
        for (int i = 0; i < static_cast<int>(form.size()) * 8; i++) {
            const Section& section = form[i / 8];
            play(Bar{section.row[i % 8], section.band, static_cast<double>(i) * beatsPerBar, i, i / 8, i % 8,
                     static_cast<float>(i % 8) / 7});
        }
    }

    // The returned reference stays valid while further buses are added, because the list reserves
    // its space in advance. A piece can therefore collect all its buses before it plays.
    Bus& AddBus(float volume, float room, float echo = 0, float duck = 0) {
        buses.push_back({master, volume, room, echo, duck});  // the master is silent until Finish
        return buses.back();
    }

    // ---- Instruments: start and length in beats, strength about 1 ----

    /// A pad: a wide, slowly rising sound of low-pass filtered saw waves.
    void Pad(Bus& bus, double at, double length, int note, float strength, float bright = 900,
             float attack = 0.8f) {
        // Five waves with slightly different pitches drift against each other, which makes the
        // sound thick. Each gets its own random start value, so that the notes of a chord don't
        // all begin alike.
        std::array<Wave, 5> waves;
        for (Wave& wave : waves) wave = Wave(random.Float());
        // One filter for each side, because the two sides carry different mixes of the waves and a
        // filter works through its signal sample by sample.
        Filter filters[2];
        // The last value equals the 1.6 s tail requested from Sound below. If one changes, the
        // other should follow, or the fading note is cut short.
        Envelope envelope{attack, 3, 0.8f, 1.6f};
        float f = Note(static_cast<float>(note)), drift = random.Float(0, 6);
        Sound(bus, at, length, 1.6, [&](float t, float held) {
            float sides[2] = {0, 0};
            for (int i = 0; i < 5; i++) {
                // The outer waves are 0.76% below and above the note and the middle one is exact,
                // so the pad as a whole stays in tune.
                float value = waves[i].Saw(f * (1 + (static_cast<float>(i) - 2) * 0.0038f));
                // The weights fall from 1 to 0.2 on the left and rise from 0.2 to 1 on the right.
                // Both add up to 3, so the sides are equally loud while the lower waves lean left
                // and the higher ones right.
                sides[0] += value * (1 - static_cast<float>(i) * 0.2f);
                sides[1] += value * (0.2f + static_cast<float>(i) * 0.2f);
            }
            // The filter sways slowly, once in about 9 s, by 35% around its middle. With `bright`
            // at 900 it moves between 819 and 1701 Hz. The random `drift` starts each note at
            // another point of this sway.
            float open = 1.4f * bright * (1 + 0.35f * std::sin(t * 0.7f + drift)),
                  level = envelope.At(t, held) * strength * 0.07f;
            return std::pair{filters[0](Filter::Low, sides[0], open) * level,
                             filters[1](Filter::Low, sides[1], open) * level};
        });
    }

    /// A plucked note: bright at first, then quickly duller.
    void Pluck(Bus& bus, double at, double length, int note, float strength, float pan = 0,
               float bright = 3200) {
        // The second wave plays 0.4% sharp, which gives the note a slight shimmer.
        Wave first(random.Float()), second(random.Float());
        Filter filter;
        float f = Note(static_cast<float>(note));
        Sound(bus, at, length, 0.35, [&](float t, float held) {
            float value = first.Saw(f) * 0.6f + second.Pulse(f * 1.004f, 0.35f) * 0.4f;
            // Three factors: a rise over 2.5 ms to avoid a click, the natural decay, and a release
            // once the note is let go. The release takes 0.35 s, the same as the tail given to
            // Sound, so it reaches zero just at the end.
            float level = std::min(1.0f, t * 400) * Decay(t, 0.16f) *
                          (t < held ? 1 : std::max(0.0f, 1 - (t - held) / 0.35f));
            // The filter starts well above the note and closes down to the note's own frequency,
            // not to a fixed one, so high notes keep their fundamental as well as low ones.
            value = filter(Filter::Low, value, f + bright * Decay(t, 0.07f), 0.35f) * level * strength * 0.5f;
            return Spread(value, pan);
        });
    }

    /// A bell or glass with a long decay.
    void Bell(Bus& bus, double at, int note, float strength, float pan = 0, float ring = 0.9f,
              float ratio = 3.01f) {
        // Frequency modulation: one sine pushes the phase of another. `ratio` sets the pitch of
        // the first against the note. A whole number such as 2 sounds clear and in tune; 1.41 or
        // 3.01 gives the clashing overtones of metal.
        float f = Note(static_cast<float>(note));
        // `ring` is in seconds but Sound expects beats, hence the division by `beat`; a bell rings
        // equally long at every tempo. The default of 0.9 gives 4.5 s.
        Sound(bus, at, ring * 5 / beat, 0.2, [&](float t, float) {
            // The modulation dies away much faster than the note, so the bell starts with a bright
            // strike and ends as nearly a pure tone.
            float strike = std::sin(Tau * f * ratio * t) * 1.6f * Decay(t, ring * 0.22f);
            float value = std::sin(Tau * f * t + strike) +
                          0.25f * std::sin(Tau * f * 2.003f * t) * Decay(t, ring * 0.4f);
            return Spread(value * std::min(1.0f, t * 500) * Decay(t, ring) * strength * 0.24f, pan);
        });
    }

    /// An electric piano: soft, with a short metallic attack.
    void Keys(Bus& bus, double at, double length, int note, float strength, float pan = 0) {
        // Frequency modulation again, with two modulators: `tine` at 14 times the note gives the
        // metallic click and is gone within a fraction of a second, while `body` at the note's own
        // pitch keeps the tone warm for longer.
        float f = Note(static_cast<float>(note));
        Sound(bus, at, length, 0.4, [&](float t, float held) {
            float tine = std::sin(Tau * f * 14 * t) * 0.5f * Decay(t, 0.04f),
                  body = std::sin(Tau * f * t) * 0.9f * Decay(t, 0.5f);
            float value = std::sin(Tau * f * t + body + tine) * std::min(1.0f, t * 300) * Decay(t, 1.1f);
            // A held key decays by itself. After its release, this line takes it to zero over 0.4
            // s, the length of the tail requested above.
            if (t > held) value *= std::max(0.0f, 1 - (t - held) / 0.4f);
            // The last factor is a gentle tremolo of 12%, about four times a second.
            return Spread(value * strength * 0.2f * (1 + 0.12f * std::sin(t * 26)), pan);
        });
    }

    /// A saw wave over a low sine. `bite` sets how far the filter opens.
    void Bass(Bus& bus, double at, double length, int note, float strength, float bite = 700,
              float fall = 0.12f) {
        // Both waves start at 0 for each note, so that repeated bass notes have the same attack.
        Wave saw(0), low(0);
        Filter filter;
        // The release of 0.06 s fits within the tail of 0.07 s that is passed to Sound.
        Envelope envelope{0.004f, 0.4f, 0.75f, 0.06f};
        float f = Note(static_cast<float>(note));
        Sound(bus, at, length, 0.07, [&](float t, float held) {
            // Only the saw goes through the filter. The sine is added afterwards, so the low end
            // stays steady however far `bite` opens the filter and however quickly `fall` closes
            // it.
            float value = filter(Filter::Low, saw.Saw(f), f * 1.5f + bite * Decay(t, fall), 0.3f) * 0.7f +
                          low.Sine(f) * 0.6f;
            // The hyperbolic tangent rounds off the peaks and adds overtones. It comes before the
            // envelope, so the colour of the tone doesn't depend on how loud the note is.
            value = std::tanh(value * 1.3f) * envelope.At(t, held) * strength * 0.55f;
            return std::pair{value, value};
        });
    }

    /// The melody's instrument: two waves, with a vibrato that sets in late.
    void Lead(Bus& bus, double at, double length, int note, float strength, float bright = 2600,
              float pan = 0) {
        Wave first(0), second(0.3f);
        Filter filter;
        Envelope envelope{0.03f, 0.5f, 0.8f, 0.25f};
        float f = Note(static_cast<float>(note));
        Sound(bus, at, length, 0.25, [&](float t, float held) {
            // The vibrato is silent for the first 0.25 s and reaches its full 0.6% at about 0.58
            // s, so short notes stay straight. The last term starts the note a little flat and
            // slides it up within a few hundredths of a second.
            float bend = 1 + 0.006f * std::sin(t * 33) * std::clamp((t - 0.25f) * 3, 0.0f, 1.0f) -
                         0.02f * Decay(t, 0.02f);
            float value = first.Saw(f * bend) * 0.5f + second.Pulse(f * bend * 1.005f, 0.4f) * 0.4f;
            // The filter is a little more open at the attack, by up to 1200 Hz, which makes the
            // start of each note stand out.
            return Spread(filter(Filter::Low, value, bright + 1200 * Decay(t, 0.1f), 0.15f) *
                              envelope.At(t, held) * strength * 0.36f,
                          pan);
        });
    }

    // ---- Drums ----

    void Kick(Bus& bus, double at, float strength = 1, float weight = 1) {
        // Remembered in beats for Duck, which Finish calls later. Strength isn't stored, so a soft
        // kick lowers the other buses as much as a loud one.
        kicks.push_back(at);
        // The pitch falls during the sound, so the phase is summed sample by sample. It works
        // because Sound calls the voice once for each sample, in order.
        float phase = 0;
        // The drums have lengths in seconds, divided by `beat` because Sound takes beats. They
        // sound the same at any tempo.
        Sound(bus, at, 0.45 / beat, 0.05, [&](float t, float) {
            // The frequency in Hz drops quickly towards 46. The shortest term gives the click of
            // the beater, the middle one the punch.
            phase += (46 + 110 * Decay(t, 0.018f) + 500 * Decay(t, 0.003f)) / Rate;
            float value = std::tanh(1.6f * std::sin(Tau * phase)) * Decay(t, 0.09f * weight) *
                          std::min(1.0f, t * 900) * strength;
            return std::pair{value, value};
        });
    }
    // `length` is the decay of the noise in seconds, not a length in beats. The body underneath is
    // a short tone that settles at 175 Hz.
    void Snare(Bus& bus, double at, float strength = 1, float length = 0.07f) {
        Filter filter;
        Sound(bus, at, 0.4 / beat, 0.05, [&](float t, float) {
            float noise = filter(Filter::High, random.Float(-1, 1), 1400) * Decay(t, length),
                  body = std::sin(Tau * (175 + 60 * Decay(t, 0.01f)) * t) * Decay(t, 0.045f);
            return Spread((noise * 0.55f + body * 0.5f) * std::min(1.0f, t * 1500) * strength * 0.5f, 0.05f);
        });
    }
    void Clap(Bus& bus, double at, float strength = 1) {
        Filter filter;
        Sound(bus, at, 0.35 / beat, 0.05, [&](float t, float) {
            // The decay restarts at 0, 11 and 22 ms, then a longer one begins at 30 ms, like
            // several hands that don't quite clap together.
            float burst = t < 0.03f ? Decay(std::fmod(t, 0.011f), 0.003f) : Decay(t - 0.03f, 0.05f);
            return Spread(filter(Filter::Band, random.Float(-1, 1), 1500, 0.3f) * burst * strength * 0.6f,
                          -0.05f);
        });
    }
    // `length` is a decay time in seconds. The sound runs for about six times that, enough for the
    // noise to fade: larger values, such as the 0.035 in Starward, sound like an open hat.
    void Hat(Bus& bus, double at, float strength = 1, float length = 0.018f, float pan = 0.2f) {
        Filter filter;
        Sound(bus, at, 6 * length / beat + 0.05, 0.03, [&](float t, float) {
            return Spread(filter(Filter::High, random.Float(-1, 1), 7500) * std::min(1.0f, t * 2000) *
                              Decay(t, length) * strength * 0.16f,
                          pan);
        });
    }
    // The pitch starts above the note and drops onto it, with the phase summed as in Kick. A very
    // short burst of noise marks the stick.
    void Tom(Bus& bus, double at, int note, float strength = 1, float pan = 0) {
        float phase = 0, f = Note(static_cast<float>(note));
        Sound(bus, at, 0.7 / beat, 0.05, [&](float t, float) {
            phase += f * (1 + 0.6f * Decay(t, 0.03f)) / Rate;
            return Spread((std::sin(Tau * phase) + random.Float(-0.3f, 0.3f) * Decay(t, 0.01f)) *
                              Decay(t, 0.13f) * std::min(1.0f, t * 900) * strength * 0.5f,
                          pan);
        });
    }
    // Each side gets its own noise and a slightly different filter, so the cymbal sounds wide
    // instead of coming from the middle.
    void Crash(Bus& bus, double at, float strength = 1) {
        Filter filters[2];
        Sound(bus, at, 3 / beat, 0.3, [&](float t, float) {
            float level = Decay(t, 0.5f) * std::min(1.0f, t * 800) * strength * 0.16f;
            return std::pair{filters[0](Filter::High, random.Float(-1, 1), 4200) * level,
                             filters[1](Filter::High, random.Float(-1, 1), 4600) * level};
        });
    }
    /// Filtered noise that gets louder and higher, to announce the next section.
    void Rise(Bus& bus, double at, double length, float strength = 1) {
        Filter filters[2];
        Sound(bus, at, length, 0.05, [&](float t, float held) {
            // `x` runs from 0 to 1 over the length and is squared for both loudness and pitch, so
            // most of the growth comes late: halfway, the level is a quarter and the left filter
            // stands at 1550 Hz. The last factor closes the sound within 10 ms before its end, and
            // nothing is left for the tail.
            float x = std::min(1.0f, t / held),
                  level = x * x * strength * 0.14f * (t > held ? 0 : 1) * std::min(1.0f, (held - t) * 100);
            return std::pair{filters[0](Filter::Band, random.Float(-1, 1), 300 + 5000 * x * x, 0.5f) * level,
                             filters[1](Filter::Band, random.Float(-1, 1), 320 + 5200 * x * x, 0.5f) * level};
        });
    }

    // ---- Playing ----

    /// Plays a melody from text: notes such as "A4" or "F#5" with their length in beats ("A4:1.5"); "-" is a
    /// rest.
    template <class F>
    void Tune(double at, const char* text, F play) {
        // `at` moves on by the length of each note or rest, and `play` receives the start, the
        // length and the note. Nothing checks the total, so the lengths have to add up to the
        // section that the melody is meant for.
        for (const char* p = text; *p;) {
            while (*p == ' ') p++;
            if (!*p) break;
            // Stays -1 for a rest, which then moves time forward without calling `play`.
            int note = -1;
            if (*p == '-')
                p++;
            else {
                // Semitones above C, because octave numbers change at C and not at A.
                static const int steps[] = {9, 11, 0, 2, 4, 5, 7};  // A to G
                note = steps[*p++ - 'A'];
                if (*p == '#') note++, p++;
                if (*p == 'b') note--, p++;
                // The octave is a single digit, and octave 4 starts at 60. "A4" gives 9 + 12 * 5 =
                // 69, "Bb4" gives 11 - 1 + 60 = 70.
                note += 12 * (*p++ - '0' + 1);
            }
            double length = 1;
            // Reads the number and moves `p` behind it; ".5" works too. The space before the next
            // note matters: in "G5:1E5", "1E5" would be read as 100000 beats.
            if (*p == ':') length = std::strtod(p + 1, const_cast<char**>(&p));
            if (note >= 0) play(at, length, note);
            at += length;
        }
    }

    // `name` becomes the file's name and `lufs` is the loudness to reach. The buses and the master
    // are changed on the way, so no more notes can be played afterwards.
    void Finish(const char* name, double lufs) {
        // Copies taken before anything is mixed, so both begin as silence with the length of the
        // piece.
        Track room = master, echoes = master;
        for (Bus& bus : buses) {
            // Has to come before the three mixes, so that the reverb and echo of a ducked bus dip
            // along with it.
            if (bus.duck > 0) Duck(bus);
            master.Mix(bus.track, bus.volume);
            // The sends are scaled by the volume too, so changing a bus's volume keeps its balance
            // between dry sound and effects.
            room.Mix(bus.track, bus.volume * bus.room);
            echoes.Mix(bus.track, bus.volume * bus.echo);
        }
        // The delay is three quarters of a beat, so the repeats fall between the beats and follow
        // the tempo: 0.55 s in Harbour.
        Echo echo(static_cast<float>(beat * 0.75), 0.42f);
        echoes.Process([&](float l, float r) { return echo(l, r); });
        // Part of the echoes also goes through the reverb, so this has to happen before the reverb
        // is applied below.
        room.Mix(echoes, 0.35f);
        Reverb reverb(0.72f, 0.3f);
        Filter thin[2];  // no bass in the reverb, which would sound muddy
        room.Process([&](float l, float r) {
            return reverb(thin[0](Filter::High, l, 300, 0), thin[1](Filter::High, r, 300, 0));
        });
        // The dry sound is already in the master; `room` now holds only the output of the reverb.
        // The echoes are added after it at their own level.
        master.Mix(room, 1.1f);
        master.Mix(echoes, 0.8f);
        // Remove rumble, raise bass and treble, then compress the whole mix.
        Filter rumble[2], top[2], low[2];
        // A running measure of the loudness, shared by both sides. Separate ones would make the
        // stereo image shift whenever one side is louder.
        float level = 0;
        master.Process([&](float l, float r) {
            l = rumble[0](Filter::High, l, 32, 0);
            r = rumble[1](Filter::High, r, 32, 0);
            // Adding the filtered part to the signal lifts everything well below 130 Hz to up to
            // 1.8 times, about 5 dB, and leaves the rest nearly as it was. The treble is raised in
            // the same way from 1200 Hz.
            l += 0.8f * low[0](Filter::Low, l, 130, 0);
            r += 0.8f * low[1](Filter::Low, r, 130, 0);
            l += 0.8f * top[0](Filter::High, l, 1200, 0);
            r += 0.8f * top[1](Filter::High, r, 1200, 0);
            float now = l * l + r * r;
            // Follows a rise 20 times faster than a fall, so loud hits are caught quickly and the
            // volume then recovers without pumping.
            level += (now - level) * (now > level ? 0.002f : 0.0001f);
            // The gain is 1 in silence and shrinks gently: a level of 0.5 gives 8 to the power of
            // -0.16, about 0.72.
            float press = std::pow(1 + level * 14, -0.16f);
            return std::pair{l * press, r * press};
        });
        // After the compressor, because that changes the loudness. The pieces ask for -18 when
        // calm and up to -15 for the fight in Overlord.
        Master(master, lufs, &Loudness::Whole);
        // The path is relative, which is why the tool depends on the folder it is started from. A
        // failure shows in the line printed below, and the next piece is still made.
        bool good = SaveSound(master, std::string("assets/sounds/music/") + name + ".ogg", 80);
        // The loudness is measured again from the finished track, so the printed value can be
        // compared with the target.
        std::printf("%-12s %5.1f s  %5.1f LUFS%s\n", name, static_cast<double>(master.Length()) / Rate,
                    Loudness(master.left, master.right).Whole(), good ? "" : "  NOT SAVED");
    }

    // Lends the pieces the same generator that makes the noise of the drums and the start values
    // of the pads. One more drum hit therefore shifts the numbers that all later calls get.
    engine::Random& Dice() { return random; }

private:
    // Members are initialised in the order of their declaration. `beat`, `beatsPerBar` and `form`
    // have to stay above `master`, whose length is computed from them.
    const double beat;  // seconds
    const int beatsPerBar;
    const std::vector<Section> form;

    // All instruments end up here. `voice` gets the time since the start of the note and the time
    // it is held, both in seconds, and returns the left and right sample. It is called in order of
    // time, since the voices keep filters and phases between calls. `tail` is in seconds, `length`
    // in beats, and `at` must not be negative.
    template <class F>
    void Sound(Bus& bus, double at, double length, double tail, F voice) {
        size_t start = static_cast<size_t>(std::llround(at * beat * Rate));
        float held = static_cast<float>(length * beat);
        size_t count = static_cast<size_t>((held + tail) * Rate), n = bus.track.Length();
        for (size_t i = 0; i < count; i++) {
            auto [left, right] = voice(static_cast<float>(i) / Rate, held);
            // Fade out the last samples of each note to avoid clicks.
            float fade = std::min(1.0f, static_cast<float>(count - i) / 200);
            // A note that runs past the end goes on at the beginning, which lets the piece loop
            // without a gap. In a track of 1000 samples, a note of 300 that starts at 900 fills
            // 900 to 999 and then 0 to 199.
            size_t k = (start + i) % n;
            bus.track.left[k] += left * fade;
            bus.track.right[k] += right * fade;
        }
    }
    // Pans with constant power, from -1 on the left to 1 on the right; beyond that a root would be
    // taken of a negative number. In the middle both sides keep the value. At 0.5 they get about
    // 0.71 and 1.22 times the value, and the squares still add up to 2.
    static std::pair<float, float> Spread(float value, float pan) {
        return {value * std::sqrt(0.5f - pan * 0.5f) * 1.414f, value * std::sqrt(0.5f + pan * 0.5f) * 1.414f};
    }
    /// Lowers the bus for a moment at each beat of the kick drum.
    void Duck(Bus& bus) {
        // The gains are collected for the whole track first and applied once at the end, so that
        // overlapping kicks can be combined below.
        std::vector<float> gain(bus.track.Length(), 1);
        for (double at : kicks) {
            // Each dip lasts 0.8 beats, so with a kick on every beat the bus is back at full
            // volume shortly before the next one.
            size_t start = static_cast<size_t>(std::llround(at * beat * Rate)),
                   length = static_cast<size_t>(beat * 0.8 * Rate);
            for (size_t i = 0; i < length; i++) {
                float x = static_cast<float>(i) / static_cast<float>(length),
                      press = std::min(1.0f, static_cast<float>(i) / 150);
                float& g = gain[(start + i) % gain.size()];
                // Taking the minimum keeps close kicks from adding up, as in Overlord, where two
                // are 0.75 beats apart. With `duck` at 0.6, the gain drops to about 0.4 and is
                // back at 0.85 halfway through.
                g = std::min(g, 1 - bus.duck * press * (1 - x) * (1 - x));
            }
        }
        for (size_t i = 0; i < gain.size(); i++) bus.track.left[i] *= gain[i], bus.track.right[i] *= gain[i];
    }

    // Serves as the silent template for the buses and effect tracks until Finish mixes into it.
    Track master;
    engine::Random random;
    std::vector<double> kicks;
    // The pieces use five to seven buses. Beyond 16 the vector would move its elements, and the
    // references that AddBus has returned would point to freed memory.
    std::vector<Bus> buses = [] {
        std::vector<Bus> list;
        list.reserve(16);  // voices keep references to their bus
        return list;
    }();
};

// ---- The pieces ----

/// Calm, like a harbour at night. D major, slow.
void Harbour() {
    // One chord for each bar: the bass note first, then four notes to play above it.
    const Chords quay = {{38, {57, 61, 66, 69}}, {35, {57, 62, 66, 69}}, {43, {59, 62, 66, 69}},
                         {33, {57, 59, 64, 69}}, {38, {57, 61, 64, 66}}, {42, {57, 61, 64, 69}},
                         {43, {55, 59, 62, 66}}, {45, {55, 59, 62, 64}}};
    const Chords sea = {{35, {57, 62, 66, 69}}, {42, {57, 61, 64, 66}}, {43, {59, 62, 66, 69}},
                        {38, {57, 62, 66, 69}}, {40, {55, 59, 62, 66}}, {45, {57, 61, 64, 67}},
                        {42, {57, 61, 64, 69}}, {43, {55, 59, 62, 66}}};
    Song song(
        82, 1,
        {{quay, Light}, {quay, Full}, {sea, Full}, {sea, Rest}, {quay, Rising}, {sea, Peak}, {quay, Full}});
    // The numbers are volume, reverb, echo and duck. Only the pad gives way to the kick here, and
    // the bass gets almost no reverb, so that it stays clear.
    Bus &pad = song.AddBus(1.0f, 0.5f, 0, 0.25f), &keys = song.AddBus(1.0f, 0.35f, 0.35f),
        &bell = song.AddBus(0.8f, 0.7f, 0.5f), &bass = song.AddBus(0.7f, 0.02f),
        &drums = song.AddBus(0.55f, 0.15f);
    song.EachBar([&](const Bar& bar) {
        for (int note : bar.chord.notes)
            song.Pad(pad, bar.at, 4, note, 0.8f, bar.band == Rest ? 650 : 800 + 500 * bar.growth);
        song.Bass(bass, bar.at, 2.5, bar.chord.bass, 0.8f, 200);
        // A second bass note on the fourth beat leads to the next bar, an octave up in even bars
        // and a fifth up in odd ones.
        if (bar.band != Rest)
            song.Bass(bass, bar.at + 3, 0.9, bar.chord.bass + (bar.number % 2 ? 7 : 12), 0.55f, 200);
        // The order in which the notes of the chord are broken up. The section number shifts the
        // starting point, so the same chords sound a little different when they return.
        const int pattern[] = {0, 2, 1, 3, 2, 1, 3, 2};
        // Eight notes in each bar from Rising upwards, four in Light and two in Rest. Those off
        // the beat come 0.04 beats late, so they sound less mechanical.
        for (int i = 0; i < 8; i++)
            if (bar.band >= Rising || i % (bar.band == Rest ? 4 : 2) == 0)
                song.Keys(
                    keys, bar.at + i * 0.5 + (i % 2 ? 0.04 : 0), bar.band == Rest ? 2 : 0.6,
                    bar.chord.notes[pattern[(i + bar.section) % 8]] + (i == 6 || bar.band == Peak ? 12 : 0),
                    0.5f + 0.15f * (i % 4 == 0), i % 2 ? 0.35f : -0.35f);
        // In a rising section the drums wait for the fourth bar, where growth is 3 / 7 = 0.43.
        if (bar.band >= Full || (bar.band == Rising && bar.growth > 0.4f)) {
            song.Kick(drums, bar.at, 0.8f, 1.2f);
            song.Kick(drums, bar.at + 2.5, 0.55f, 1.2f);
            for (int i : {1, 3}) song.Snare(drums, bar.at + i, 0.24f, 0.04f);
            for (int i = 0; i < 8; i++)
                song.Hat(drums, bar.at + i * 0.5 + (i % 2 ? 0.05 : 0), i % 2 ? 0.3f : 0.5f, 0.014f);
        }
    });
    // Covers the second half of section 4 and ends exactly where the peak in section 5 begins.
    song.Rise(drums, song.Start(4) + 16, 16, 0.7f);
    // The length from the melody is ignored, because a bell rings out by itself.
    auto play = [&](double at, double, int note) {
        song.Bell(bell, at, note, 0.8f, song.Dice().Float(-0.3f, 0.3f), 0.8f, 2.0f);
    };
    // The lengths add up to 32 beats, which is one section. The notes are chosen for the chords of
    // `quay`; `gulls` goes with the same row and `tide` with `sea`, so a melody can't be moved to
    // another section without looking at its row.
    const char* lanterns =
        "F#5:1.5 E5:.5 C#5:1 A4:1 B4:3 -:1 D5:1.5 E5:.5 F#5:1 A5:1 E5:3 -:1 F#5:1.5 E5:.5 C#5:1 E5:1 A5:2 "
        "F#5:1 E5:1 D5:1 B4:1 D5:1 F#5:1 E5:4";
    const char* gulls =
        "A5:2 F#5:1 E5:1 F#5:3 D5:1 B5:2 A5:1 F#5:1 E5:3 -:1 A5:2 C#6:1 A5:1 F#5:3 E5:1 D5:1.5 E5:1.5 F#5:1 "
        "E5:4";
    const char* tide =
        "D6:1.5 C#6:.5 B5:2 A5:3 F#5:1 B5:1.5 A5:.5 G5:1 F#5:1 A5:3 -:1 G5:1.5 F#5:.5 E5:1 B5:1 A5:2 G5:1 "
        "E5:1 F#5:1.5 A5:.5 C#6:2 B5:3 -:1";
    song.Tune(song.Start(1), lanterns, play);
    song.Tune(song.Start(2), tide, play);
    song.Tune(song.Start(3), "D5:4 C#5:4 B4:4 A4:4 G4:4 A4:4 C#5:4 B4:4", play);
    song.Tune(song.Start(4), gulls, play);
    // At the peak, a pad doubles the bells an octave lower and holds the notes that they let fade.
    song.Tune(song.Start(5), tide, [&](double at, double length, int note) {
        play(at, length, note);
        song.Pad(pad, at, length, note - 12, 0.7f, 1500, 0.2f);
    });
    song.Tune(song.Start(6), lanterns, play);
    song.Finish("Harbour", -18);
}

/// Bright and driving, like a flight through the sectors. A minor.
void Starward() {
    const Chords road = {{33, {57, 60, 64, 67}}, {29, {57, 60, 64, 65}}, {36, {55, 60, 64, 67}},
                         {31, {55, 59, 62, 67}}, {33, {57, 60, 64, 69}}, {29, {57, 60, 65, 69}},
                         {26, {57, 62, 65, 69}}, {28, {56, 59, 64, 68}}};
    const Chords lift = {{29, {57, 60, 65, 69}}, {31, {55, 59, 62, 67}}, {28, {55, 59, 64, 67}},
                         {33, {57, 60, 64, 69}}, {29, {57, 60, 64, 65}}, {31, {55, 59, 62, 67}},
                         {36, {55, 60, 64, 67}}, {28, {56, 59, 64, 68}}};
    Song song(116, 2,
              {{road, Light},
               {road, Full},
               {road, Full},
               {lift, Full},
               {road, Full},
               {road, Peak},
               {lift, Rest},
               {road, Rising},
               {lift, Peak},
               {road, Peak}});
    // The pad ducks most and the bass less, which gives the pumping of dance music. The drums have
    // no duck, or the kick would lower itself.
    Bus &pad = song.AddBus(0.75f, 0.35f, 0, 0.6f), &arp = song.AddBus(0.7f, 0.25f, 0.4f, 0.25f),
        &lead = song.AddBus(0.78f, 0.3f, 0.35f), &bass = song.AddBus(0.68f, 0, 0, 0.45f),
        &drums = song.AddBus(0.68f, 0.08f);
    song.EachBar([&](const Bar& bar) {
        const bool calm = bar.band <= Light;
        // How far the sound is opened: 0 in calm sections, 1 in full ones, and growing bar by bar
        // in the rising one. Pad, bass and arpeggio share it, so they brighten together.
        const float open = calm ? 0 : bar.band == Rising ? bar.growth : 1;
        for (int note : bar.chord.notes) song.Pad(pad, bar.at, 4, note, 0.75f, 1000 + 700 * open, 0.15f);
        // One long note in Rest, otherwise eighths that jump between the root and its octave. In
        // Light, every fourth of them is left out.
        for (int i = 0; i < (bar.band == Rest ? 1 : 8); i++)
            if (!calm || i % 4 != 3)
                song.Bass(bass, bar.at + i * 0.5, bar.band == Rest ? 3.8 : 0.42,
                          bar.chord.bass + (i % 2 ? 12 : 0), 0.6f + 0.25f * open, 300 + 600 * open);
        for (int i = 0; i < 16; i++) {
            if (bar.band == Rest && i % 2) continue;
            const int pattern[] = {0, 2, 3, 1, 2, 3, 0, 2};
            // A slow wave in the volume, between 0.1 and 0.6. The factor is a full circle divided
            // by 64 steps, so it repeats every four bars and fits evenly into a section.
            float swell = 0.35f + 0.25f * std::sin(static_cast<float>(bar.number * 16 + i) * 0.0982f);
            // The last four of the sixteen steps jump up another octave, and the sides alternate
            // from note to note.
            song.Pluck(arp, bar.at + i * 0.25, 0.2,
                       bar.chord.notes[pattern[i % 8]] + (i % 16 >= 12 ? 24 : 12),
                       swell + 0.12f * (i % 4 == 0), i % 2 ? 0.5f : -0.5f, 1600 + 1600 * open);
        }
        if (bar.band >= Full) {
            for (int i = 0; i < 4; i++) song.Kick(drums, bar.at + i, 0.9f);
            for (int i : {1, 3}) song.Snare(drums, bar.at + i, 0.6f), song.Clap(drums, bar.at + i, 0.35f);
            for (int i = 0; i < 8; i++)
                song.Hat(drums, bar.at + i * 0.5, i % 2 ? 0.8f : 0.4f, i % 2 ? 0.035f : 0.014f);
        }
        if (bar.band == Rising) {  // a drum roll that gets faster
            // Four hits in each of the first four bars, eight in the next two and sixteen in the
            // last two, where growth is 0.86 and 1.
            const int beats = bar.growth < 0.5f ? 4 : bar.growth < 0.8f ? 8 : 16;
            for (int i = 0; i < beats; i++)
                song.Snare(drums, bar.at + i * 4.0 / beats, 0.2f + 0.35f * bar.growth, 0.05f);
            for (int i = 0; i < 4; i++) song.Kick(drums, bar.at + i, 0.6f);
        }
        // Four falling toms, 52, 49, 46 and 43, fill the last beat and move from left to right.
        if (bar.IsLast() && bar.band >= Full)
            for (int i = 0; i < 4; i++)
                song.Tom(drums, bar.at + 3 + i * 0.25, 52 - i * 3, 0.7f,
                         -0.4f + 0.27f * static_cast<float>(i));
    });
    for (int section : {1, 3, 5, 8, 9}) song.Crash(drums, song.Start(section), 0.8f);
    song.Rise(drums, song.Start(1) - 8, 8, 0.8f);
    // The last four bars of the rising section, on top of the drum roll.
    song.Rise(drums, song.Start(8) - 16, 16);
    const char* verse =
        "E5:1.5 D5:.5 C5:1 A4:1 C5:1.5 D5:.5 E5:2 G5:1.5 E5:.5 D5:1 C5:1 D5:3 -:1 E5:1.5 D5:.5 C5:1 E5:1 "
        "A5:2 G5:1 F5:1 F5:1 E5:1 D5:1 F5:1 E5:2 G#5:2";
    const char* chorus =
        "A5:2 G5:1 E5:1 F5:1.5 E5:.5 C5:2 G5:2 E5:1 C5:1 D5:1.5 E5:.5 D5:1 B4:1 C5:1 E5:1 A5:2 C6:1.5 B5:.5 "
        "A5:2 A5:1 F5:1 D5:1 F5:1 B5:2 G#5:2";
    const char* anthem =
        "A5:2 C6:2 B5:1.5 A5:.5 G5:2 G5:2 B5:2 C6:1.5 B5:.5 A5:2 A5:1 C6:1 F5:2 G5:1 B5:1 D6:2 E6:3 D6:1 "
        "B5:2 "
        "G#5:2";
    // Notes end a little early, so that repeated ones are heard apart.
    auto sing = [&](double at, double length, int note) { song.Lead(lead, at, length * 0.94, note, 0.8f); };
    auto choir = [&](double at, double length, int note) {
        sing(at, length, note);
        song.Lead(lead, at, length * 0.9, note - 12, 0.35f, 1800, 0.4f);
    };
    song.Tune(song.Start(1), verse, sing);
    song.Tune(song.Start(2), chorus, sing);
    song.Tune(song.Start(3), anthem, sing);
    song.Tune(song.Start(4), verse, choir);
    song.Tune(song.Start(5), chorus, choir);
    song.Tune(song.Start(6), "A4:4 B4:4 G4:4 C5:4 A4:4 D5:4 E5:4 B4:4",
              [&](double at, double length, int note) { song.Lead(lead, at, length, note, 0.5f, 1400); });
    // Section 7 has no melody of its own: the roll and the rise carry it to this return of the
    // anthem.
    song.Tune(song.Start(8), anthem, choir);
    song.Tune(song.Start(9), chorus, sing);
    song.Finish("Starward", -16);
}

/// Tense. C minor, a steady pulse and little melody.
void Undertow() {
    const Chords deep = {{36, {55, 60, 63, 67}}, {36, {56, 60, 63, 68}}, {36, {55, 60, 63, 67}},
                         {37, {56, 61, 65, 68}}, {32, {56, 60, 63, 67}}, {41, {56, 60, 65, 68}},
                         {43, {55, 59, 62, 65}}, {43, {56, 59, 62, 65}}};
    const Chords wake = {{32, {56, 60, 63, 67}}, {31, {58, 63, 67, 70}}, {41, {56, 60, 63, 65}},
                         {36, {55, 60, 63, 67}}, {37, {56, 61, 65, 68}}, {32, {56, 60, 63, 68}},
                         {43, {55, 60, 62, 65}}, {43, {55, 59, 62, 65}}};
    Song song(96, 3,
              {{deep, Light},
               {deep, Full},
               {wake, Full},
               {deep, Full},
               {wake, Rest},
               {deep, Rising},
               {wake, Peak},
               {deep, Peak}});
    Bus &pad = song.AddBus(1.0f, 0.55f, 0, 0.3f), &pulse = song.AddBus(0.6f, 0.1f, 0.2f),
        &bell = song.AddBus(0.85f, 0.8f, 0.5f), &tick = song.AddBus(0.6f, 0.3f, 0.4f),
        &lead = song.AddBus(0.6f, 0.5f, 0.4f), &bass = song.AddBus(0.65f, 0.03f),
        &drums = song.AddBus(0.65f, 0.25f, 0.1f);
    song.EachBar([&](const Bar& bar) {
        // The last two bars of a section are a little brighter, to create tension before the next
        // one.
        const bool last = bar.inSection > 5;
        // The lowest note of the chord goes down an octave, for example from 55 to 43, which makes
        // the pad darker without a further voice.
        for (int note : bar.chord.notes)
            song.Pad(pad, bar.at, 4, note - 12 * (note == bar.chord.notes[0]), 0.8f,
                     620 + 160 * static_cast<float>(last) + (bar.band >= Rising ? 400 * bar.growth : 0),
                     0.9f);
        // Brings the bass notes of both rows into the range from 24 to 32: 36 becomes 24, while 32
        // stays.
        song.Bass(bass, bar.at, 3.8, bar.chord.bass > 34 ? bar.chord.bass - 12 : bar.chord.bass, 0.6f, 80);
        if (bar.band == Rest) {  // only a heartbeat
            song.Kick(drums, bar.at, 0.6f, 1.5f);
            song.Kick(drums, bar.at + 0.5, 0.4f, 1.2f);
            // Ends only this bar. The pulse, the hats and the rise in the last bar are all left
            // out in Rest.
            return;
        }
        // The pulse has a pattern of eight steps, played twice. The last step is silent, the
        // fourth jumps an octave and the seventh is a semitone higher, which keeps it uneasy.
        for (int i = 0; i < 16; i++) {
            if (i % 8 == 7) continue;
            const int step = i % 8 == 3 ? 12 : i % 8 == 6 ? 1 : 0;
            song.Bass(pulse, bar.at + i * 0.25, 0.18, bar.chord.bass + step, 0.35f + 0.2f * (i % 4 == 0),
                      240 + 500 * bar.growth, 0.05f);
            // The same pulse three octaves higher, so that it can be heard on small speakers.
            song.Pluck(tick, bar.at + i * 0.25, 0.12, bar.chord.bass + 36 + step, 0.3f + 0.15f * (i % 4 == 0),
                       i % 2 ? 0.6f : -0.6f, 900 + 900 * bar.growth);
        }
        if (bar.band >= Full) {
            song.Kick(drums, bar.at, 0.9f, 1.5f);
            song.Kick(drums, bar.at + 0.75, 0.6f, 1.2f);
            song.Kick(drums, bar.at + 2.5, 0.7f, 1.2f);
            song.Snare(drums, bar.at + 3, 0.45f, 0.11f);
            // A fill in the fourth and eighth bar only, with three falling toms that go from right
            // to left.
            if (bar.inSection % 4 == 3)
                for (int i = 0; i < 3; i++)
                    song.Tom(drums, bar.at + 2 + i * 0.5, 43 - i * 2, 0.7f,
                             0.4f - 0.4f * static_cast<float>(i));
        }
        for (int i = 0; i < 16; i++)
            if (i % 4 != 0)
                song.Hat(drums, bar.at + i * 0.25, 0.2f + 0.25f * (i % 4 == 2), 0.01f, i % 2 ? 0.5f : -0.4f);
        if (bar.IsLast()) song.Rise(drums, bar.at, 4, 0.6f);
    });
    song.Rise(drums, song.Start(6) - 16, 16);
    for (int section : {2, 6}) song.Crash(drums, song.Start(section), 0.6f);
    auto ring = [&](double at, double, int note) {
        song.Bell(bell, at, note, 0.7f, song.Dice().Float(-0.6f, 0.6f), 0.7f, 1.41f);
    };
    auto sing = [&](double at, double length, int note) {
        song.Lead(lead, at, length * 0.95, note, 0.6f, 1900);
    };
    const char* call =
        "G5:1 Eb5:1 -:2 G5:1 Ab5:1 -:2 G5:1 Eb5:1 C5:2 Db5:4 C5:1 Eb5:1 G5:2 Ab5:1.5 G5:.5 F5:2 D5:1 F5:1 "
        "B5:2 Ab5:4";
    const char* answer =
        "C6:1.5 Bb5:.5 Ab5:2 G5:3 Eb5:1 F5:1.5 G5:.5 Ab5:2 G5:3 -:1 Ab5:1 F5:1 Db5:2 C5:1 Eb5:1 Ab5:2 "
        "G5:1.5 F5:.5 D5:2 G5:2 B5:2";
    for (int section : {1, 3, 5, 7}) song.Tune(song.Start(section), call, ring);
    // Plays the call again over the bells in two of their sections, as a pad an octave lower. It
    // only adds sound; the bells come from the line above.
    for (int section : {3, 7})
        song.Tune(song.Start(section), call, [&](double at, double length, int note) {
            song.Pad(pad, at, length, note - 12, 0.9f, 1300, 0.2f);
        });
    song.Tune(song.Start(2), answer, sing);
    song.Tune(song.Start(4), "C5:4 Bb4:4 Ab4:4 G4:4 F4:4 Eb4:4 D4:4 B4:4", ring);
    song.Tune(song.Start(6), answer, [&](double at, double length, int note) {
        sing(at, length, note);
        ring(at, length, note + 12);
    });
    song.Finish("Undertow", -17);
}

/// Fierce, like a fight with a boss. D minor.
void Overlord() {
    const Chords attack = {{26, {57, 62, 65, 69}}, {26, {57, 62, 65, 70}}, {34, {58, 62, 65, 70}},
                           {33, {57, 61, 64, 69}}, {26, {57, 62, 65, 69}}, {31, {58, 62, 67, 70}},
                           {27, {58, 63, 67, 70}}, {33, {57, 61, 64, 67}}};
    const Chords stand = {{31, {58, 62, 67, 70}}, {26, {57, 62, 65, 69}}, {27, {58, 63, 67, 70}},
                          {34, {58, 62, 65, 70}}, {31, {58, 62, 67, 70}}, {29, {57, 62, 65, 69}},
                          {33, {57, 62, 64, 69}}, {33, {57, 61, 64, 69}}};
    Song song(142, 4,
              {{attack, Light},
               {attack, Full},
               {attack, Full},
               {stand, Full},
               {attack, Full},
               {stand, Full},
               {attack, Rest},
               {stand, Rising},
               {attack, Peak},
               {attack, Peak},
               {stand, Peak},
               {attack, Full}});
    Bus &pad = song.AddBus(0.8f, 0.35f, 0, 0.45f), &stab = song.AddBus(0.5f, 0.3f, 0.15f),
        &lead = song.AddBus(0.75f, 0.3f, 0.25f), &bass = song.AddBus(0.72f, 0, 0, 0.35f),
        &drums = song.AddBus(0.72f, 0.12f);
    song.EachBar([&](const Bar& bar) {
        // Light is neither of the two: it gets the drums without the stabs, so this piece is
        // fierce from its first bar.
        const bool lull = bar.band == Rest, full = bar.band >= Full;
        // Lifts the lowest notes by an octave, 26 to 38 for example, so that the bass stays
        // between 31 and 41, where fast notes can still be told apart.
        const int low = bar.chord.bass < 30 ? bar.chord.bass + 12 : bar.chord.bass;
        for (int note : bar.chord.notes) song.Pad(pad, bar.at, 4, note, 0.8f, lull ? 900 : 1500, 0.1f);
        // One long and two short notes, with gaps at steps 1, 5 and 9; the last beat is filled. In
        // Rest only the first step of each beat is left. Step 14 is a semitone higher and step 15
        // an octave, to push into the next bar.
        const int gallop[] = {1, 0, 1, 1, 1, 0, 1, 1, 1, 0, 1, 1, 1, 1, 1, 1};
        for (int i = 0; i < 16; i++)
            if (gallop[i] && (!lull || i % 4 == 0))
                song.Bass(bass, bar.at + i * 0.25, 0.2,
                          low + (i == 14   ? 1
                                 : i == 15 ? 12
                                           : 0),
                          0.85f, 1300, 0.06f);
        if (full || bar.band == Light) {
            // The second kick follows after 0.75 beats, before the dip of the first is over; Duck
            // handles such an overlap.
            for (double beat : {0.0, 0.75, 1.5, 2.5}) song.Kick(drums, bar.at + beat, 0.95f);
            for (int i : {1, 3}) song.Snare(drums, bar.at + i, 0.85f, 0.09f);
            for (int i = 0; i < 8; i++) song.Hat(drums, bar.at + i * 0.5, 0.5f + 0.3f * (i % 2), 0.02f);
        } else
            for (int i = 0; i < 8; i++)
                song.Tom(drums, bar.at + i * 0.5, i % 4 == 3 ? 45 : 38, 0.5f + 0.4f * bar.growth,
                         i % 2 ? 0.4f : -0.4f);
        if (bar.band == Rising)
            for (int i = 0; i < 16; i++)
                song.Snare(drums, bar.at + i * 0.25, 0.1f + 0.5f * bar.growth, 0.04f);
        // Short chords at beats 0, 1.5 and 3. Odd bars leave out the first, so the pattern takes
        // two bars. Odd and even notes go to opposite sides.
        if (full)
            for (double hit : {0.0, 1.5, 3.0})
                if (bar.number % 2 == 0 || hit > 0)
                    for (int note : bar.chord.notes)
                        song.Lead(stab, bar.at + hit, 0.35, note, 0.42f, 3600, note % 2 ? 0.5f : -0.5f);
        // Eight snares over the last two beats, from 0.35 to 0.77, lead into the next section.
        // This happens in every band, even in Rest.
        if (bar.IsLast())
            for (int i = 0; i < 8; i++)
                song.Snare(drums, bar.at + 2 + i * 0.25, 0.35f + 0.06f * static_cast<float>(i), 0.05f);
    });
    for (int section : {0, 1, 3, 5, 8, 10}) song.Crash(drums, song.Start(section));
    // Takes the whole of section 7, all 32 beats, so the peak in section 8 is announced for longer
    // than in the other pieces.
    song.Rise(drums, song.Start(8) - 32, 32);
    const char* theme =
        "D5:1.5 F5:.5 A5:2 Bb5:1 A5:1 G5:.5 F5:.5 E5:1 F5:1.5 D5:.5 Bb4:2 C#5:2 E5:1 A4:1 D5:1.5 F5:.5 A5:2 "
        "D6:1.5 C6:.5 Bb5:2 G5:1 Bb5:1 Eb6:2 C#6:2 A5:2";
    const char* answer =
        "A5:3 F5:1 Bb5:3 G5:1 F5:1 Bb5:1 D6:2 C#6:3 A5:1 D6:3 A5:1 Bb5:1.5 A5:.5 G5:2 Eb5:1 G5:1 Bb5:2 A5:1 "
        "G5:1 E5:1 C#5:1";
    const char* banner =
        "D6:2 Bb5:1 G5:1 A5:3 F5:1 G5:1.5 Bb5:.5 Eb6:2 D6:3 -:1 Bb5:1.5 A5:.5 G5:1 D5:1 F5:1 A5:1 D6:2 E6:2 "
        "D6:2 C#6:3 A5:1";
    // Two leads an octave apart, each slightly to one side, the lower one softer and duller.
    // Section 11 gets no melody, which leaves room before the loop returns to the beginning.
    auto sing = [&](double at, double length, int note) {
        song.Lead(lead, at, length * 0.92, note, 0.8f, 3400, -0.15f);
        song.Lead(lead, at, length * 0.92, note - 12, 0.5f, 2400, 0.15f);
    };
    for (int section : {1, 8}) song.Tune(song.Start(section), theme, sing);
    for (int section : {2, 4, 9}) song.Tune(song.Start(section), answer, sing);
    for (int section : {3, 5, 10}) song.Tune(song.Start(section), banner, sing);
    song.Tune(song.Start(6), "D5:4 F5:4 D5:4 C#5:4 A4:4 Bb4:4 G4:4 A4:4",
              [&](double at, double length, int note) { song.Lead(lead, at, length, note, 0.5f, 1400); });
    song.Finish("Overlord", -15);
}

/// Full of wonder. E lydian, in three-four time.
void Aurora() {
    const Chords glow = {{40, {56, 59, 63, 66}}, {42, {58, 61, 64, 66}}, {37, {56, 59, 64, 68}},
                         {45, {57, 61, 64, 68}}, {40, {56, 59, 64, 70}}, {44, {56, 59, 63, 66}},
                         {45, {57, 61, 64, 71}}, {47, {57, 61, 64, 66}}};
    const Chords veil = {{37, {56, 59, 64, 68}}, {44, {56, 59, 63, 66}}, {45, {57, 61, 64, 68}},
                         {40, {56, 59, 64, 68}}, {42, {57, 61, 64, 66}}, {37, {56, 61, 64, 68}},
                         {45, {57, 61, 64, 71}}, {47, {57, 59, 63, 66}}};
    Song song(84, 5,
              {{glow, Light},
               {glow, Full},
               {glow, Full},
               {veil, Full},
               {glow, Rest},
               {veil, Rising},
               {glow, Peak},
               {veil, Peak},
               {glow, Full}},
              3);
    // There are no drums in this piece and so no kicks, which means that a duck value would have
    // no effect.
    Bus &pad = song.AddBus(1.0f, 0.7f), &bell = song.AddBus(0.7f, 0.9f, 0.6f),
        &keys = song.AddBus(0.75f, 0.6f, 0.4f), &bass = song.AddBus(0.65f, 0.1f),
        &air = song.AddBus(0.6f, 0.8f, 0.3f);
    song.EachBar([&](const Bar& bar) {
        // Light and Full share 0.4, so only Rest, the rise and the peak change the brightness of
        // the pad.
        const float open = bar.band == Rest     ? 0
                           : bar.band == Rising ? bar.growth
                           : bar.band == Peak   ? 1
                                                : 0.4f;
        // A little longer than the three beats of a bar, so that each chord overlaps with the
        // next.
        for (int note : bar.chord.notes) song.Pad(pad, bar.at, 3.2, note, 0.85f, 800 + 800 * open, 1.1f);
        song.Bass(bass, bar.at, 2.8, bar.chord.bass, 0.7f, 60);
        if (bar.band != Rest)
            for (int i = 0; i < 6; i++)
                song.Keys(
                    keys, bar.at + i * 0.5, 1,
                    bar.chord.notes[(i * 3 + bar.number) % 4] + (i % 3 == 2 || bar.band == Peak ? 12 : 0),
                    0.42f, i % 2 ? 0.5f : -0.5f);
        for (int i = 0; i < (bar.band >= Rising ? 4 : 3); i++) {  // a few high bells at random times
            double when = bar.at + song.Dice().Int(0, 12) * 0.25;
            song.Bell(air, when, bar.chord.notes[song.Dice().Int(0, 4)] + 24, song.Dice().Float(0.15f, 0.35f),
                      song.Dice().Float(-0.9f, 0.9f), 0.5f, 4.0f);
        }
    });
    // With three beats in a bar, 12 beats are the last four bars of section 5.
    song.Rise(air, song.Start(6) - 12, 12, 0.5f);
    auto ring = [&](double at, double, int note) {
        song.Bell(bell, at, note, 0.85f, song.Dice().Float(-0.25f, 0.25f), 1.2f, 2.0f);
    };
    auto choir = [&](double at, double length, int note) {
        ring(at, length, note);
        song.Pad(pad, at, length, note, 0.6f, 1600, 0.25f);
    };
    // Here a section has only 24 beats, and the lengths of the melodies add up to that instead of
    // 32.
    const char* dawn =
        "B4:2 D#5:1 F#5:2 E5:1 G#5:3 E5:2 C#5:1 B4:2 E5:1 A#5:2 B5:1 C#6:2 B5:1 A5:1 G#5:1 F#5:1";
    const char* light = "G#5:2 F#5:1 A#5:2 B5:1 C#6:2 G#5:1 E5:3 B5:2 A#5:1 F#5:2 D#5:1 E5:2 C#5:1 F#5:3";
    const char* curtain = "G#5:2 B5:1 D#6:2 B5:1 C#6:2 A5:1 B5:3 A5:1 F#5:1 C#6:1 B5:2 G#5:1 A5:2 C#6:1 B5:3";
    song.Tune(song.Start(1), dawn, ring);
    song.Tune(song.Start(2), light, ring);
    song.Tune(song.Start(3), curtain, ring);
    song.Tune(song.Start(4), "B4:3 C#5:3 E5:3 C#5:3 B4:3 G#4:3 A4:3 F#4:3", ring);
    song.Tune(song.Start(6), dawn, choir);
    song.Tune(song.Start(7), curtain, choir);
    song.Tune(song.Start(8), light, ring);
    song.Finish("Aurora", -18);
}

/// Relaxed, with a little swing. It is the first piece that a new player hears.
void Drift() {
    const Chords home = {{41, {56, 60, 63, 67}}, {34, {56, 60, 62, 65}}, {39, {55, 58, 62, 65}},
                         {44, {55, 60, 63, 67}}, {37, {56, 60, 63, 65}}, {39, {55, 58, 63, 65}},
                         {41, {56, 60, 63, 67}}, {36, {55, 58, 61, 64}}};
    const Chords away = {{37, {56, 60, 63, 65}}, {39, {55, 58, 62, 65}}, {36, {55, 58, 63, 67}},
                         {41, {56, 60, 63, 67}}, {34, {56, 61, 65, 68}}, {39, {55, 58, 61, 65}},
                         {44, {55, 60, 63, 67}}, {36, {55, 58, 61, 64}}};
    Song song(100, 6,
              {{home, Light},
               {home, Full},
               {home, Full},
               {away, Full},
               {away, Rest},
               {home, Rising},
               {home, Peak},
               {away, Peak},
               {home, Full}});
    Bus &pad = song.AddBus(0.75f, 0.4f, 0, 0.45f), &keys = song.AddBus(1.0f, 0.25f, 0.15f),
        &lead = song.AddBus(0.8f, 0.35f, 0.4f), &bass = song.AddBus(0.66f, 0, 0, 0.2f),
        &drums = song.AddBus(0.66f, 0.08f), &arp = song.AddBus(0.6f, 0.35f, 0.5f);
    // In beats: at this tempo, 0.06 is 36 ms. It is added to the eighths between the beats for all
    // instruments alike, or they would no longer be together.
    const double swing = 0.06;
    song.EachBar([&](const Bar& bar) {
        const bool thin = bar.band <= Light;
        for (int note : bar.chord.notes) {
            song.Pad(pad, bar.at, 4, note, 0.6f, 1100, 0.4f);
            song.Keys(keys, bar.at, 1.3, note, 0.42f, note % 2 ? 0.3f : -0.3f);
            // In Rest the chord is struck only once in each bar.
            if (bar.band == Rest) continue;
            song.Keys(keys, bar.at + 1.5 + swing, 0.8, note, 0.34f, note % 2 ? 0.3f : -0.3f);
            if (bar.number % 2) song.Keys(keys, bar.at + 3, 0.7, note, 0.3f, note % 2 ? 0.3f : -0.3f);
        }
        // Moves the higher bass notes down an octave, 41 to 29 and 44 to 32, while 39 and lower
        // stay.
        const int root = bar.chord.bass - (bar.chord.bass > 40 ? 12 : 0);
        // Pairs of a beat and the semitones above the root. Those at 1.5, 2.5 and 3.5 are delayed
        // by the swing; a changed time has to be changed in that comparison too.
        const std::pair<double, int> line[] = {{0, 0}, {0.75, 0}, {1.5, 12}, {2.5, 7}, {3.25, 7}, {3.5, 12}};
        if (bar.band == Rest)
            song.Bass(bass, bar.at, 3.6, root, 0.7f, 200);
        else
            for (auto [when, up] : line)
                song.Bass(bass, bar.at + when + (when == 1.5 || when == 2.5 || when == 3.5 ? swing : 0), 0.45,
                          root + up, up ? 0.65f : 0.9f, 700);
        if (bar.band >= Full) {
            song.Kick(drums, bar.at, 0.95f, 1.1f);
            song.Kick(drums, bar.at + 1.5 + swing, 0.6f);
            song.Kick(drums, bar.at + 2.5 + swing, 0.8f, 1.1f);
            for (int i : {1, 3}) song.Snare(drums, bar.at + i, 0.5f), song.Clap(drums, bar.at + i, 0.25f);
            if (bar.inSection % 4 == 3) song.Snare(drums, bar.at + 3.75, 0.3f, 0.04f);
        } else if (bar.band == Rising)
            for (int i = 0; i < 4; i++) song.Clap(drums, bar.at + i, 0.1f + 0.3f * bar.growth);
        for (int i = 0; i < 8; i++)
            song.Hat(drums, bar.at + i * 0.5 + (i % 2 ? swing : 0),
                     (i % 2 ? 0.65f : 0.4f) * (bar.band == Rest ? 0.3f
                                               : thin           ? 0.6f
                                                                : 1),
                     i == 7 ? 0.04f : 0.016f);
        if (bar.band >= Rising || bar.section == 3)
            for (int i = 0; i < 8; i++)
                song.Pluck(arp, bar.at + i * 0.5 + (i % 2 ? swing : 0), 0.3,
                           bar.chord.notes[(i * 3) % 4] + 12, 0.4f, i % 2 ? 0.6f : -0.6f, 1800);
    });
    song.Rise(drums, song.Start(6) - 16, 16, 0.8f);
    for (int section : {3, 6}) song.Crash(drums, song.Start(section), 0.5f);
    auto sing = [&](double at, double length, int note) {
        song.Lead(lead, at, length * 0.9, note, 0.7f, 1900);
    };
    // The bells play an octave above the lead on the bus of the arpeggio, and so share its longer
    // echo.
    auto duet = [&](double at, double length, int note) {
        sing(at, length, note);
        song.Bell(arp, at, note + 12, 0.5f, 0.3f, 0.5f, 2.0f);
    };
    const char* verse =
        "C5:1.5 Eb5:.5 F5:1 G5:1 F5:1.5 D5:.5 Bb4:2 Bb4:1 D5:1 F5:1.5 Eb5:.5 C5:3 -:1 Ab5:1.5 G5:.5 F5:1 "
        "Eb5:1 G5:1 F5:1 Eb5:1 Bb4:1 C5:2.5 Eb5:.5 F5:1 E5:2 G5:2";
    const char* bridge =
        "-:1 C6:1 Bb5:1 Ab5:1 F5:3 -:1 -:1 Bb5:1 G5:1 F5:1 G5:3 -:1 Ab5:1 C6:2 Ab5:1 Bb5:1.5 G5:.5 Eb5:2 "
        "F5:1 G5:1 Ab5:1 C6:1 Bb5:2 G5:1 E5:1";
    const char* horizon =
        "F5:1 Ab5:1 C6:2 Bb5:1.5 Ab5:.5 G5:2 Eb5:1 G5:1 Bb5:1 C6:1 Ab5:3 -:1 Db6:1.5 C6:.5 Bb5:1 Ab5:1 G5:1 "
        "Bb5:1 Db6:2 C6:1.5 Bb5:.5 Ab5:1 Eb5:1 E5:2 G5:1 Bb5:1";
    song.Tune(song.Start(1), verse, sing);
    song.Tune(song.Start(2), bridge, sing);
    song.Tune(song.Start(3), horizon, sing);
    // The slow melody of the quiet section has one note for each bar, written an octave lower than
    // it sounds.
    song.Tune(song.Start(4), "Ab4:4 G4:4 Eb5:4 C5:4 Db5:4 Bb4:4 C5:4 E5:4",
              [&](double at, double length, int note) { song.Keys(keys, at, length, note + 12, 0.7f); });
    song.Tune(song.Start(6), verse, duet);
    song.Tune(song.Start(7), horizon, duet);
    song.Tune(song.Start(8), bridge, sing);
    song.Finish("Drift", -16.5);
}

}  // namespace

// Without arguments it makes all the pieces, otherwise only those named, for example "Aurora
// Drift".
int main(int count, char** names) {
    // The text is what an argument is compared with. A new piece needs an entry here besides its
    // function.
    const std::pair<const char*, void (*)()> pieces[] = {{"Harbour", Harbour},   {"Starward", Starward},
                                                         {"Undertow", Undertow}, {"Overlord", Overlord},
                                                         {"Aurora", Aurora},     {"Drift", Drift}};
    for (const auto& [name, play] : pieces) {
        bool wanted = count < 2;
        // Starts at 1 because the first argument is the program itself. Upper and lower case must
        // match, and a name that isn't in the table is ignored without a message.
        for (int i = 1; i < count; i++) wanted |= !std::strcmp(names[i], name);
        if (wanted) play();
    }
}
