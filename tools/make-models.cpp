// Generates the game's 3D models in assets/models, and icons of them in assets/pictures/icons. Run it from
// the repository's folder.

#include "art/Mesh.h"
#include "engine/Random.h"

using namespace art;

namespace {

// ---- The player's ship ----
// Parts are modelled in the ship's coordinates, so that any cockpit fits any wings: each cockpit covers 0.7
// to each side from z = -1.9 to 0.6, wings start inside it, and jets are at its back.

const Skin Body("main", "accent", "accent", "dark");
// Skins hold only the names of materials. ShipPalette() gives these names their colours, so a new
// name here needs an entry there too.
const PlateSkin Plating{"main", "accent", "dark"};

/// The window over the pilot's seat.
Mesh Canopy(float z, float length, float width, float height, float y) {
    float h = height;
    // Four cross-sections from back to front, each with its z, half its width, its top and its
    // bottom. The highest lies behind the middle, and the bottom is 0.1 below y, so that the glass
    // is sunk into the hull and leaves no gap on a curved surface. For the Falcon, y = 0.3 puts it
    // at 0.2, under a hull that is 0.36 high there.
    return Hull({{z - length * 0.5f, width * 0.35f, y + h * 0.35f, y - 0.1f, 0.1f},
                 {z - length * 0.2f, width, y + h, y - 0.1f, width * 0.55f},
                 {z + length * 0.15f, width * 0.9f, y + h * 0.82f, y - 0.1f, width * 0.5f},
                 {z + length * 0.5f, width * 0.25f, y + 0.02f, y - 0.1f, 0.05f}},
                {"glass", "glass", "glass", "glass"});
}

/// A glowing line or a coloured area, slightly above the hull's surface.
Mesh Strip(float x, float y, float z, float width, float length, const std::string& material = "glow") {
    // Width and length are full sizes here, unlike the half widths in Hull(). The box is 0.06
    // thick around y, so a y at the height of the surface leaves 0.03 of it showing.
    return Box({width, 0.06f, length}, 0.02f, Skin(material)).At(x, y, z);
}

/// The slim all-rounder every pilot starts with.
Mesh CockpitFalcon() {
    // The nose points towards +z. The sections near z = -1.2 and 0.3, about 0.7 wide to each side,
    // are the ones that hide the roots of the wings, so keep them wide when changing the shape.
    // The added parts simply overlap the hull; their edges needn't meet.
    return Hull({{-2.0f, 0.5f, 0.3f, -0.28f, 0.16f},
                 {-1.2f, 0.74f, 0.42f, -0.34f, 0.2f},
                 {0.3f, 0.66f, 0.36f, -0.32f, 0.2f},
                 {1.7f, 0.36f, 0.16f, -0.22f, 0.13f},
                 {3.1f, 0.06f, -0.02f, -0.1f, 0.03f}},
                Body) +
           Canopy(0.5f, 1.9f, 0.34f, 0.36f, 0.3f) +
           Hull({{-1.9f, 0.12f, 0.56f, 0.2f, 0.05f},
                 {-0.6f, 0.16f, 0.52f, 0.2f, 0.06f},
                 {-0.3f, 0.08f, 0.36f, 0.2f, 0.03f}},
                "accent") +
           Strip(0.44f, 0.37f, -0.9f, 0.07f, 0.9f).Both();
}

/// Wide and flat, with the nose between two lobes.
Mesh CockpitManta() {
    // The outline starts and ends at x = 0, so that the mirrored half joins it without a gap. The
    // middle reaches only z = 1.5 and the lobe at x = 0.42 goes on to 2.5, which makes the notch
    // that the nose lies in.
    Mesh half =
        Plate({{0.0f, 1.5f}, {0.42f, 2.5f}, {0.86f, 1.9f}, {1.12f, 0.2f}, {0.84f, -1.9f}, {0.0f, -2.0f}},
              0.56f, 0.2f, Plating);
    return half.Both() +
           Hull({{-1.9f, 0.3f, 0.44f, -0.2f, 0.12f},
                 {-0.2f, 0.46f, 0.5f, -0.3f, 0.16f},
                 {1.7f, 0.2f, 0.18f, -0.2f, 0.1f}},
                Body) +
           Canopy(0.3f, 1.5f, 0.4f, 0.34f, 0.38f) + Strip(0.66f, 0.28f, 0.2f, 0.08f, 1.5f).Both();
}

/// A heavy block with a broad armoured brow.
Mesh CockpitHammer() {
    // The brow is a second hull across the front of the first: it starts at z = 1.3, inside the
    // body that ends at 1.5, and is up to 1.16 wide to each side where the body has narrowed to
    // about 0.5.
    return Hull({{-2.0f, 0.62f, 0.4f, -0.4f, 0.12f},
                 {-1.0f, 0.86f, 0.52f, -0.46f, 0.16f},
                 {0.8f, 0.78f, 0.44f, -0.42f, 0.16f},
                 {1.5f, 0.5f, 0.2f, -0.34f, 0.12f}},
                Body) +
           Hull({{1.3f, 1.1f, 0.2f, -0.36f, 0.12f},
                 {1.9f, 1.16f, 0.16f, -0.34f, 0.12f},
                 {2.4f, 0.7f, 0.0f, -0.26f, 0.08f}},
                {"accent", "accent", "main", "dark"}) +
           Canopy(0.3f, 1.5f, 0.46f, 0.34f, 0.42f) + Strip(0.8f, 0.2f, 1.75f, 0.34f, 0.1f).Both() +
           Strip(0.6f, 0.53f, -1.1f, 0.12f, 0.8f, "accent").Both();
}

/// Two long fangs.
Mesh CockpitViper() {
    // Hull() takes one width for both sides, so the fang is built around x = 0 and moved out
    // before it is mirrored. At 0.52, with a half width of 0.3, it covers 0.22 to 0.82, which
    // keeps the roots of the wings hidden although the body between the fangs is narrower.
    Mesh fang = Hull({{-1.5f, 0.3f, 0.3f, -0.28f, 0.1f},
                      {0.6f, 0.26f, 0.26f, -0.26f, 0.1f},
                      {2.2f, 0.15f, 0.08f, -0.2f, 0.06f},
                      {3.2f, 0.03f, -0.08f, -0.12f, 0.01f}},
                     Body);
    return fang.At(0.52f, 0, 0).Both() +
           Hull({{-2.0f, 0.5f, 0.36f, -0.3f, 0.16f},
                 {-0.9f, 0.6f, 0.46f, -0.32f, 0.2f},
                 {0.9f, 0.4f, 0.3f, -0.22f, 0.16f},
                 {1.5f, 0.16f, 0.06f, -0.1f, 0.06f}},
                {"accent", "accent", "accent", "dark"}) +
           Canopy(0.15f, 1.7f, 0.34f, 0.36f, 0.34f) + Strip(0.52f, 0.28f, 0.5f, 0.07f, 1.2f).Both();
}

/// A glass bubble in a ring.
Mesh CockpitOrb() {
    // Lathe() turns a profile of z and radius around the z axis, and a material colours the band
    // from its own ring to the next, which is why the last ring has none. The ring is squashed and
    // tilted around the origin first and moved afterwards; the other way round, the tilt would
    // also shift it.
    return Hull({{-2.0f, 0.44f, 0.3f, -0.3f, 0.16f},
                 {-1.1f, 0.74f, 0.4f, -0.4f, 0.24f},
                 {0.2f, 0.72f, 0.4f, -0.4f, 0.26f},
                 {0.8f, 0.5f, 0.24f, -0.3f, 0.2f}},
                Body) +
           Ball(2, "glass").Scaled(0.62f, 0.52f, 0.72f).At(0, 0.08f, 0.95f) +
           Lathe({{-0.16f, 0.6f, "accent"},
                  {-0.16f, 0.78f, "main"},
                  {0.1f, 0.78f, "accent"},
                  {0.2f, 0.64f, "dark"},
                  {0.2f, 0.5f}},
                 16)
               .Scaled(1, 0.85f, 1)
               .Turned(0, -8)
               .At(0, 0.06f, 0.7f) +
           Plate({{0.5f, 1.7f}, {0.74f, 0.9f}, {0.6f, 0.2f}, {0.36f, 0.6f}, {0.3f, 2.5f}}, 0.2f, 0.05f,
                 Plating)
               .At(0, -0.2f, 0)
               .Both() +
           Strip(0.4f, 0.4f, -0.9f, 0.08f, 0.8f).Both();
}

/// All spear.
Mesh CockpitLance() {
    // The width grows again from 0.34 to 0.42 between z = 1.2 and 1.4, which makes a collar in
    // front of the seat. From there the hull narrows in one long line to the tip at 3.9.
    return Hull({{-2.0f, 0.54f, 0.3f, -0.3f, 0.14f},
                 {-1.3f, 0.7f, 0.4f, -0.34f, 0.18f},
                 {-0.2f, 0.5f, 0.4f, -0.3f, 0.16f},
                 {1.2f, 0.34f, 0.24f, -0.24f, 0.12f},
                 {1.4f, 0.42f, 0.2f, -0.26f, 0.12f},
                 {2.0f, 0.3f, 0.12f, -0.2f, 0.1f},
                 {3.9f, 0.02f, -0.03f, -0.06f, 0.01f}},
                Body) +
           Canopy(-0.1f, 1.7f, 0.3f, 0.34f, 0.34f) +
           Plate({{0.3f, 1.8f}, {0.72f, 1.0f}, {0.6f, 0.7f}, {0.2f, 1.1f}}, 0.12f, 0.03f,
                 {"accent", "accent", "dark"})
               .Both() +
           Strip(0, 0.22f, 1.7f, 0.09f, 0.7f);
}

/// A crown of blades around a long pearl.
Mesh CockpitAurora() {
    Mesh crown;
    // The blade's position also sets its shape: the inner one, at 0.5, reaches z = 2.4 and the
    // outer one, at 0.95, only 1.95. The outer one also sits a little lower, at -0.09 instead of
    // -0.02, so the crown falls off to the sides.
    for (float side : {0.5f, 0.95f})
        crown += Plate({{side - 0.16f, 0.9f},
                        {side + 0.05f, 2.9f - side},
                        {side + 0.16f, 0.4f},
                        {side, -1.7f},
                        {side - 0.3f, -1.7f}},
                       0.3f, 0.09f, Plating)
                     .At(0, 0.06f - side * 0.16f, 0);
    return crown.Both() +
           Hull({{-2.0f, 0.5f, 0.34f, -0.32f, 0.18f},
                 {-0.8f, 0.66f, 0.48f, -0.38f, 0.26f},
                 {0.9f, 0.42f, 0.32f, -0.3f, 0.2f},
                 {2.5f, 0.06f, 0.0f, -0.08f, 0.03f}},
                Body) +
           Canopy(0.35f, 2.1f, 0.32f, 0.4f, 0.34f) + Strip(0, 0.5f, -1.15f, 0.16f, 0.9f) +
           Strip(0.56f, 0.2f, 0.3f, 0.06f, 1.3f).Both();
}

/// Bends a flat wing up or down towards its tip, and makes it thinner there.
Mesh Bent(const Mesh& flat, float rise, float root, float reach) {
    // Bend before Both() or any turn: the distance is measured along +x, and corners left of the
    // root are clamped to 0 and stay flat.
    return flat.Mapped([=](vec3 p) {
        // 0 at the root, 1 at the reach and beyond. With root 0.4, reach 2.9 and rise 0.16, a
        // corner at x = 1.65 is halfway: it goes up by 0.08 and keeps 72.5% of its thickness. At
        // the tip 45% is left. Root and reach must differ.
        float out = glm::clamp((p.x - root) / (reach - root), 0.0f, 1.0f);
        return vec3(p.x, p.y * (1 - out * 0.55f) + rise * out, p.z);
    });
}

// A slim body from z - length to z + length, so twice as long as its parameter says: the
// Swallow's, at z = -1.1 with 0.85, goes from -1.95 to -0.25. It is moved to x at the end because
// Hull() builds around x = 0.
Mesh Pod(float x, float y, float z, float length) {
    return Hull({{z - length, 0.08f, y + 0.08f, y - 0.08f, 0.04f},
                 {z - length * 0.6f, 0.14f, y + 0.14f, y - 0.14f, 0.06f},
                 {z + length * 0.4f, 0.12f, y + 0.12f, y - 0.12f, 0.05f},
                 {z + length, 0.02f, y + 0.01f, y - 0.02f, 0.01f}},
                {"accent", "accent", "accent", "dark"})
        .At(x, 0, 0);
}

/// Swept back, with small uprights.
Mesh WingSwallow() {
    // A coloured band goes across the wing, up to just behind its front edge.
    auto front = [](float x) { return 0.7f - (x - 0.4f) * 0.72f - 0.06f; };
    // The coloured band is bent with the same rise, root and reach as the wing under it; with
    // other numbers it would sink in or float towards the tip. It is 0.3 thick against the wing's
    // 0.24, so it shows above and below. The upright is modelled flat, turned up by 70 degrees
    // around the z axis and only then put in its place.
    return (Bent(Plate({{0.4f, 0.7f}, {2.75f, -1.0f}, {2.9f, -1.75f}, {2.2f, -1.6f}, {0.4f, -1.5f}}, 0.24f,
                       0.08f, Plating),
                 0.16f, 0.4f, 2.9f) +
            Pod(2.75f, 0.16f, -1.1f, 0.85f) + Strip(1.15f, 0.18f, -0.8f, 0.7f, 0.1f) +
            Bent(Plate({{1.75f, front(1.75f)}, {2.25f, front(2.25f)}, {2.25f, -1.55f}, {1.75f, -1.5f}}, 0.3f,
                       0.05f, {"accent", "accent", "accent"}),
                 0.16f, 0.4f, 2.9f) +
            Plate({{0.0f, -0.4f}, {0.5f, -1.0f}, {0.5f, -1.4f}, {0.0f, -1.3f}}, 0.1f, 0.03f,
                  {"accent", "accent", "accent"})
                .Turned(2, 70)
                .At(1.0f, 0.08f, -0.3f))
        .Both();
}

/// One broad arrowhead.
Mesh WingDelta() {
    // The negative rise lets the tips hang down. The accent panel is raised by 0.16 after bending:
    // at the root it covers heights 0.1 to 0.22 while the wing ends at 0.15, so it shows only on
    // the upper side.
    return (Bent(Plate({{0.3f, 1.3f}, {2.5f, -1.5f}, {2.35f, -1.95f}, {1.5f, -1.6f}, {0.3f, -1.7f}}, 0.3f,
                       0.09f, Plating),
                 -0.1f, 0.4f, 2.6f) +
            Bent(Plate({{0.7f, 0.2f}, {1.7f, -1.05f}, {0.7f, -1.2f}}, 0.12f, 0.05f,
                       {"accent", "accent", "accent"}),
                 -0.05f, 0.4f, 2.6f)
                .At(0, 0.16f, 0) +
            Strip(1.2f, 0.17f, -1.42f, 0.9f, 0.08f))
        .Both();
}

/// Swept forward.
Mesh WingFork() {
    // The strip's height follows from the bend: at x = 2.12 the wing has risen by about 0.16 and
    // its upper half is still about 0.07 thick, so its surface is at 0.23 and a strip at 0.25 lies
    // on it. Change both together.
    return (Bent(Plate({{0.4f, -0.2f},
                        {1.5f, 0.1f},
                        {2.5f, 1.6f},
                        {2.62f, 1.3f},
                        {2.3f, -0.6f},
                        {1.5f, -1.4f},
                        {0.4f, -1.6f}},
                       0.26f, 0.08f, Plating),
                 0.2f, 0.4f, 2.6f) +
            Pod(1.5f, 0.06f, -0.4f, 0.9f) + Strip(2.12f, 0.25f, 0.0f, 0.09f, 1.0f))
        .Both();
}

/// Two scythes.
Mesh WingCrescent() {
    // The outline is one closed loop: the outer arc from the root to the tip in steps of 22
    // degrees, then the inner arc back.
    std::vector<vec2> sickle;
    for (int i = 0; i <= 7; i++)
        sickle.push_back(vec2(0.55f + 2.35f * std::sin(glm::radians(i * 22.0f)),
                              -1.3f + 2.7f * (1 - std::cos(glm::radians(i * 22.0f))) * 0.62f));
    // Starts at 6, not 7, so that the outer arc's last point remains the only one at the tip and
    // the blade ends in a point.
    for (int i = 6; i >= 0; i--)
        sickle.push_back(vec2(0.55f + 1.75f * std::sin(glm::radians(i * 22.0f)),
                              -0.55f + 2.2f * (1 - std::cos(glm::radians(i * 22.0f))) * 0.62f));
    // The reach of 2.9 is the widest place of the outer arc, 0.55 + 2.35 near 90 degrees. The tip
    // itself curves back to about x = 1.6, so the highest part is the bow and not the tip.
    return (Bent(Plate(sickle, 0.26f, 0.08f, Plating), 0.14f, 0.5f, 2.9f) + Pod(2.7f, 0.14f, 0.1f, 0.7f) +
            Strip(0.95f, 0.14f, -0.88f, 0.5f, 0.1f))
        .Both();
}

/// Four blades in a cross.
Mesh WingQuad() {
    // A rise of 0 only makes the blade thinner towards its end. The slant comes from the turns
    // below, which have to follow the bending because Bent() measures along x.
    Mesh blade =
        Bent(Plate({{0.3f, 0.3f}, {2.5f, -0.5f}, {2.6f, -1.3f}, {0.3f, -1.4f}}, 0.18f, 0.06f, Plating), 0,
             0.4f, 2.6f) +
        Pod(2.55f, 0, -0.7f, 1.1f) + Strip(1.5f, 0.08f, -0.75f, 1.0f, 0.09f);
    // Turning the finished blade by 20 degrees both ways takes its pod and strip along; mirroring
    // the two then gives the four arms of the cross.
    return (blade.Turned(2, 20) + blade.Turned(2, -20)).Both();
}

/// Long, thin and straight, in two steps.
Mesh WingRazor() {
    // The long front step hangs down by 0.24 while the short rear one rises to 0.3, each with a
    // reach that fits its own length. The front step's last corner, at x = 3.45, is beyond its
    // reach of 3.4 and simply gets the full drop.
    return (Bent(
                Plate(
                    {{0.4f, 0.4f}, {1.3f, 0.1f}, {3.3f, -0.9f}, {3.45f, -1.3f}, {1.5f, -1.0f}, {0.4f, -1.4f}},
                    0.22f, 0.07f, Plating),
                -0.24f, 0.4f, 3.4f) +
            Bent(Plate({{0.4f, -1.2f}, {1.8f, -1.7f}, {1.9f, -2.1f}, {0.4f, -1.8f}}, 0.16f, 0.05f,
                       {"accent", "accent", "dark"}),
                 0.3f, 0.4f, 1.9f) +
            Strip(1.9f, 0.02f, -0.62f, 1.3f, 0.07f).Turned(2, -4))
        .Both();
}

/// Three feathers to a side.
Mesh WingSeraph() {
    Mesh feathers;
    // Each feather is shorter, further back and lower than the one before: the tips are at x =
    // 3.0, 2.5 and 2.0 and rise by 0.5, 0.2 and -0.1. The reach shrinks with the tip, so that
    // every feather gets its full bend. The middle one swaps main and accent, so that the three
    // can be told apart.
    for (int i = 0; i < 3; i++) {
        float f = static_cast<float>(i);
        feathers += Bent(Plate({{0.35f, 0.8f - f * 0.7f},
                                {1.6f - f * 0.1f, 0.55f - f * 0.75f},
                                {3.0f - f * 0.5f, -0.9f - f * 0.62f},
                                {1.5f - f * 0.1f, 0.05f - f * 0.75f},
                                {0.35f, 0.1f - f * 0.7f}},
                               0.2f, 0.06f, i == 1 ? PlateSkin{"accent", "main", "dark"} : Plating),
                         0.5f - f * 0.3f, 0.4f, 3.0f - f * 0.5f)
                        .At(0, 0.08f - f * 0.08f, 0);
    }
    return (feathers + Pod(0.95f, 0.05f, -0.4f, 1.1f) + Strip(0.95f, 0.2f, -0.5f, 0.1f, 0.9f)).Both();
}

// x, y and z place the back end of the engine, where the nozzle is; the body extends from there by
// length towards the nose. With the default z and a length of 1 it ends at -0.7, well inside the
// cockpit.
Mesh Engine(float x, float y, float radius, float length, float z = -1.7f) {
    // The rings with radius 0 close the body at both ends. 15 degrees is half of one of its 12
    // sides.
    return (Nozzle(radius, 0.55f) + Lathe({{0, 0, "main"},
                                           {0, radius * 0.96f, "main"},
                                           {length * 0.55f, radius, "accent"},
                                           {length * 0.7f, radius * 0.92f, "dark"},
                                           {length, radius * 0.5f, "dark"},
                                           {length, 0}},
                                          12, 15))
        .At(x, y, z);
}

Mesh JetTwin() { return Engine(0.42f, 0, 0.36f, 1.0f).Both(); }

// Both() belongs to the second engine only. The one in the middle lies on the mirror plane, so
// mirroring it too would put two copies in the same place.
Mesh JetTrident() { return Engine(0, 0.14f, 0.42f, 1.2f) + Engine(0.7f, -0.08f, 0.28f, 1.0f, -1.5f).Both(); }

/// One great ring around a small heart.
Mesh JetHalo() {
    // The profile's last ring is the same as its first, so the halo is a closed tube around an
    // empty middle. The dark boxes carry it: they go from x = 0.35 to 0.85, from the surface of
    // the engine, whose radius is 0.34, into the ring that begins at about 0.75.
    return Engine(0, 0, 0.34f, 0.9f) +
           Lathe({{-0.5f, 0.76f, "glow"},
                  {-0.5f, 0.86f, "main"},
                  {-0.42f, 0.98f, "main"},
                  {0.0f, 1.0f, "accent"},
                  {0.16f, 0.88f, "dark"},
                  {0.0f, 0.74f, "dark"},
                  {-0.5f, 0.76f}},
                 18)
               .Scaled(1, 0.8f, 1)
               .At(0, 0, -1.8f) +
           Box({0.5f, 0.1f, 0.3f}, 0.03f, Skin("dark")).At(0.6f, 0, -1.95f).Both();
}

/// A drum with vanes.
Mesh JetTurbine() {
    Mesh vanes;
    // Here the move comes before the turn, so each vane is carried around the z axis to its place
    // on the drum. The other order would stack all eight at the top. They cover radii 0.56 to
    // 0.76, so their feet are sunk into the drum of 0.62.
    for (int i = 0; i < 8; i++)
        vanes += Box({0.1f, 0.2f, 0.9f}, 0.03f, Skin(i % 2 ? "accent" : "main"))
                     .At(0, 0.66f, -1.6f)
                     .Turned(2, i * 45.0f);
    return Engine(0, 0, 0.62f, 1.0f) + vanes.Scaled(1, 0.92f, 1);
}

/// Four square exhausts in armour.
Mesh JetBulwark() {
    // One side holds two exhausts above each other, and mirroring makes four. The glowing boxes
    // are centred on the hull's back face at z = -2.5, so that half of their depth sticks out of
    // it; flush with it, they would be hidden or flicker.
    return (Hull({{-2.5f, 0.3f, 0.32f, -0.32f, 0.08f},
                  {-2.2f, 0.4f, 0.42f, -0.42f, 0.1f},
                  {-1.0f, 0.36f, 0.38f, -0.38f, 0.1f}},
                 Body) +
            Box({0.48f, 0.2f, 0.1f}, 0.02f, Skin("glow")).At(0, 0.15f, -2.5f) +
            Box({0.48f, 0.2f, 0.1f}, 0.02f, Skin("glow")).At(0, -0.15f, -2.5f))
        .At(0.52f, 0, 0)
        .Both();
}

/// Long spikes that hold the fire between them.
Mesh JetComet() {
    Mesh spikes;
    // The hull of a spike is built above the axis, at heights 0.3 to 0.64, so that turning it
    // around z by 72 degrees at a time makes a crown. The spikes start at z = -1.2 beside the
    // engine and end at -3.2, behind the glowing ball that fills the space between them.
    for (int i = 0; i < 5; i++)
        spikes += Hull({{-3.2f, 0.02f, 0.5f, 0.46f, 0.01f},
                        {-2.2f, 0.1f, 0.64f, 0.42f, 0.04f},
                        {-1.2f, 0.12f, 0.56f, 0.3f, 0.04f}},
                       i % 2 ? "accent" : "main")
                      .Turned(2, i * 72.0f);
    return Engine(0, 0, 0.44f, 1.0f) + spikes + Ball(1, "glow").Scaled(0.2f, 0.2f, 0.5f).At(0, 0, -2.2f);
}

/// Two engines on outriggers, a star between them.
Mesh JetNova() {
    // The outer engines begin further back, at z = -1.9, and are longer than the middle one. Their
    // strips are at y = 0.38, just under the top of the casing at 0.05 + 0.34 = 0.39, so that a
    // thin line of light shows along it.
    return Engine(0.86f, 0.05f, 0.34f, 1.5f, -1.9f).Both() + Engine(0, 0, 0.3f, 0.8f, -1.6f) +
           Plate({{0.0f, -1.2f}, {0.9f, -1.5f}, {0.9f, -2.0f}, {0.0f, -1.7f}}, 0.16f, 0.05f,
                 {"accent", "accent", "dark"})
               .Both() +
           Strip(0.86f, 0.38f, -1.3f, 0.1f, 0.7f).Both();
}

Mesh MachineGun() {
    // The profile goes from the back to the muzzle; the last two rings share one z, so the band
    // between them is a flat glowing disc at the front. 22.5 degrees is half of one of the eight
    // sides, which puts a flat side on top.
    auto barrel = [](float x, float y, float length, float radius) {
        return Lathe({{0, 0, "metal"},
                      {0, radius * 1.6f, "accent"},
                      {length * 0.4f, radius * 1.6f, "dark"},
                      {length * 0.45f, radius, "metal"},
                      {length * 0.9f, radius, "dark"},
                      {length * 0.9f, radius * 1.35f, "dark"},
                      {length, radius * 1.35f, "glow"},
                      {length, 0}},
                     8, 22.5f)
            .At(x, y, 0.1f);
    };
    // The box covers x = 0.82 to 1.32 and so holds both barrels, at 0.95 and 1.2. The guns sit
    // outside the 0.7 that a cockpit covers. The outer barrel is shorter, so the muzzles are at z
    // = 1.5 and 1.3.
    return (barrel(0.95f, -0.18f, 1.4f, 0.055f) + barrel(1.2f, -0.18f, 1.2f, 0.055f) +
            Box({0.5f, 0.2f, 0.7f}, 0.06f, Body).At(1.07f, -0.16f, 0.1f))
        .Both();
}

Mesh MissileLauncher() {
    // The missile lies in its rack: it reaches down to 0.22 and the dark box up to 0.28, so the
    // two overlap and no gap shows between them.
    Mesh missile =
        Lathe({{-0.4f, 0, "dark"}, {-0.4f, 0.08f, "metal"}, {0.16f, 0.08f, "accent"}, {0.42f, 0.0f}}, 8);
    return (missile.At(0.86f, 0.3f, -0.3f) +
            Box({0.14f, 0.16f, 0.5f}, 0.04f, Skin("dark")).At(0.86f, 0.2f, -0.4f))
        .Both();
}

/// The flame behind a jet. Its UVs run from the nozzle (0) to the tip (1), as the flame shader needs them.
Mesh Flame(float radius, float length, int sides = 10) {
    Mesh flame = Lathe({{-length, 0, "glow"},
                        {-length * 0.6f, radius * 0.42f, "glow"},
                        {-length * 0.25f, radius * 0.9f, "glow"},
                        {-length * 0.1f, radius, "glow"},
                        {0, radius * 0.7f, "glow"}},
                       sides);
    // The UVs are taken from the corners while the nozzle is still at z = 0, so this has to happen
    // before the flame is moved. For a length of 3.8, the ring at -0.6 * length gets 0.6 along the
    // flame. The first coordinate is the angle around the axis, moved from -0.5..0.5 to 0..1. One
    // UV is added per corner, in the same order.
    for (Mesh::Face& face : flame.faces)
        for (vec3 corner : face.corners)
            face.uvs.push_back({std::atan2(corner.y, corner.x) / 6.2831853f + 0.5f, -corner.z / length});
    return flame;
}

// Two long flames at the sides and a shorter, thinner one in the middle, which isn't mirrored
// because it is on the mirror plane already.
Mesh Trail() { return Flame(0.42f, 3.8f).At(0.34f, 0, -2.1f).Both() + Flame(0.3f, 2.2f).At(0, 0, -2.1f); }

// ---- Enemies ----

const Skin Shell("plate", "plate", "hull", "dark");
// Enemies use their own set of names, plate, edge and hull. Both the enemy and the elite palette
// in main() define them, so one model can be shown in either colours.
const PlateSkin Armour{"plate", "edge", "dark"};

Mesh Eye(float x, float y, float z, float radius) {
    // The ring around the eye is turned by -90 degrees around x, which makes the profile's z point
    // up: the eye looks upwards. Every number is a multiple of the radius, so the socket keeps its
    // proportions, from 0.9 to 1.35 times the eye.
    return Ball(1, "glow").Scaled(radius).At(x, y, z) + Lathe({{-0.6f * radius, 1.0f * radius, "dark"},
                                                               {-0.3f * radius, 1.35f * radius, "edge"},
                                                               {0.2f * radius, 1.25f * radius, "dark"},
                                                               {0.1f * radius, 0.9f * radius}},
                                                              12)
                                                            .Turned(0, -90)
                                                            .At(x, y, z);
}

/// A splinter with swept fins.
Mesh EnemyDart() {
    // The fins are bent first and mirrored afterwards, while the hull, the eye and the nozzle lie
    // on the middle line and are added once. The nozzle is at -1.45, just inside the hull's end at
    // -1.5, so that it looks fixed to it.
    return Hull({{-1.5f, 0.2f, 0.2f, -0.2f, 0.08f},
                 {-0.6f, 0.46f, 0.34f, -0.3f, 0.14f},
                 {0.8f, 0.26f, 0.16f, -0.2f, 0.1f},
                 {2.0f, 0.02f, -0.02f, -0.06f, 0.01f}},
                Shell) +
           Bent(Plate({{0.2f, 0.5f}, {1.5f, -1.3f}, {1.3f, -1.7f}, {0.2f, -0.7f}}, 0.2f, 0.06f, Armour),
                0.25f, 0.2f, 1.5f)
               .Both() +
           Eye(0, 0.28f, 0.1f, 0.17f) + Nozzle(0.2f, 0.3f, 8).At(0, 0, -1.45f);
}

/// A wasp with a hooked tail.
Mesh EnemyStinger() {
    Mesh tail;
    // The height grows with the square of the number, 0, 0.05, 0.2 and 0.45, which curls the tail
    // upwards. The boxes are 0.5 long but only 0.44 apart, so neighbours overlap and the tail has
    // no gaps.
    for (int i = 0; i < 4; i++) {
        float f = static_cast<float>(i);
        tail += Box({0.56f - f * 0.11f, 0.46f - f * 0.08f, 0.5f}, 0.12f, i % 2 ? Skin("hull") : Shell)
                    .At(0, f * f * 0.05f, -0.8f - f * 0.44f);
    }
    // The sting is built along +z, turned by -60 degrees around x and then moved onto the last box
    // of the tail, so it points steeply up and forward, over the wasp's back.
    return tail +
           Hull({{-0.7f, 0.3f, 0.3f, -0.3f, 0.12f},
                 {0.2f, 0.6f, 0.42f, -0.34f, 0.18f},
                 {1.1f, 0.36f, 0.2f, -0.28f, 0.14f}},
                Shell) +
           Bent(Plate({{0.4f, 0.5f}, {2.0f, 0.9f}, {1.8f, 0.2f}, {0.4f, -0.2f}}, 0.14f, 0.05f, Armour), 0.5f,
                0.4f, 2.0f)
               .Both() +
           Bent(Plate({{0.4f, 0.0f}, {1.6f, -0.7f}, {1.2f, -0.9f}, {0.4f, -0.5f}}, 0.12f, 0.04f,
                      {"edge", "edge", "dark"}),
                0.4f, 0.4f, 1.6f)
               .Both() +
           Eye(0.26f, 0.28f, 0.85f, 0.15f).Both() +
           Hull({{-0.1f, 0.08f, 0.08f, -0.08f, 0.02f}, {0.7f, 0.01f, 0.01f, -0.01f, 0.01f}}, "glow")
               .Turned(0, -60)
               .At(0, 0.5f, -2.2f);
}

/// Two claws around a low body.
Mesh EnemyCrab() {
    // The outline of the claw has two prongs, at z = 2.1 and 1.7, with a notch at about 1.1
    // between them. Everything in the brackets belongs to one side, the eye and the nozzle
    // included, and is mirrored as a whole.
    return Hull({{-1.1f, 0.5f, 0.24f, -0.3f, 0.14f},
                 {-0.4f, 1.0f, 0.5f, -0.36f, 0.22f},
                 {0.5f, 0.86f, 0.34f, -0.34f, 0.2f},
                 {0.9f, 0.4f, 0.1f, -0.26f, 0.1f}},
                Shell) +
           (Plate({{0.6f, 0.2f},
                   {1.5f, 0.3f},
                   {1.9f, 1.0f},
                   {1.2f, 2.1f},
                   {1.3f, 1.2f},
                   {0.9f, 1.1f},
                   {0.7f, 1.7f},
                   {0.75f, 0.8f}},
                  0.34f, 0.09f, Armour) +
            Eye(0.38f, 0.42f, 0.35f, 0.15f) +
            Plate({{0.8f, -0.2f}, {1.7f, -0.5f}, {1.5f, -0.9f}, {0.7f, -0.7f}}, 0.16f, 0.05f,
                  {"hull", "edge", "dark"}) +
            Nozzle(0.18f, 0.3f, 8).At(0.4f, 0, -1.0f))
               .Both();
}

/// A spinning ring of teeth.
Mesh EnemyGyre() {
    Mesh teeth;
    // A tooth is drawn pointing towards +z, away from the centre, so that turning it around the y
    // axis spreads the six evenly. Their feet, at about 1.1, are inside the ring, which goes out
    // to 1.3.
    for (int i = 0; i < 6; i++)
        teeth +=
            Plate({{-0.26f, 1.15f}, {0.05f, 1.95f}, {0.32f, 1.1f}}, 0.24f, 0.07f, {"edge", "edge", "dark"})
                .Turned(1, i * 60.0f);
    // The ring's profile returns to its first point, which closes it, and the turn by -90 degrees
    // lays it flat. The two crossed bars reach 0.85 from the centre and so just touch its inner
    // side at 0.82, which holds the hub.
    return Lathe({{-0.2f, 0.82f, "hull"},
                  {-0.24f, 1.1f, "dark"},
                  {-0.05f, 1.3f, "plate"},
                  {0.22f, 1.12f, "plate"},
                  {0.26f, 0.9f, "hull"},
                  {-0.2f, 0.82f}},
                 18)
               .Turned(0, -90) +
           teeth + Ball(1, "hull").Scaled(0.5f, 0.36f, 0.5f) + Eye(0, 0.3f, 0, 0.24f) +
           Box({1.7f, 0.12f, 0.16f}, 0.04f, Skin("hull")) + Box({0.16f, 0.12f, 1.7f}, 0.04f, Skin("hull"));
}

/// A mine that woke up.
Mesh EnemyUrchin() {
    Mesh spikes;
    // Eight spikes around the sides and one below. There is none on top, where the eye is. The
    // diagonal directions aren't of length 1, but only their angle is used.
    for (vec3 d : {vec3(1, 0, 0), vec3(-1, 0, 0), vec3(0, 0, 1), vec3(0, 0, -1), vec3(0.7f, 0, 0.7f),
                   vec3(-0.7f, 0, 0.7f), vec3(0.7f, 0, -0.7f), vec3(-0.7f, 0, -0.7f), vec3(0, -1, 0)}) {
        Mesh spike = Lathe({{0.7f, 0.26f, "edge"}, {1.0f, 0.17f, "plate"}, {1.7f, 0}}, 6);
        // The spike is built along +z. atan2(x, z) gives the turn around y that takes it to d, 90
        // degrees for (1, 0, 0). For the one below, x and z are both 0 and say nothing about the
        // direction, so it gets its own turn around x.
        spikes += d.y < 0 ? spike.Turned(0, 90) : spike.Turned(1, glm::degrees(std::atan2(d.x, d.z)));
    }
    return Ball(1, "hull").Scaled(0.95f, 0.8f, 0.95f) + spikes +
           Lathe({{-0.1f, 0.9f, "glow"}, {-0.06f, 1.0f, "glow"}, {0.06f, 1.0f, "glow"}, {0.1f, 0.9f}}, 20)
               .Turned(0, -90) +
           Eye(0, 0.72f, 0, 0.26f);
}

/// A ray with a whip.
Mesh EnemyShade() {
    // The wing's outline starts and ends at x = 0, so the two halves form one body in the shape of
    // a ray. The bend starts at x = 0.3, which leaves that middle part level under the hull with
    // the long tail.
    return (Bent(Plate({{0.0f, 1.5f},
                        {0.7f, 1.0f},
                        {2.3f, 0.3f},
                        {2.6f, -0.5f},
                        {1.4f, -0.35f},
                        {0.6f, -1.1f},
                        {0.0f, -1.0f}},
                       0.4f, 0.13f, Armour),
                 0.3f, 0.3f, 2.6f) +
            Eye(0.36f, 0.22f, 0.75f, 0.13f) + Strip(1.2f, 0.22f, 0.1f, 0.7f, 0.07f))
               .Both() +
           Hull({{-2.6f, 0.02f, 0.02f, -0.02f, 0.01f},
                 {-1.0f, 0.14f, 0.2f, -0.1f, 0.05f},
                 {0.9f, 0.3f, 0.32f, -0.2f, 0.12f},
                 {1.5f, 0.08f, 0.1f, -0.1f, 0.03f}},
                Skin("hull"));
}

/// A walking wall.
Mesh EnemyBrute() {
    // The side boxes go from x = 0.95 to 1.55 and so touch the body, which is 1.0 wide to each
    // side. The last ring of the gun lies 0.1 behind the muzzle, so its glowing end is a hollow
    // and not a flat lid.
    return Hull({{-1.3f, 0.6f, 0.5f, -0.5f, 0.14f},
                 {-0.6f, 1.0f, 0.7f, -0.55f, 0.2f},
                 {0.7f, 0.9f, 0.6f, -0.5f, 0.2f},
                 {1.2f, 0.6f, 0.3f, -0.4f, 0.12f}},
                Shell) +
           (Box({0.6f, 0.9f, 2.2f}, 0.16f, Skin("edge", "plate", "hull", "dark")).At(1.25f, 0, 0) +
            Lathe({{0, 0, "dark"}, {0, 0.2f, "hull"}, {0.9f, 0.16f, "dark"}, {0.9f, 0.1f, "glow"}, {0.8f, 0}},
                  8)
                .At(1.25f, 0, 1.0f) +
            Hull({{-0.6f, 0.1f, 0.1f, -0.1f, 0.03f}, {0.6f, 0.02f, 0.02f, -0.02f, 0.01f}}, "edge")
                .Turned(0, -35)
                .At(0.6f, 0.8f, 0.3f) +
            Nozzle(0.3f, 0.4f, 10).At(0.5f, 0, -1.2f))
               .Both() +
           Box({0.9f, 0.14f, 0.1f}, 0.03f, Skin("glow")).At(0, 0.36f, 1.1f) +
           Strip(0, 0.72f, -0.1f, 0.3f, 0.7f);
}

/// Four broad wings around a small body.
Mesh EnemyMoth() {
    // The eyes are on the front wings and not on the body. At x = 1.75 the bent wing's surface is
    // at about 0.39, so an eye at 0.52 with radius 0.2 is sunk into it a little. If you change the
    // rise of the wing, move the eyes too.
    return (Bent(Plate({{0.2f, 0.3f}, {0.9f, 1.5f}, {2.2f, 1.9f}, {2.7f, 1.0f}, {2.1f, 0.1f}, {0.3f, -0.2f}},
                       0.24f, 0.09f, Armour),
                 0.5f, 0.2f, 2.7f) +
            Bent(Plate({{0.2f, -0.2f}, {1.7f, -0.2f}, {2.0f, -1.1f}, {1.3f, -1.9f}, {0.5f, -1.3f}}, 0.2f,
                       0.08f, {"hull", "edge", "dark"}),
                 0.3f, 0.2f, 2.0f) +
            Eye(1.75f, 0.52f, 1.05f, 0.2f) +
            Hull({{0, 0.05f, 0.05f, -0.05f, 0.02f}, {0.9f, 0.02f, 0.02f, -0.02f, 0.01f}}, "edge")
                .Turned(1, 28)
                .At(0.12f, 0.2f, 1.1f))
               .Both() +
           Hull({{-1.6f, 0.1f, 0.1f, -0.1f, 0.04f},
                 {-0.5f, 0.34f, 0.34f, -0.26f, 0.12f},
                 {0.7f, 0.38f, 0.42f, -0.26f, 0.14f},
                 {1.3f, 0.16f, 0.12f, -0.16f, 0.06f}},
                {"edge", "plate", "hull", "dark"});
}

/// A broad head on a thin shaft.
Mesh EnemyHammer() {
    // The head is a plate 0.6 thick whose outline begins at the middle line, so its two halves
    // meet over the front of the shaft. The eye and the nozzle are on the middle line and stay
    // outside the mirrored part.
    return Hull({{-2.0f, 0.2f, 0.2f, -0.2f, 0.08f},
                 {-1.4f, 0.42f, 0.34f, -0.3f, 0.12f},
                 {0.4f, 0.3f, 0.3f, -0.24f, 0.1f},
                 {1.0f, 0.5f, 0.4f, -0.3f, 0.14f}},
                {"hull", "plate", "hull", "dark"}) +
           (Plate({{0.0f, 0.7f}, {1.9f, 0.5f}, {2.2f, 1.0f}, {2.0f, 1.9f}, {1.3f, 1.6f}, {0.0f, 1.7f}}, 0.6f,
                  0.16f, Armour) +
            Box({0.36f, 0.2f, 0.16f}, 0.05f, Skin("glow")).At(1.55f, 0.24f, 1.62f) +
            Plate({{0.2f, -1.1f}, {1.0f, -1.7f}, {0.9f, -2.2f}, {0.2f, -1.8f}}, 0.16f, 0.05f,
                  {"edge", "edge", "dark"}))
               .Both() +
           Eye(0, 0.36f, 1.2f, 0.26f) + Nozzle(0.26f, 0.4f, 8).At(0, 0, -1.9f);
}

/// A new moon that cuts with both its tips.
Mesh EnemyScythe() {
    std::vector<vec2> moon;
    // The outer edge: an arc of radius 2.1 from straight behind, at 0 degrees, round to 140
    // degrees at the front.
    for (int i = 0; i <= 7; i++)
        moon.push_back(vec2(std::sin(glm::radians(i * 20.0f)), -std::cos(glm::radians(i * 20.0f))) * 2.1f);
    // The inner edge goes back to the middle. Its circle is smaller and its centre is 0.55 further
    // forward, so the moon is 1.0 thick at the back, from z = -2.1 to -1.1, and gets thin towards
    // the tip. It starts at 120 degrees, which leaves a single point at the end.
    for (int i = 6; i >= 0; i--)
        moon.push_back(vec2(0, 0.55f) +
                       vec2(std::sin(glm::radians(i * 20.0f)), -std::cos(glm::radians(i * 20.0f))) * 1.65f);
    return (Plate(moon, 0.36f, 0.12f, Armour) + Strip(1.45f, 0.2f, -0.75f, 0.12f, 0.7f) +
            Nozzle(0.2f, 0.3f, 8).At(0.6f, 0, -1.9f))
               .Both() +
           Hull({{-1.9f, 0.2f, 0.3f, -0.2f, 0.1f},
                 {-1.3f, 0.5f, 0.46f, -0.3f, 0.18f},
                 {-0.3f, 0.14f, 0.1f, -0.14f, 0.05f}},
                {"edge", "plate", "hull", "dark"}) +
           Eye(0, 0.42f, -1.2f, 0.22f);
}

/// All point, with a cross of fins at its end.
Mesh EnemyPike() {
    // The fin is level here. Two copies turned by 28 degrees up and down, and then mirrored, make
    // the four fins of the cross.
    Mesh fin = Plate({{0.1f, -0.6f}, {1.1f, -1.9f}, {1.0f, -2.5f}, {0.1f, -1.9f}}, 0.16f, 0.05f, Armour);
    return Hull({{-2.4f, 0.2f, 0.2f, -0.2f, 0.08f},
                 {-1.4f, 0.36f, 0.36f, -0.36f, 0.14f},
                 {0.4f, 0.22f, 0.22f, -0.22f, 0.09f},
                 {0.8f, 0.34f, 0.3f, -0.3f, 0.12f},
                 {2.9f, 0.02f, 0.02f, -0.02f, 0.01f}},
                {"plate", "edge", "hull", "dark"}) +
           (fin.Turned(2, 28) + fin.Turned(2, -28)).Both() + Eye(0, 0.36f, -0.7f, 0.18f) +
           Lathe({{0.3f, 0.34f, "glow"}, {0.3f, 0.4f, "glow"}, {0.5f, 0.4f, "glow"}, {0.5f, 0.3f}}, 10) +
           Nozzle(0.22f, 0.36f, 8).At(0, 0, -2.3f);
}

/// A carrier on eight thin legs.
Mesh EnemyWeaver() {
    Mesh legs;
    // Each leg is built pointing to +z and then turned to 35, 71, 107 or 143 degrees. Mirroring
    // these four gives the other four on the left.
    for (int i = 0; i < 4; i++) {
        float turn = 35.0f + static_cast<float>(i) * 36.0f;
        // The thigh is tilted around its own middle before it is moved, which brings its outer end
        // to a height of about 0.46 at z = 1.59. The lower leg starts next to that, at 0.42 and
        // 1.5, and slopes down by 38 degrees, so the two meet in a knee.
        legs += (Box({0.12f, 0.14f, 1.1f}, 0.04f, Skin("hull")).Turned(0, -28).At(0, 0.2f, 1.1f) +
                 Hull({{0, 0.09f, 0.09f, -0.09f, 0.03f}, {1.1f, 0.01f, 0.01f, -0.01f, 0.01f}}, "edge")
                     .Turned(0, 38)
                     .At(0, 0.42f, 1.5f))
                    .Turned(1, turn);
    }
    return legs.Both() +
           Hull({{-1.4f, 0.2f, 0.3f, -0.2f, 0.1f},
                 {-0.8f, 0.74f, 0.7f, -0.4f, 0.3f},
                 {0.0f, 0.5f, 0.4f, -0.34f, 0.2f},
                 {0.7f, 0.56f, 0.36f, -0.34f, 0.2f},
                 {1.1f, 0.3f, 0.1f, -0.24f, 0.1f}},
                Shell) +
           Eye(0.2f, 0.3f, 0.72f, 0.13f).Both() + Eye(0, 0.66f, -0.75f, 0.24f);
}

/// A horned mask as large as a house.
Mesh BossOverlord() {
    // The main plate is 1.5 thick, so its upper face is at 0.75; the glowing plate is centred at
    // 0.76 and stands out by half its thickness. The horns and the lower plates start their bend
    // at their own inner edges, 2.4 and 2.6, so that they leave the mask level and rise only
    // towards their tips.
    Mesh half =
        Plate({{0.0f, 2.6f},
               {1.3f, 1.4f},
               {3.2f, 2.2f},
               {4.2f, 0.2f},
               {3.4f, -2.4f},
               {1.6f, -1.6f},
               {0.0f, -2.2f}},
              1.5f, 0.42f, Armour) +
        Bent(Plate({{2.4f, 1.2f}, {4.3f, 3.3f}, {4.6f, 5.6f}, {5.5f, 2.4f}, {4.0f, -0.6f}}, 0.9f, 0.28f,
                   {"edge", "plate", "dark"}),
             0.7f, 2.4f, 5.5f) +
        Bent(Plate({{2.6f, -1.2f}, {4.8f, -2.0f}, {5.2f, -4.2f}, {2.8f, -2.6f}}, 0.6f, 0.2f,
                   {"hull", "edge", "dark"}),
             0.4f, 2.6f, 5.2f) +
        Plate({{0.7f, 0.9f}, {2.5f, 1.3f}, {2.8f, 0.5f}, {1.2f, -0.1f}}, 0.3f, 0.1f, {"glow", "dark", "dark"})
            .At(0, 0.76f, 0) +
        Nozzle(0.6f, 0.9f).At(1.7f, 0, -2.0f) +
        Lathe({{0, 0, "dark"}, {0, 0.3f, "hull"}, {1.5f, 0.24f, "dark"}, {1.5f, 0.14f, "glow"}, {1.3f, 0}},
              10)
            .At(1.0f, -0.5f, 1.2f);
    return half.Both() +
           Hull({{-2.8f, 0.5f, 0.9f, -0.7f, 0.3f},
                 {-0.8f, 0.9f, 1.5f, -0.8f, 0.4f},
                 {1.6f, 0.5f, 0.9f, -0.7f, 0.3f},
                 {3.2f, 0.08f, 0.1f, -0.4f, 0.05f}},
                {"edge", "plate", "hull", "dark"}) +
           Eye(0, 1.4f, -0.7f, 0.5f);
}

/// A burning heart inside turning walls.
Mesh BossHive() {
    Mesh walls;
    // A wall is built in front, at z = 3 to 5.6, and turned around the centre together with its
    // eye and its strut. Its widest angle is at (1.7, 3.4), about 27 degrees to each side, less
    // than the 30 that each wall has, so gaps remain through which the heart can be seen.
    for (int i = 0; i < 6; i++) {
        Mesh wall = Plate({{-1.7f, 3.4f},
                           {-1.2f, 4.9f},
                           {0.0f, 5.6f},
                           {1.2f, 4.9f},
                           {1.7f, 3.4f},
                           {0.9f, 3.0f},
                           {-0.9f, 3.0f}},
                          1.4f, 0.34f, i % 2 ? PlateSkin{"hull", "edge", "dark"} : Armour) +
                    Eye(0, 0.72f, 4.1f, 0.3f) + Box({0.3f, 0.4f, 1.6f}, 0.1f, Skin("hull")).At(0, 0, 2.4f);
        walls += wall.Turned(1, i * 60.0f);
    }
    // The struts of the walls start at z = 1.6, inside the ring of radius 2.2 around the core, and
    // end at 3.2, inside the walls. So the parts hold together without sharing any corners.
    return walls + Ball(2, "hull").Scaled(1.8f, 1.5f, 1.8f) +
           Lathe({{-0.3f, 1.7f, "edge"}, {-0.3f, 2.2f, "plate"}, {0.3f, 2.2f, "edge"}, {0.3f, 1.7f}}, 24)
               .Turned(0, -90) +
           Ball(2, "glow").Scaled(0.95f).At(0, 1.0f, 0);
}

/// A plated serpent.
Mesh BossLeviathan() {
    Mesh body;
    for (int i = 0; i < 7; i++) {
        // From head to tail the size falls from 1 to 0.34, and the sine moves each segment
        // sideways by up to 0.7, which gives the body its bends.
        float f = static_cast<float>(i), size = 1.0f - f * 0.11f, side = std::sin(f * 0.9f) * 0.7f;
        // Scaling comes before moving, so that it changes only the segment and not its place. The
        // distance stays 1.35 for all, so the segments overlap at the front and come apart towards
        // the thin tail, the last one at z = -6.5.
        body += (Hull({{-0.9f, 0.8f, 0.6f, -0.6f, 0.3f},
                       {0.0f, 1.3f, 1.0f, -0.7f, 0.4f},
                       {0.9f, 0.9f, 0.6f, -0.6f, 0.3f}},
                      i % 2 ? Skin("hull", "plate", "hull", "dark") : Shell) +
                 Bent(Plate({{1.0f, 0.5f}, {2.6f, -0.6f}, {2.3f, -1.3f}, {1.0f, -0.4f}}, 0.3f, 0.1f,
                            {"edge", "edge", "dark"}),
                      0.3f, 1.0f, 2.6f)
                     .Both() +
                 Strip(0, 1.02f, 0, 0.4f, 0.5f))
                    .Scaled(size)
                    .At(side, 0, 1.6f - f * 1.35f);
    }
    // The head starts at z = 1.8, inside the first segment, which reaches 2.5. The horns' outline
    // crosses the bend's root at x = 1, so they stay level on the inner side and drop slightly
    // outside.
    return body +
           Hull({{1.8f, 0.9f, 0.8f, -0.7f, 0.3f},
                 {3.0f, 1.7f, 1.2f, -0.8f, 0.45f},
                 {4.6f, 1.1f, 0.6f, -0.7f, 0.3f},
                 {5.6f, 0.5f, 0.1f, -0.5f, 0.2f}},
                Shell) +
           (Eye(0.85f, 0.95f, 3.7f, 0.34f) +
            Bent(Plate({{1.0f, 4.0f}, {1.5f, 5.2f}, {0.9f, 7.2f}, {2.2f, 5.4f}, {2.0f, 3.4f}}, 0.6f, 0.18f,
                       {"edge", "plate", "dark"}),
                 -0.2f, 1, 2.2f) +
            Bent(Plate({{1.2f, 3.3f}, {3.4f, 1.6f}, {3.2f, 0.4f}, {1.2f, 2.2f}}, 0.5f, 0.16f, Armour), 1.0f,
                 1.2f, 3.4f))
               .Both() +
           Box({0.5f, 0.14f, 1.0f}, 0.05f, Skin("glow")).At(0, 0.92f, 4.1f);
}

/// A helmet trailing eight armoured arms.
Mesh BossKraken() {
    // Two arms reach forward, two to the side, and all of them curl in.
    Mesh arms;
    for (int i = 0; i < 4; i++) {
        float heading = 42.0f + static_cast<float>(i) * 33.0f, size = 1.0f;
        // The arms start on an ellipse, 1.5 wide and 1.7 long, that lies under the helmet. A
        // heading of 0 is straight ahead and 90 is to the right side of the model at +x.
        vec3 joint(std::sin(glm::radians(heading)) * 1.5f, 0, std::cos(glm::radians(heading)) * 1.7f);
        for (int k = 0; k < 6; k++) {
            // The size shrinks only in width and height. The length stays 1.25 while the joints
            // are 0.92 apart, so each box reaches into the next and covers the bend between them.
            arms += Box({size, size * 0.85f, 1.25f}, size * 0.28f,
                        k % 2 ? Skin("hull", "edge", "hull", "dark") : Shell)
                        .Turned(1, heading)
                        .At(joint.x, 0, joint.z);
            // The first two arms turn towards the front, from 42 to -6 and from 75 to 27 degrees,
            // the other two towards the back, from 108 to 162 and from 141 to 195. The heading
            // changes before the joint moves, so that the next box lies in the direction it was
            // reached from.
            heading += i < 2 ? -8.0f : 9.0f;
            joint += vec3(std::sin(glm::radians(heading)), 0, std::cos(glm::radians(heading))) * 0.92f;
            size *= 0.86f;
        }
        // After the loop, joint and heading already describe a seventh piece; the claw takes that
        // place, and so it continues the curve.
        arms += Hull({{-0.4f, 0.3f, 0.3f, -0.3f, 0.1f}, {1.2f, 0.02f, 0.02f, -0.02f, 0.01f}}, "edge")
                    .Turned(1, heading)
                    .At(joint.x, 0, joint.z);
    }
    return arms.Both().At(0, -0.2f, -0.6f) +
           Hull({{-3.0f, 0.7f, 0.8f, -0.5f, 0.3f},
                 {-1.8f, 1.7f, 1.7f, -0.7f, 0.6f},
                 {0.2f, 2.0f, 1.9f, -0.8f, 0.7f},
                 {1.8f, 1.3f, 1.0f, -0.7f, 0.4f},
                 {2.8f, 0.4f, 0.1f, -0.5f, 0.15f}},
                {"plate", "plate", "hull", "dark"}) +
           (Eye(0.85f, 1.35f, 1.2f, 0.42f) + Strip(1.1f, 1.86f, -0.6f, 0.22f, 1.8f, "edge")).Both() +
           Strip(0, 1.94f, -0.6f, 0.24f, 1.6f);
}

/// A torso between two fists as large as itself.
Mesh BossColossus() {
    // Everything is in its final place at x = 4, because the fist is added to the arm and mirrored
    // with it further down.
    Mesh fist = Box({2.6f, 1.9f, 2.6f}, 0.5f, Shell).At(4.0f, 0, 2.0f) +
                Box({2.9f, 1.2f, 0.7f}, 0.2f, Skin("edge")).At(4.0f, 0.1f, 1.0f);
    // Three fingers at x = 3.15, 4.0 and 4.85, centred on the fist. They begin at z = 3.1, inside
    // the box that ends at 3.3.
    for (int i = 0; i < 3; i++)
        fist += Hull({{0, 0.34f, 0.5f, -0.4f, 0.12f},
                      {0.9f, 0.32f, 0.4f, -0.36f, 0.12f},
                      {1.7f, 0.06f, -0.1f, -0.3f, 0.04f}},
                     {"edge", "plate", "hull", "dark"})
                    .At(3.15f + static_cast<float>(i) * 0.85f, 0.1f, 3.1f);
    // The arm is built along +z from its shoulder, turned by 46 degrees and then moved to the
    // body. With its length of 2.6 it ends at about x = 3.6 and z = 0.9, inside the fist. If you
    // move the fist, the angle and the length have to follow.
    return (fist +
            Hull({{-0.6f, 0.5f, 0.5f, -0.5f, 0.16f}, {2.6f, 0.42f, 0.42f, -0.42f, 0.14f}}, "hull")
                .Turned(1, 46)
                .At(1.7f, 0, -0.9f) +
            Box({1.7f, 1.5f, 1.9f}, 0.4f, Skin("edge", "plate", "hull", "dark")).At(2.0f, 0.3f, -1.3f) +
            Eye(4.0f, 1.0f, 2.0f, 0.4f) + Nozzle(0.6f, 0.9f).At(0.8f, 0, -3.0f))
               .Both() +
           Hull({{-3.1f, 1.0f, 0.8f, -0.7f, 0.3f},
                 {-1.8f, 1.7f, 1.4f, -0.8f, 0.5f},
                 {-0.2f, 1.4f, 1.2f, -0.8f, 0.4f},
                 {0.9f, 0.7f, 0.5f, -0.6f, 0.2f}},
                Shell) +
           Box({1.3f, 1.0f, 1.3f}, 0.3f, Skin("edge", "plate", "hull", "dark")).At(0, 1.3f, 0.1f) +
           Box({0.9f, 0.24f, 0.2f}, 0.05f, Skin("glow")).At(0, 1.5f, 0.74f) + Eye(0, 1.4f, -1.6f, 0.45f);
}

/// A bird of prey, its feathers edged with fire.
Mesh BossPhoenix() {
    Mesh feathers;
    for (int i = 0; i < 6; i++) {
        float f = static_cast<float>(i);
        // All six feathers use the same rise, root and reach, so together they follow one curved
        // wing instead of bending each for itself. Each is 0.05 higher than the one before, so
        // that overlapping surfaces don't lie in the same plane and flicker.
        feathers += Bent(Plate({{0.8f + f * 0.55f, 0.9f - f * 0.02f},
                                {1.7f + f * 0.74f, 1.3f - f * 0.04f},
                                {2.1f + f * 0.72f, -1.2f - f * 0.28f},
                                {1.5f + f * 0.7f, -3.1f + f * 0.14f}},
                               0.34f, 0.11f, i % 2 ? PlateSkin{"hull", "edge", "dark"} : Armour),
                         0.9f, 0.8f, 6.0f)
                        .At(0, f * 0.05f, 0);
    }
    // The front edge of the wing rises by 1.0 against the feathers' 0.9 and is more than twice as
    // thick, so it covers the feathers' front ends. The glowing strip lies along it.
    return (feathers +
            Bent(Plate({{0.5f, 1.7f}, {3.2f, 2.2f}, {5.9f, 0.9f}, {5.4f, 0.3f}, {3.0f, 1.2f}, {0.5f, 0.3f}},
                       0.8f, 0.26f, {"edge", "plate", "dark"}),
                 1.0f, 0.8f, 6.0f) +
            Strip(2.6f, 0.95f, 1.45f, 1.6f, 0.16f) + Eye(0.42f, 0.85f, 2.9f, 0.24f) +
            Plate({{0.1f, -2.0f}, {1.1f, -3.6f}, {0.9f, -5.2f}, {0.3f, -4.2f}}, 0.24f, 0.08f, Armour))
               .Both() +
           Hull({{-3.0f, 0.4f, 0.4f, -0.4f, 0.16f},
                 {-1.4f, 0.9f, 0.9f, -0.6f, 0.34f},
                 {0.8f, 1.1f, 1.2f, -0.7f, 0.4f},
                 {2.3f, 0.6f, 0.9f, -0.4f, 0.26f},
                 {3.3f, 0.5f, 0.7f, -0.3f, 0.2f},
                 {4.6f, 0.04f, -0.2f, -0.4f, 0.02f}},
                {"plate", "plate", "hull", "dark"}) +
           Ball(1, "glow").Scaled(0.5f, 0.4f, 0.7f).At(0, 1.05f, 0.6f);
}

/// Three blades that whirl around a star.
Mesh BossMaelstrom() {
    std::vector<vec2> blade;
    // The outer edge is a spiral: the angle grows from 0 to 104 degrees, measured from +z, and the
    // radius from 1.8 to about 6.
    for (int i = 0; i <= 8; i++) {
        float f = static_cast<float>(i), turn = glm::radians(f * 13.0f);
        blade.push_back(vec2(std::sin(turn), std::cos(turn)) * (1.8f + f * 0.52f));
    }
    // Back along the inner edge, which starts 34 degrees ahead but gains only 9.4 degrees per step
    // instead of 13. So the blade is 34 degrees broad at the hub and closes towards its tip. The
    // last step of the outer edge has no partner here, which makes the tip a point.
    for (int i = 7; i >= 0; i--) {
        float f = static_cast<float>(i), turn = glm::radians(f * 13.0f + 34.0f - f * 3.6f);
        blade.push_back(vec2(std::sin(turn), std::cos(turn)) * (1.8f + f * 0.4f));
    }
    Mesh whirl;
    // The blades aren't mirrored but only turned, by 120 degrees each, so that all three curve the
    // same way.
    for (int i = 0; i < 3; i++)
        whirl += (Plate(blade, 0.8f, 0.24f, Armour) + Eye(1.45f, 0.42f, 2.5f, 0.3f) +
                  Box({0.5f, 0.5f, 1.4f}, 0.14f, Skin("hull")).At(0.3f, 0, 2.0f))
                     .Turned(1, i * 120.0f);
    return whirl + Ball(2, "hull").Scaled(1.7f, 1.2f, 1.7f) +
           Lathe({{-0.26f, 1.6f, "edge"}, {-0.3f, 2.1f, "plate"}, {0.3f, 2.1f, "edge"}, {0.26f, 1.6f}}, 24)
               .Turned(0, -90) +
           Ball(2, "glow").Scaled(1.0f, 0.9f, 1.0f).At(0, 0.7f, 0);
}

/// A flying fortress with towers and great guns.
Mesh BossCitadel() {
    Mesh guns;
    // The gun's length depends on its place: 2.7 for the inner one and about 2.0 for the outer
    // one. The last ring is 0.3 behind the muzzle, which makes a deep glowing bore. The guns are
    // added to one side below, so mirroring turns the two into four.
    for (float x : {1.5f, 3.2f})
        guns += Lathe({{0, 0, "dark"},
                       {0, 0.42f, "plate"},
                       {1.2f, 0.4f, "dark"},
                       {1.3f, 0.26f, "hull"},
                       {3.0f - x * 0.4f, 0.24f, "edge"},
                       {3.3f - x * 0.4f, 0.32f, "dark"},
                       {3.3f - x * 0.4f, 0.16f, "glow"},
                       {3.0f - x * 0.4f, 0}},
                      12)
                    .At(x, 0.5f, 2.2f);
    // The deck is 1.3 thick, so its surface is at 0.65 and the long strip at 0.66 lies on it. The
    // tower is a stack: the large box reaches up to 1.45, with a strip on its roof, and the small
    // one starts at 1.25 inside it.
    Mesh side = Plate({{0.0f, 3.6f}, {2.2f, 3.2f}, {4.4f, 1.6f}, {5.0f, -1.2f}, {3.6f, -3.4f}, {0.0f, -3.0f}},
                      1.3f, 0.3f, Armour) +
                Box({1.3f, 1.5f, 2.4f}, 0.25f, Skin("hull", "edge", "hull", "dark")).At(3.5f, 0.7f, -0.6f) +
                Box({0.5f, 1.1f, 0.5f}, 0.14f, Shell).At(3.5f, 1.8f, -1.0f) +
                Strip(3.5f, 1.46f, 0.2f, 0.7f, 0.12f) + Nozzle(0.8f, 1.0f).At(2.2f, 0, -3.0f) +
                Strip(1.5f, 0.66f, 0.4f, 0.14f, 2.4f) + guns;
    return side.Both() +
           Hull({{-2.8f, 0.8f, 1.6f, 0.2f, 0.3f},
                 {-1.4f, 1.2f, 2.4f, 0.2f, 0.4f},
                 {0.6f, 1.0f, 1.7f, 0.2f, 0.4f},
                 {2.0f, 0.5f, 0.8f, 0.2f, 0.2f}},
                {"plate", "edge", "hull", "dark"}) +
           Eye(0, 2.3f, -1.3f, 0.5f) + Box({1.2f, 0.24f, 0.2f}, 0.05f, Skin("glow")).At(0, 1.5f, 0.9f);
}

// ---- Objects ----

/// A rock with a random radius for each corner. It is hashed from the position, so that adjacent faces agree.
Mesh Asteroid(uint64_t seed) {
    // Gives the same number for the same seed and place, however often it is asked. Faces keep
    // their own copies of their corners, and the copies have to get the same radius, or the rock
    // would have cracks.
    auto chance = [=](vec3 p) {
        // Rounding to steps of 0.02 removes tiny differences between copies of a corner.
        // Coordinates from -1 to 1 become 50 to 150, so nothing negative is made unsigned. As z
        // stays below 211 and y * 211 + z below 40009, different places can't add up to the same
        // number.
        auto step = [](float f) { return static_cast<uint64_t>(std::lround(f * 50) + 100); };
        return engine::Random(seed * 7919 + step(p.x) * 40009 + step(p.y) * 211 + step(p.z)).Float();
    };
    // For chances from 0 to 1, the radius goes from 0.78 to 1.2.
    Mesh rock = Ball(1, "rock", [&](vec3 direction) { return 0.78f + 0.42f * chance(direction); });
    // The normal of the plane that the vein lies in. Its z is 0.4, -0.1 or -0.6 before
    // normalizing, depending on the seed, so rocks can have their ore in different places.
    vec3 vein = glm::normalize(vec3(0.6f, 0.7f, 0.4f - static_cast<float>(seed % 3) * 0.5f));
    // A face becomes ore when the direction of its middle is within about 7.5 degrees of that
    // plane (the sine is 0.13), which makes a belt around the rock. Normalizing takes out the
    // random radius, so that bumps don't break the belt.
    for (Mesh::Face& face : rock.faces)
        if (std::abs(glm::dot(glm::normalize(face.corners[0] + face.corners[1] + face.corners[2]), vein)) <
            0.13f)
            face.material = "ore";
    return rock;
}

Mesh Spire() {
    // Six-sided and closed at both ends by rings of radius 0. The material of a ring colours the
    // band after it, so only the small flat top is ore.
    return Lathe(
        {{-0.9f, 0, "rock"}, {-0.9f, 0.42f, "rock"}, {0.7f, 0.34f, "rock"}, {1.1f, 0.12f, "ore"}, {1.1f, 0}},
        6);
}

Mesh Chest() {
    Skin wood("body", "body", "body", "dark"), band("trim", "trim", "trim", "dark");
    // Hull() builds along the z axis, so the chest is built sideways and then rotated.
    Mesh chest = Hull({{-1.3f, 0.85f, 0.1f, -0.8f, 0.1f}, {1.3f, 0.85f, 0.1f, -0.8f, 0.1f}}, wood) +
                 Hull({{-1.3f, 0.85f, 0.85f, 0.16f, 0.42f}, {1.3f, 0.85f, 0.85f, 0.16f, 0.42f}}, wood);
    // The bands are 0.92 wide where the wood is 0.85, so they stand out by 0.07 all around.
    for (float z : {-1.05f, 0.75f})
        chest += Hull({{z, 0.92f, 0.92f, -0.86f, 0.4f}, {z + 0.3f, 0.92f, 0.92f, -0.86f, 0.4f}}, band);
    // This light fills the gap between the body, which ends at 0.1, and the lid, which starts at
    // 0.16. It is a little larger than the wood, so it shows as a glowing line around the chest.
    chest += Box({1.9f, 0.12f, 2.7f}, 0.04f, Skin("glow")).At(0, 0.12f, 0);
    // The lock is added after the turn, so its numbers are in the final coordinates: the front is
    // now at z = 0.92, the surface of the bands, and the keyhole sits on the lock in front of it.
    return chest.Turned(1, 90) + Box({0.56f, 0.62f, 0.2f}, 0.12f, Skin("lock")).At(0, 0.12f, 0.92f) +
           Box({0.14f, 0.24f, 0.1f}, 0.03f, Skin("dark")).At(0, 0.1f, 1.0f);
}

/// The same chest as two parts, body and lid, for the opening animation. Bands and lock belong to the part
/// that they are on.
Mesh OpenChest() {
    Skin wood("body", "body", "body", "dark"), band("trim", "trim", "trim", "dark");
    // The measures are those of Chest(), but the bands end at the rim, at 0.1. Change them in
    // Chest(), here and in ChestLid() together, or the chest will seem to jump when it starts to
    // open.
    Mesh chest = Hull({{-1.3f, 0.85f, 0.1f, -0.8f, 0.1f}, {1.3f, 0.85f, 0.1f, -0.8f, 0.1f}}, wood);
    for (float z : {-1.05f, 0.75f})
        chest += Hull({{z, 0.92f, 0.1f, -0.86f, 0.1f}, {z + 0.3f, 0.92f, 0.1f, -0.86f, 0.1f}}, band);
    // The light is smaller than the opening here, 1.5 by 2.4 inside 1.7 by 2.6, and rises 0.05
    // above the rim, so it looks like a shining content and not like a seam.
    return (chest + Box({1.5f, 0.1f, 2.4f}, 0.02f, Skin("glow")).At(0, 0.1f, 0)).Turned(1, 90);
}
// The lid keeps the place it has on the closed chest, with its bands starting at 0.14, so that
// body and lid fit without an offset. Its origin is therefore not at the hinge but the same as the
// body's.
Mesh ChestLid() {
    Skin wood("body"), band("trim");
    Mesh lid = Hull({{-1.3f, 0.85f, 0.85f, 0.16f, 0.42f}, {1.3f, 0.85f, 0.85f, 0.16f, 0.42f}}, wood);
    for (float z : {-1.05f, 0.75f})
        lid += Hull({{z, 0.92f, 0.92f, 0.14f, 0.4f}, {z + 0.3f, 0.92f, 0.92f, 0.14f, 0.4f}}, band);
    return lid.Turned(1, 90) + Box({0.56f, 0.62f, 0.2f}, 0.12f, Skin("lock")).At(0, 0.12f, 0.92f) +
           Box({0.14f, 0.24f, 0.1f}, 0.03f, Skin("dark")).At(0, 0.1f, 1.0f);
}

/// The open box, with a light inside.
Mesh GiftBoxBody() {
    // The two ribbons are full boxes that cross inside the gift box. They are larger than it by
    // only 0.02 at the sides and 0.03 at the top and bottom, which lets them show as flat bands.
    return Box({2, 1.5f, 2}, 0.1f, Skin("body")).At(0, -0.1f, 0) +
           Box({0.4f, 1.56f, 2.04f}, 0.03f, Skin("trim")).At(0, -0.1f, 0) +
           Box({2.04f, 1.56f, 0.4f}, 0.03f, Skin("trim")).At(0, -0.1f, 0);
}
// Reaches 0.04 above the body's upper edge at 0.65. The lid starts at 0.525, so it hides the light
// while the box is closed.
Mesh GiftBoxLight() { return Box({1.7f, 0.1f, 1.7f}, 0.02f, Skin("glow")).At(0, 0.64f, 0); }
Mesh GiftBoxLid() {
    // A loop of the bow is a short closed tube, widened, tilted by 25 degrees and then moved out;
    // mirroring gives the second loop. The ball between them hides where they meet.
    Mesh bow = Lathe({{-0.12f, 0.2f, "trim"},
                      {-0.12f, 0.42f, "trim"},
                      {0.12f, 0.42f, "trim"},
                      {0.12f, 0.2f, "trim"},
                      {-0.12f, 0.2f}},
                     12)
                   .Scaled(1.3f, 0.8f, 1)
                   .Turned(2, 25)
                   .At(0.42f, 1.3f, 0);
    return Box({2.2f, 0.45f, 2.2f}, 0.1f, Skin("body")).At(0, 0.75f, 0) +
           Box({0.44f, 0.5f, 2.26f}, 0.03f, Skin("trim")).At(0, 0.75f, 0) +
           Box({2.26f, 0.5f, 0.44f}, 0.03f, Skin("trim")).At(0, 0.75f, 0) + bow.Both() +
           Ball(1, "trim").Scaled(0.2f).At(0, 1.12f, 0);
}

/// The platform under the ship in the hangar, with a ring of light; 9 units wide.
Mesh Platform() {
    // Modelled along the z axis like everything from Lathe(), and laid flat at the end. The upper
    // side is then at height 0, so that things can stand on it without an offset. There, only the
    // radius changes from ring to ring, which makes the flat coloured circles.
    Mesh disc = Lathe({{-0.7f, 2.6f, "dark"},
                       {-0.45f, 4.1f, "metal"},
                       {-0.12f, 4.5f, "metal"},
                       {0, 4.4f, "metal"},
                       {0, 3.9f, "glow"},
                       {0, 3.72f, "dark"},
                       {0, 1.5f, "metal"},
                       {0, 1.38f, "dark"},
                       {0, 0}},
                      32);
    Mesh marks;
    // The marks float from 0.005 to 0.035 above the disc, so that they don't share its surface and
    // flicker. Moving before turning spreads them on a circle of radius 2.7; both happen before
    // the whole platform is laid flat.
    for (int i = 0; i < 8; i++)
        marks += Box({0.5f, 0.16f, 0.03f}, 0.01f, Skin("metal")).At(2.7f, 0, 0.02f).Turned(2, i * 45.0f);
    return (disc + marks).Turned(0, -90);
}

Mesh Missile(bool heavy) {
    Mesh fin = Plate({{0.1f, -0.2f}, {0.46f, -0.75f}, {0.42f, -1.0f}, {0.1f, -0.85f}}, 0.07f, 0.02f,
                     {"accent", "accent", "accent"}),
         fins;
    // The extra 45 degrees put the fins on the diagonals, in the shape of an X.
    for (int i = 0; i < 4; i++) fins += fin.Turned(2, i * 90.0f + 45);
    // The glowing ring at -0.9 lies in front of the edge at -0.95, so the light sits in a hollow
    // at the back.
    Mesh missile = Lathe({{-0.9f, 0, "glow"},
                          {-0.9f, 0.12f, "dark"},
                          {-0.95f, 0.17f, "metal"},
                          {0.4f, 0.19f, "accent"},
                          {0.55f, 0.19f, "accent"},
                          {0.85f, 0.13f, "accent"},
                          {1.1f, 0}},
                         10) +
                   fins;
    // The heavy one is the same missile, made thicker more than longer, with a glowing collar. The
    // collar is added after scaling and so has its final size: its inner radius of 0.3 is just
    // inside the body, which is about 0.31 there.
    return heavy
               ? missile.Scaled(1.7f, 1.7f, 1.35f) +
                     Lathe(
                         {{-0.2f, 0.3f, "glow"}, {-0.2f, 0.36f, "glow"}, {0.1f, 0.36f, "glow"}, {0.1f, 0.3f}},
                         10)
               : missile;
}

Mesh Mine() {
    Mesh prongs;
    // The prongs start at a radius of 0.6, inside the ball of 0.72, so their open ends are hidden.
    for (int i = 0; i < 8; i++)
        prongs +=
            Lathe({{0.6f, 0.14f, "metal"}, {0.95f, 0.1f, "accent"}, {1.15f, 0}}, 6).Turned(1, i * 45.0f);
    return Ball(2, "dark").Scaled(0.72f, 0.6f, 0.72f) + prongs +
           Lathe({{-0.08f, 0.68f, "accent"},
                  {-0.08f, 0.76f, "accent"},
                  {0.08f, 0.76f, "accent"},
                  {0.08f, 0.68f}},
                 16)
               .Turned(0, -90) +
           Ball(1, "glow").Scaled(0.32f).At(0, 0.42f, 0);
}

Mesh Bomb() {
    // Both() gives the fins on the left and right; the copy turned by 90 degrees around the axis
    // adds those above and below.
    const Mesh fins = Plate({{0.5f, -0.3f}, {1.0f, -0.9f}, {1.0f, -1.5f}, {0.3f, -1.0f}}, 0.1f, 0.03f,
                            {"accent", "accent", "accent"})
                          .Both();
    return Lathe({{-1.0f, 0, "dark"},
                  {-1.0f, 0.4f, "metal"},
                  {-0.75f, 0.6f, "metal"},
                  {-0.3f, 0.62f, "glow"},
                  {-0.12f, 0.62f, "accent"},
                  {0.4f, 0.62f, "accent"},
                  {0.9f, 0.4f, "dark"},
                  {1.15f, 0}},
                 14) +
           fins + fins.Turned(2, 90);
}

Mesh Drone() {
    // The small glowing ball comes out at the front: it reaches z = 0.56 where the body ends at
    // 0.48. It makes the drone's direction visible.
    return Ball(1, "metal").Scaled(0.42f, 0.34f, 0.48f) + Ball(1, "glow").Scaled(0.2f).At(0, 0.04f, 0.36f) +
           (Plate({{0.3f, 0.2f}, {0.9f, 0.6f}, {1.0f, -0.5f}, {0.3f, -0.25f}}, 0.16f, 0.05f, Plating) +
            Nozzle(0.12f, 0.2f, 8).At(0.85f, 0, -0.36f))
               .Both();
}

/// A spinning shot with three hooks around a hub.
Mesh Blade() {
    // The hook isn't symmetrical and is only turned, not mirrored, so that all three point the
    // same way around and the shot seems to cut as it spins.
    const Mesh hook = Plate({{-0.1f, 0.15f},
                             {0.05f, 0.9f},
                             {0.6f, 1.35f},
                             {1.15f, 1.2f},
                             {0.7f, 1.0f},
                             {0.45f, 0.55f},
                             {0.3f, 0}},
                            0.16f, 0.06f, {"metal", "glow", "dark"});
    Mesh blade = Lathe({{-0.12f, 0.34f, "accent"}, {0.12f, 0.34f, "accent"}, {0.12f, 0}}, 10).Turned(0, -90);
    for (int i = 0; i < 3; i++) blade += hook.Turned(1, i * 120.0f);
    return blade;
}

/// A sphere with UVs, such as a shield.
Mesh Globe(int around, int high) {
    Mesh mesh;
    for (int j = 0; j < high; j++)
        for (int i = 0; i < around; i++) {
            // The UV of a corner of this cell. It comes from the cell's numbers and not from the
            // angle, so in the last column it reaches 1 instead of going back to 0, and a texture
            // closes without a smeared strip.
            auto uv = [&](int a, int b) {
                return vec2(static_cast<float>(i + a) / static_cast<float>(around),
                            static_cast<float>(j + b) / static_cast<float>(high));
            };
            // The first coordinate goes around the y axis, the second from the lower pole at 0 to
            // the upper one at 1. The minus before the sine makes the corners run
            // counter-clockwise when seen from outside.
            auto at = [&](vec2 t) {
                float turn = t.x * 6.2831853f, rise = (t.y - 0.5f) * 3.1415927f;
                return vec3(std::cos(rise) * std::cos(turn), std::sin(rise),
                            -std::cos(rise) * std::sin(turn));
            };
            std::vector<vec2> uvs = {uv(0, 0), uv(1, 0), uv(1, 1), uv(0, 1)};
            // In the lowest and highest rows, two corners of a cell fall together at the pole. One
            // of them is dropped, so that the face is a triangle and not a square with an edge of
            // no length. For 32 by 16, that makes 64 triangles and 448 quads.
            if (j == 0)
                uvs.erase(uvs.begin());
            else if (j == high - 1)
                uvs.pop_back();
            Mesh::Face face{{}, "surface", uvs};
            // Corners are made from the UVs that are left, so that the two lists have the same
            // length and order.
            for (vec2 t : uvs) face.corners.push_back(at(t));
            mesh.faces.push_back(face);
        }
    return mesh;
}

// ---- Colours ----

void SaveMaterials(const std::string& file, const Palette& palette) {
    // The file may contain a subfolder, such as ship/Blue.mtl, and the next line creates it.
    std::filesystem::path path = "assets/models/" + file;
    std::filesystem::create_directories(path.parent_path());
    // Binary, so that line ends are the same on every system and the files don't differ between
    // computers.
    std::ofstream out(path, std::ios::binary);
    for (const auto& [name, paint] : palette) {
        // Takes the colour's bytes apart and writes them as fractions: 0xE8453E with factor 1
        // becomes about 0.910, 0.271 and 0.243. The factor dims a colour without changing its hue.
        auto colour = [](Colour c, double f) {
            return Digits((c.rgb >> 16 & 255) / 255.0 * f, 3) + " " +
                   Digits((c.rgb >> 8 & 255) / 255.0 * f, 3) + " " + Digits((c.rgb & 255) / 255.0 * f, 3);
        };
        // A shining material gets little diffuse light and no highlight, because its colour comes
        // from Ke below. With the full Kd as well, lamps would become too bright in a lit scene.
        out << "newmtl " << name << "\nKd " << colour(paint.ramp.main, paint.shines ? 0.3 : 1) << "\nKs "
            << colour(paint.ramp.light, paint.shines ? 0 : 0.35) << "\nNs " << Digits(paint.gloss) << "\n";
        if (paint.shines) out << "Ke " << colour(paint.ramp.main, 1) << "\n";
    }
}

// Ramps go from the lightest tone to the darkest. The material files use only the first two, light
// and main.
const Ramp Iron{0x9AA4D0, 0x565F92, 0x333A66, 0x1A1D3D}, Glass{0xD8FBFF, 0x2BA7E0, 0x12508F, 0x0A2A5C},
    Lamp{0xFFFCD8, 0xFFE14A, 0xFF9A2A, 0xC44A1A};

Palette ShipPalette(const Ramp& main, const Ramp& accent, const Ramp& glow) {
    // Styles differ only in main, accent and glow; dark, metal and glass are the same for all
    // ships.
    return {{"main", {main, false, 40}},   {"accent", {accent, false, 40}}, {"dark", {Iron, false, 20}},
            {"metal", {Steel, false, 60}}, {"glow", {glow, true}},          {"glass", {Glass, false, 120}}};
}

}  // namespace

