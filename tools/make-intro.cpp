// Generates the video that plays while the game starts, assets/videos/Intro.mp4, from the game's pictures and
// sounds: the ship takes off, and the game's name appears. Run it from the repository's folder.

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <glm/glm.hpp>

#include "engine/Random.h"
#include "engine/audio/AudioClip.h"
#include "engine/graphics/Pixels.h"
#include "engine/video/VideoWriter.h"

using engine::Pixels;
using glm::vec2;
using glm::vec3;

namespace {

// The aspect ratio of the game's window; other screens show black bars.
constexpr int Width = 720, Height = 1280, Rate = 30;
// Jump is the cut from the take-off to the name. 3.8 s at 30 pictures per second make 114 frames,
// and the cut falls on frame 57.
constexpr float Jump = 1.9f, End = 3.8f;  // seconds

float Smooth(float from, float to, float t) { return glm::smoothstep(from, to, t); }

// Collects one frame as floating-point light, row by row. Values may pass 1 while glows and
// streaks pile up; only Develop() clips them to bytes.
class Film {
public:
    Film() : light(Width * Height) {}

    void Clear() { std::fill(light.begin(), light.end(), vec3(0)); }

    struct Look {
        vec2 place;  // of the sprite's middle
        float size = 1, turn = 0, opacity = 1;
        vec3 tint = vec3(1);
        bool adds = false;
        vec2 stretch = vec2(1);
    };
    void Draw(const Pixels& sprite, const Look& look) {
        // This also skips the name's first frames, where its size is 0 together with its opacity
        // and the division by scale would be by zero.
        if (look.opacity <= 0) return;
        float c = std::cos(look.turn), s = std::sin(look.turn);
        vec2 half = vec2(sprite.width, sprite.height) * 0.5f, scale = look.size * look.stretch;
        float reachX = std::abs(c * half.x * scale.x) + std::abs(s * half.y * scale.y),
              reachY = std::abs(s * half.x * scale.x) + std::abs(c * half.y * scale.y);
        // Clipping to the frame leaves an empty range, and so no work, when the sprite lies wholly
        // outside.
        int left = std::max(0, static_cast<int>(look.place.x - reachX)),
            right = std::min(Width - 1, static_cast<int>(look.place.x + reachX));
        int top = std::max(0, static_cast<int>(look.place.y - reachY)),
            bottom = std::min(Height - 1, static_cast<int>(look.place.y + reachY));
        for (int y = top; y <= bottom; y++)
            for (int x = left; x <= right; x++) {
                vec2 d = vec2(x, y) - look.place;
                // Goes backwards from a screen pixel to the sprite, undoing the turn and then the
                // scale, so that enlarged sprites get no holes. The 0.5 is for pixel centres: the
                // middle of a 100-pixel sprite is at 49.5, between pixels 49 and 50.
                vec2 at = vec2(c * d.x + s * d.y, c * d.y - s * d.x) / scale + half - 0.5f;
                glm::vec4 colour = Sample(sprite, at);
                float alpha = colour.a * look.opacity;
                vec3& pixel = light[y * Width + x];
                pixel = pixel * (look.adds ? 1 : 1 - alpha) + vec3(colour) * look.tint * alpha;
            }
    }
    void Streak(vec2 from, vec2 to, float strength, vec3 tint) {
        // About one step per pixel of length; the 2 keeps the divisor steps - 1 above zero for a
        // streak without length.
        int steps = 2 + static_cast<int>(glm::distance(from, to));
        for (int i = 0; i < steps; i++) {
            float t = static_cast<float>(i) / static_cast<float>(steps - 1);
            vec2 p = glm::mix(from, to, t);
            // Two neighbouring columns share the light by the fraction of x: 10.25 gives 0.75 to
            // column 10 and 0.25 to column 11. Along the streak the light grows from 0.3 at its
            // tail to 1 at its head.
            for (int dx = 0; dx < 2; dx++) {
                int x = static_cast<int>(p.x) + dx, y = static_cast<int>(p.y);
                if (x >= 0 && x < Width && y >= 0 && y < Height)
                    light[y * Width + x] += tint * strength * (0.3f + 0.7f * t) *
                                            (dx ? p.x - std::floor(p.x) : 1 - p.x + std::floor(p.x));
            }
        }
    }
    std::vector<uint8_t> Develop(float exposure, float flash) const {
        std::vector<uint8_t> rgba;
        rgba.reserve(light.size() * 4);
        for (vec3 pixel : light) {
            // The flash comes before the exposure, so the fades darken it as well, and clipping
            // comes last, so that light above 1 can still be dimmed.
            pixel = glm::min(glm::mix(pixel, vec3(1), flash) * exposure, vec3(1));
            for (int i = 0; i < 3; i++) rgba.push_back(static_cast<uint8_t>(pixel[i] * 255 + 0.5f));
            rgba.push_back(255);
        }
        return rgba;
    }

private:
    // Blends the four nearest pixels; those outside the sprite count as transparent, which softens
    // its border. Colours are weighted by alpha and divided by it at the end, so halfway between
    // opaque white and a clear pixel the result is white at alpha 0.5, without a dark fringe.
    static glm::vec4 Sample(const Pixels& sprite, vec2 at) {
        vec2 base = glm::floor(at), t = at - base;
        glm::vec4 sum(0);
        for (int j = 0; j < 2; j++)
            for (int i = 0; i < 2; i++) {
                int x = static_cast<int>(base.x) + i, y = static_cast<int>(base.y) + j;
                if (x < 0 || y < 0 || x >= sprite.width || y >= sprite.height) continue;
                const uint8_t* p = sprite.At(x, y);
                float weight = (i ? t.x : 1 - t.x) * (j ? t.y : 1 - t.y) * static_cast<float>(p[3]) / 255;
                sum += glm::vec4(p[0], p[1], p[2], 255) / 255.0f * weight;
            }
        return sum.a > 0 ? glm::vec4(vec3(sum) / sum.a, sum.a) : sum;
    }
    std::vector<vec3> light;
};

Pixels Load(const std::string& name, float scale) {
    auto pixels = Pixels::Load("assets/pictures/" + name + ".svg", scale);
    // A missing picture is reported but doesn't stop the film: a 2 by 2 picture takes its place.
    if (!pixels) std::printf("%s can't be read\n", name.c_str());
    return pixels ? *pixels : Pixels(2, 2);
}

struct Star {
    float x, y, depth;
};

// Adds up the cues as floats for the whole length of the film, then fades and limits the sum, so
// that loud moments don't overflow 16 bits.
std::vector<engine::StereoSample> MixSound() {
    struct Cue {
        const char* file;
        float at, volume;
    };
    std::vector<float> left(static_cast<size_t>(End * engine::kSampleRate)), right(left.size());
    for (const Cue& cue : {Cue{"music/Aurora", 0, 1}, Cue{"HyperJump", Jump - 1.6f, 1.3f},
                           Cue{"Achievement", Jump + 0.45f, 0.5f}}) {
        auto decoder = engine::AudioDecoder::Open(std::string("assets/sounds/") + cue.file + ".ogg");
        if (!decoder) continue;
        // Only as long as what is left of the film after the cue's start, so a longer sound is cut
        // off and the sums below stay in range.
        std::vector<engine::StereoSample> samples(left.size() -
                                                  static_cast<size_t>(cue.at * engine::kSampleRate));
        size_t count = decoder->Read(samples), start = left.size() - samples.size();
        for (size_t i = 0; i < count; i++) {
            left[start + i] += static_cast<float>(samples[i].left) * cue.volume;
            right[start + i] += static_cast<float>(samples[i].right) * cue.volume;
        }
    }
    std::vector<engine::StereoSample> result;
    for (size_t i = 0; i < left.size(); i++) {
        float t = static_cast<float>(i) / engine::kSampleRate,
              volume = Smooth(0, 0.5f, t) * (1 - Smooth(End - 1.1f, End - 0.05f, t));
        auto sample = [&](float value) {
            // tanh() leaves quiet values nearly unchanged and bends loud ones: a sum of 32767 at
            // full volume becomes about 24955, and no sum can pass 32767.
            return static_cast<int16_t>(32767 * std::tanh(value * volume / 32767));
        };
        result.push_back({sample(left[i]), sample(right[i])});
    }
    return result;
}

}  // namespace

int main() {
    // ShipAbove is a picture that make-models.cpp writes, so run that first after changing the
    // ship.
    const Pixels nearSky = Load("space/SkyViolet", 1.8f), farSky = Load("space/SkyTeal", 1.8f),
                 planet = Load("space/PlanetRinged", 1.2f), ship = Load("icons/ships/ShipAbove", 1.2f),
                 logo = Load("Logo", 1), glow = Load("effects/Glow", 2), rays = Load("effects/Rays", 2),
                 ring = Load("effects/Ring", 2), spark = Load("effects/Spark", 0.7f);
    std::filesystem::create_directories("assets/videos");
    auto writer = engine::VideoWriter::Create("assets/videos/Intro.mp4", {.width = Width,
                                                                          .height = Height,
                                                                          .frameRate = Rate,
                                                                          .hasSound = true,
                                                                          .pictureKilobits = 2600,
                                                                          .soundKilobits = 128});
    if (!writer) return 1;

    // A fixed seed, so that the stars are the same in each run.
    engine::Random random(12);
    std::vector<Star> stars;
    for (int i = 0; i < 320; i++)
        stars.push_back(
            {random.Float(0, Width), random.Float(0, Height), std::pow(random.Float(0.15f, 1), 2.0f)});
    const std::vector<engine::StereoSample> sound = MixSound();
    Film film;
    float travelled = 0;
    for (int frame = 0; frame < static_cast<int>(End * Rate); frame++) {
        const float t = static_cast<float>(frame) / Rate, after = t - Jump;
        // In pixels per second: 60 at first, rising to 3260 at the jump, then 1540 and falling
        // towards 40.
        const float speed =
            after < 0 ? 60 + 3200 * std::pow(Smooth(0.6f, Jump, t), 3.0f) : 40 + 1500 * std::exp(-after * 3);
        travelled += speed / Rate;
        film.Clear();
        const vec2 middle(Width * 0.5f, Height * 0.5f);
        if (after < 0)
            film.Draw(nearSky,
                      {.place = middle + vec2(0, -60 + travelled * 0.06f), .size = 1.08f, .opacity = 1});
        else {
            film.Draw(farSky, {.place = middle, .size = 1.02f + 0.02f * after});
            film.Draw(planet,
                      {.place = {Width * 0.8f, Height * 0.83f + after * 6}, .size = 0.9f + 0.01f * after});
        }
        for (Star& star : stars) {
            float step = speed / Rate * star.depth;
            star.y += step;
            // Goes back by more than the screen's height and keeps the overshoot: 1330 becomes
            // -30, hidden above the top edge. The new x hides the repetition.
            if (star.y > Height + 40) star.y -= Height + 80, star.x = random.Float(0, Width);
            film.Streak({star.x, star.y - std::max(2.0f, step * 1.3f)}, {star.x, star.y},
                        0.35f + 0.65f * star.depth, {0.75f, 0.9f, 1});
        }
        // The ship is still drawn for 0.12 s after the cut, over the new sky, while the flash
        // fades.
        if (after < 0.12f) {
            float leap = std::pow(Smooth(Jump - 0.42f, Jump + 0.1f, t), 2.0f);
            // As factors of the height, 1.22 is below the screen, 0.66 is where the ship arrives
            // after 1.5 s, and the leap takes it on to -0.44, above the top.
            vec2 place(Width * 0.5f + 34 * std::sin(t * 1.7f) * (1 - Smooth(1.1f, Jump, t)),
                       Height * (1.22f - 0.56f * Smooth(0, 1.5f, t) - 1.1f * leap));
            float burn = 0.7f + 0.1f * std::sin(t * 61) + 1.5f * Smooth(0.8f, Jump, t);
            // Both glows come before the ship, so that it is painted over them. A stronger burn
            // makes them longer and also moves their middles down.
            film.Draw(glow, {.place = place + vec2(0, 215 + 30 * burn),
                             .size = 0.9f,
                             .opacity = 0.8f * std::min(1.0f, burn),
                             .tint = {0.25f, 0.75f, 1},
                             .adds = true,
                             .stretch = {0.6f + 0.2f * burn, 0.7f + burn}});
            film.Draw(glow, {.place = place + vec2(0, 175 + 16 * burn),
                             .size = 0.4f,
                             .opacity = 1,
                             .tint = {0.8f, 1, 1},
                             .adds = true,
                             .stretch = {0.7f, 0.7f + burn}});
            film.Draw(ship, {.place = place,
                             .size = 0.62f,
                             .turn = 0.05f * std::sin(t * 1.7f + 1.4f),
                             .stretch = {1 - 0.35f * leap, 1 + 1.2f * leap}});
        }
        if (after > 0) {
            // The name grows slightly too large and then settles at its size.
            float in = Smooth(0.1f, 0.5f, after),
                  size = in * (0.73f + 0.16f * std::exp(-5 * std::max(0.0f, after - 0.3f)) *
                                           std::cos(11 * (after - 0.3f)));
            vec2 place(Width * 0.5f, Height * 0.42f);
            film.Draw(ring, {.place = place,
                             .size = after * 3.4f,
                             .opacity = std::max(0.0f, 1 - after * 1.5f),
                             .tint = {0.5f, 0.85f, 1},
                             .adds = true});
            film.Draw(rays, {.place = place,
                             .size = 0.95f,
                             .turn = after * 0.16f,
                             .opacity = 0.4f * in,
                             .tint = {0.55f, 0.7f, 1},
                             .adds = true});
            film.Draw(logo, {.place = place, .size = size, .opacity = in});
            // x and y are offsets from the name's middle and z is the delay in seconds. Each
            // twinkle lasts 0.7 s, so the last one ends 1.8 s after the jump, just before the film
            // does.
            const std::array<vec3, 4> twinkles = {vec3(-240, -67, 0.5f), vec3(200, -107, 0.7f),
                                                  vec3(-30, 53, 0.9f), vec3(265, 73, 1.1f)};
            for (vec3 twinkle : twinkles) {
                float x = (after - twinkle.z) / 0.7f;
                if (x > 0 && x < 1)
                    film.Draw(
                        spark,
                        {.place = place + vec2(twinkle), .size = std::sin(x * 3.14159f), .turn = x, .adds = true});
            }
        }
        // White is complete at the jump itself, which hides the change of sky.
        float flash = after < 0 ? std::pow(Smooth(Jump - 0.16f, Jump, t), 2.0f) : std::exp(-after * 5);
        writer->AddPicture(
            film.Develop(Smooth(0, 0.4f, t) * (1 - Smooth(End - 0.5f, End - 0.05f, t)), flash));
        // Counted from the frame number rather than added up, so that rounding can't pull sound
        // and picture apart.
        size_t from = static_cast<size_t>(frame) * engine::kSampleRate / Rate,
               to = std::min(sound.size(), from + engine::kSampleRate / Rate);
        writer->AddSound({sound.data() + from, to - from});
    }
    return writer->Finish() ? 0 : 1;
}