int main() {
    const Ramp black{0x7A80A6, 0x3A3E5C, 0x23263F, 0x12132A}, red{0xFFB0A0, 0xE8453E, 0xA81F3A, 0x5A1030},
        yellow{0xFFF6B8, 0xFFCF33, 0xDB941D, 0x8A5A10}, green{0xD3FFC0, 0x4FC46A, 0x1F8358, 0x0E4A44};
    const std::pair<const char*, Palette> styles[] = {
        {"Black", ShipPalette(black, Gold, Gold)},
        {"Blue", ShipPalette(Steel, Blue, Cyan)},
        {"Green", ShipPalette(green, {0x9FD8C0, 0x1F6A5A, 0x14483F, 0x0A2A28}, Gold)},
        {"Grey", ShipPalette(Steel, Iron, Cyan)},
        {"Red", ShipPalette(red, Steel, Gold)},
        {"Yellow", ShipPalette(yellow, black, Cyan)},
        {"Purple", ShipPalette(Violet, {0xFFE0F4, 0xFF9AD0, 0xC04A9A, 0x6A2468}, Pink)}};
    // Each file defines the same material names, so a ship gets another style by loading its
    // models with another file.
    for (const auto& [name, palette] : styles) SaveMaterials(std::string("ship/") + name + ".mtl", palette);
    // The second entry has to stay Blue, as the parts are saved with Blue.mtl and their icons
    // should have the same colours.
    const Palette ship = styles[1].second;

    // The part is taken by value because it may be cut in half for the icon.
    const auto savePart = [&](const std::string& name, Mesh part, bool isPair = false) {
        // Saved before the other side is removed, so the model still has both.
        part.Save("assets/models/ship/" + name + ".obj", "Blue.mtl");
        // For parts that come in pairs, the icon shows only one, so that it is larger.
        if (isPair) std::erase_if(part.faces, [](const Mesh::Face& face) { return face.corners[0].x < 0; });
        Portrait(part, ship, 150, 42).Save("assets/pictures/icons/parts/" + name + ".svg");
    };
    using Model = std::pair<const char*, Mesh (*)()>;
    // A name becomes the file name of both the model and the icon, so renaming an entry renames
    // its files. Cockpits, wings and jets share one coordinate system, which is why nothing has to
    // be aligned here.
    const Model parts[] = {
        {"CockpitFalcon", CockpitFalcon}, {"CockpitManta", CockpitManta}, {"CockpitHammer", CockpitHammer},
        {"CockpitViper", CockpitViper},   {"CockpitOrb", CockpitOrb},     {"CockpitLance", CockpitLance},
        {"CockpitAurora", CockpitAurora}, {"WingSwallow", WingSwallow},   {"WingDelta", WingDelta},
        {"WingFork", WingFork},           {"WingCrescent", WingCrescent}, {"WingQuad", WingQuad},
        {"WingRazor", WingRazor},         {"WingSeraph", WingSeraph},     {"JetTwin", JetTwin},
        {"JetTrident", JetTrident},       {"JetHalo", JetHalo},           {"JetTurbine", JetTurbine},
        {"JetBulwark", JetBulwark},       {"JetComet", JetComet},         {"JetNova", JetNova}};
    for (const auto& [name, build] : parts) savePart(name, build());
    savePart("MachineGunDuo", MachineGun(), true);
    savePart("MissileSingle", MissileLauncher(), true);
    savePart("TrailFlame", Trail());

    const Ramp plate{0xFF9A6A, 0xE8472F, 0xA3223A, 0x571036}, hull{0xA070B0, 0x6A3070, 0x43204F, 0x221033},
        edge{0xFFE3A8, 0xFFA545, 0xD4612B, 0x7A2A28}, dark{0x8A7AB0, 0x3D2F5E, 0x281E44, 0x151028};
    // main and metal repeat the colours of hull and edge under the names that the ship's parts
    // use.
    const Palette enemy = {{"plate", {plate, false, 40}}, {"hull", {hull, false, 30}},
                           {"edge", {edge, false, 40}},   {"dark", {dark, false, 10}},
                           {"main", {hull, false, 30}},   {"metal", {edge, false, 60}},
                           {"glow", {Lamp, true}}};
    // The same names as in the enemy palette, in other colours. Keep the two sets of names equal,
    // or an elite would lack a material.
    const Palette elite = {{"plate", {Violet, false, 40}}, {"hull", {Night, false, 30}},
                           {"edge", {Pink, false, 40}},    {"dark", {dark, false, 10}},
                           {"main", {Night, false, 30}},   {"metal", {Pink, false, 60}},
                           {"glow", {Cyan, true}}};
    SaveMaterials("enemies/Enemy.mtl", enemy);
    SaveMaterials("enemies/Elite.mtl", elite);
    SaveMaterials("enemies/Shot.mtl", ShipPalette(Fire, edge, {0xFFD09A, 0xFF5A2A, 0xD42A3C, 0x6D1038}));
    const Model enemies[] = {{"Dart", EnemyDart},     {"Stinger", EnemyStinger}, {"Crab", EnemyCrab},
                             {"Gyre", EnemyGyre},     {"Urchin", EnemyUrchin},   {"Shade", EnemyShade},
                             {"Brute", EnemyBrute},   {"Moth", EnemyMoth},       {"Hammer", EnemyHammer},
                             {"Scythe", EnemyScythe}, {"Pike", EnemyPike},       {"Weaver", EnemyWeaver}};
    for (const auto& [name, build] : enemies)
        build().Save(std::string("assets/models/enemies/") + name + ".obj", "Enemy.mtl");
    // Of these enemies, only the Dart gets an icon; the bosses below each get two.
    Portrait(EnemyDart(), enemy, -28, 44).Save("assets/pictures/icons/enemies/Dart.svg");
    const Model bosses[] = {{"Overlord", BossOverlord},   {"Hive", BossHive},
                            {"Leviathan", BossLeviathan}, {"Kraken", BossKraken},
                            {"Colossus", BossColossus},   {"Phoenix", BossPhoenix},
                            {"Maelstrom", BossMaelstrom}, {"Citadel", BossCitadel}};
    for (const auto& [name, build] : bosses) {
        // Built once and used three times: for the model and for its icons in the normal and the
        // elite colours, seen from the same angle.
        const Mesh mesh = build();
        mesh.Save(std::string("assets/models/enemies/") + name + ".obj", "Enemy.mtl");
        Portrait(mesh, enemy, -24, 50, 256)
            .Save(std::string("assets/pictures/icons/enemies/") + name + ".svg");
        Portrait(mesh, elite, -24, 50, 256)
            .Save(std::string("assets/pictures/icons/enemies/") + name + "Elite.svg");
    }

    const Ramp rock{0xB3AED0, 0x6C6690, 0x443F6A, 0x262248};
    // Starts with the ship's materials, which missiles, bombs and blades use, and adds rock and
    // ore for asteroids and the spire, and surface for the globe.
    Palette things = ShipPalette(Steel, Fire, Gold);
    things.insert({{"rock", {rock, false, 5}},
                   {"ore", {{0xE4D2FF, 0x9A84DC, 0x6A52B0, 0x3A2B70}, false, 60}},
                   {"surface", {Steel, false, 20}}});
    SaveMaterials("things/Things.mtl", things);
    // Like Shot.mtl, this defines the names that Missile() uses, so the same missile can be shown
    // in another colour by changing the file.
    SaveMaterials("things/PlayerMissile.mtl", ShipPalette(Steel, Cyan, Cyan));
    // Chests and gift boxes share these names. Wood and paper are the body, bands and ribbons the
    // trim; the gift box has no lock and leaves that colour unused.
    auto box = [&](const Ramp& body, const Ramp& trim, const Ramp& lock) {
        return Palette{{"body", {body, false, 40}},
                       {"trim", {trim, false, 60}},
                       {"lock", {lock, false, 80}},
                       {"dark", {Iron, false, 10}},
                       {"glow", {Lamp, true}}};
    };
    struct Thing {
        const char* name;
        Mesh mesh;
        // Relative to the model's own folder, hence the ../ship/ for things in the ship's colours.
        const char* library;
        // Points to a palette in main(), which has to live longer than the list.
        const Palette* iconColours = nullptr;  // null: it has no icon
    };
    // The number given to Asteroid() fixes its shape, so another seed means another rock.
    // ChestSilver.mtl, ChestGold.mtl and GiftBox.mtl are written further down.
    const std::vector<Thing> list = {{"AsteroidLarge", Asteroid(4).Scaled(2), "Things.mtl"},
                                     {"AsteroidSmall", Asteroid(11), "Things.mtl"},
                                     {"AsteroidLong", Asteroid(23).Scaled(1, 0.9f, 1.7f), "Things.mtl"},
                                     {"Missile", Missile(false), "Things.mtl", &things},
                                     {"MissileHeavy", Missile(true), "Things.mtl", &things},
                                     {"Mine", Mine(), "Things.mtl"},
                                     {"Bomb", Bomb(), "Things.mtl", &things},
                                     {"Blade", Blade(), "Things.mtl"},
                                     {"Drone", Drone(), "../ship/Blue.mtl", &ship},
                                     {"Platform", Platform(), "../ship/Blue.mtl"},
                                     {"Globe", Globe(32, 16), "Things.mtl"},
                                     {"Spire", Spire(), "Things.mtl"},
                                     {"ChestSilver", Chest(), "ChestSilver.mtl"},
                                     {"ChestGold", Chest(), "ChestGold.mtl"},
                                     {"GiftBoxBody", GiftBoxBody() + GiftBoxLight(), "GiftBox.mtl"},
                                     {"GiftBoxLid", GiftBoxLid(), "GiftBox.mtl"}};
    const auto savePortrait = [](const Mesh& mesh, const Palette& palette, const std::string& name) {
        Portrait(mesh, palette, -30, 34).Save("assets/pictures/icons/things/" + name + ".svg");
    };
    for (const Thing& thing : list) {
        thing.mesh.Save(std::string("assets/models/things/") + thing.name + ".obj", thing.library);
        if (thing.iconColours) savePortrait(thing.mesh, *thing.iconColours, thing.name);
    }
    const Palette gift = box(Fire, Gold, Gold);
    // The icon shows the closed box, with the lid and without the light, unlike the model
    // GiftBoxBody, which is open and lit.
    savePortrait(GiftBoxBody() + GiftBoxLid(), gift, "GiftBox");
    SaveMaterials("things/GiftBox.mtl", gift);
    // The kinds differ only in their colours for body, trim and lock.
    const std::pair<std::string, Palette> chests[] = {{"ChestWood", box(Wood, Steel, Steel)},
                                                      {"ChestSilver", box(Silver, Steel, Gold)},
                                                      {"ChestGold", box(Gold, red, Cyan)},
                                                      {"ChestMineral", box(Jade, Gold, Pink)},
                                                      {"ChestEvent", box(Violet, Gold, Pink)}};
    for (const auto& [name, palette] : chests) {
        SaveMaterials("things/" + name + ".mtl", palette);
        // The shape is the same each time, but a model names its material file, so every kind
        // needs its own body and lid.
        OpenChest().Save("assets/models/things/" + name + "Body.obj", name + ".mtl");
        ChestLid().Save("assets/models/things/" + name + "Lid.obj", name + ".mtl");
    }

    // A whole ship, for menus.
    const Mesh whole = CockpitFalcon() + WingDelta() + JetTwin() + MachineGun() + MissileLauncher();
    // make-intro.cpp loads this picture for the take-off, so a change to these parts shows in the
    // film only after that tool has run again too.
    Portrait(whole, ship, 180, 72, 512, 3).Save("assets/pictures/icons/ships/ShipAbove.svg");
}
