/*
 * Builds meshes as lists of flat polygons, each naming its material, and turns them into OBJ text
 * or a shaded picture. Hull, Plate, Lathe and Ball pass their polygons to Mesh::Add, which
 * discards collapsed ones; Box and Nozzle are presets of Hull and Lathe. Corners run
 * counter-clockwise seen from outside, and normals, silhouettes and visibility depend on that
 * order. Portrait turns the model towards +z, strokes its outline, orders the faces with
 * FarToNear, drops the hidden ones with Seen and paints the rest.
 */
#pragma once

// Low-poly modelling for the game's ships and objects: hulls lofted through chamfered cross-sections,
// bevelled plates, lathed solids, mirrored parts. A mesh is saved as an OBJ file, and Portrait draws it as a
// picture made of its own polygons, so that an icon always shows the real model. y is up, z is forward, x is
// left.

#include <algorithm>
#include <functional>
#include <glm/glm.hpp>
#include <map>
#include <memory>
#include <tuple>

#include "Drawing.h"

namespace art {

using glm::vec2;
using glm::vec3;

class Mesh {
public:
    struct Face {
        std::vector<vec3> corners;
        std::string material;
        // Either empty or one entry per corner in the same order, since Save reads both lists with
        // one index.
        std::vector<vec2> uvs = {};
        // Sums the cross products of a fan around the first corner, so a slightly bent or concave
        // polygon still gets a sensible average direction. The winding decides the sign, and a
        // polygon without area gives the zero vector instead of a division by zero.
        vec3 Normal() const {
            vec3 sum(0);
            for (size_t i = 0; i < corners.size(); i++)
                sum += glm::cross(corners[i] - corners[0], corners[(i + 1) % corners.size()] - corners[0]);
            float length = glm::length(sum);
            return length > 1e-9f ? sum / length : vec3(0);
        }
    };
    std::vector<Face> faces;

    // Merges neighbouring corners less than 1e-4 apart. The builders rely on this: a quad of Lathe
    // that touches the axis arrives with two equal corners and is stored as a triangle.
    void Add(std::vector<vec3> corners, const std::string& material) {
        Face face{{}, material};
        for (vec3 corner : corners)
            if (face.corners.empty() || glm::distance(face.corners.back(), corner) > 1e-4f)
                face.corners.push_back(corner);
        // The outline is closed, so its last corner can also coincide with the first.
        while (face.corners.size() > 2 && glm::distance(face.corners.back(), face.corners[0]) < 1e-4f)
            face.corners.pop_back();
        if (face.corners.size() > 2 && face.Normal() != vec3(0)) faces.push_back(face);
    }
    // `other` must be a different mesh, because a vector cannot insert a range of its own
    // elements.
    Mesh& operator+=(const Mesh& other) {
        faces.insert(faces.end(), other.faces.begin(), other.faces.end());
        return *this;
    }
    Mesh operator+(const Mesh& other) const { return Mesh(*this) += other; }

    /// Transforms every point. `mirrors` must be true for a mirroring map, so that the faces' winding order
    /// is reversed.
    Mesh Mapped(const std::function<vec3(vec3)>& map, bool mirrors = false) const {
        Mesh result = *this;
        for (Face& face : result.faces) {
            for (vec3& corner : face.corners) corner = map(corner);
            if (mirrors) std::reverse(face.corners.begin(), face.corners.end());
            // Keeps each texture coordinate with its corner.
            if (mirrors) std::reverse(face.uvs.begin(), face.uvs.end());
        }
        return result;
    }
    Mesh At(float x, float y, float z) const {
        return Mapped([=](vec3 p) { return p + vec3(x, y, z); });
    }
    // Leaves the winding as it is, so an odd number of negative factors would turn the faces
    // inside out; Mirrored is the way to flip a part.
    Mesh Scaled(float x, float y, float z) const {
        return Mapped([=](vec3 p) { return p * vec3(x, y, z); });
    }
    Mesh Scaled(float f) const { return Scaled(f, f, f); }
    // Axis 0, 1 or 2 is x, y or z. The other two follow it cyclically, which makes positive angles
    // counter-clockwise when looking from the axis's positive end to the origin: Turned(1, 90) has
    // a = 2 and b = 0, and moves (0, 0, 1) to (1, 0, 0).
    Mesh Turned(int axis, float degrees) const {
        float c = std::cos(glm::radians(degrees)), s = std::sin(glm::radians(degrees));
        int a = (axis + 1) % 3, b = (axis + 2) % 3;
        return Mapped([=](vec3 p) {
            vec3 q = p;
            q[a] = p[a] * c - p[b] * s;
            q[b] = p[a] * s + p[b] * c;
            return q;
        });
    }
    Mesh Mirrored() const {
        return Mapped([](vec3 p) { return vec3(-p.x, p.y, p.z); }, true);
    }
    /// The part and its mirror image.
    Mesh Both() const { return *this + Mirrored(); }

    void Save(const std::filesystem::path& file, const std::string& library) const;

private:
    std::vector<vec3> Normals(float crease) const;
};

// ---- Building blocks ----

/// One cross-section of a hull: half its width, its top and bottom, and the size of its chamfered corners.
struct Section {
    float z, width, top, bottom, cut;
};
struct Skin {
    std::string top, shoulder, side, belly;
    Skin(const std::string& all) : top(all), shoulder(all), side(all), belly(all) {}
    // Lets a string literal stand for a Skin: C++ would not chain the two conversions, to
    // std::string and then to Skin, by itself.
    Skin(const char* all) : Skin(std::string(all)) {}
    Skin(std::string top, std::string shoulder, std::string side, std::string belly)
        : top(top), shoulder(shoulder), side(side), belly(belly) {}
};

/// A hull through these cross-sections, listed from back to front.
inline Mesh Hull(const std::vector<Section>& sections, const Skin& skin) {
    Mesh mesh;
    auto ring = [](const Section& s) {
        // Limits the chamfer so that opposite corners meet at most and never cross. With a half
        // width of 0.1 and a height of 1, a cut of 0.3 becomes 0.1 and the flat top shrinks to a
        // point, which Add then merges.
        float cut = std::min({s.cut, s.width, (s.top - s.bottom) / 2}), w = s.width;
        return std::array<vec3, 8>{vec3(w, s.bottom + cut, s.z), {w, s.top - cut, s.z},
                                   {w - cut, s.top, s.z},        {cut - w, s.top, s.z},
                                   {-w, s.top - cut, s.z},       {-w, s.bottom + cut, s.z},
                                   {cut - w, s.bottom, s.z},     {w - cut, s.bottom, s.z}};
    };
    // Strip k lies between ring corners k and k + 1, beginning with the side at +x and going over
    // the top, so this order must match that of the ring. The lower chamfers count as belly.
    const std::string* skins[8] = {&skin.side, &skin.shoulder, &skin.top,   &skin.shoulder,
                                   &skin.side, &skin.belly,    &skin.belly, &skin.belly};
    for (size_t i = 0; i + 1 < sections.size(); i++) {
        auto back = ring(sections[i]), front = ring(sections[i + 1]);
        for (int k = 0; k < 8; k++)
            mesh.Add({back[k], back[(k + 1) % 8], front[(k + 1) % 8], front[k]}, *skins[k]);
    }
    // Needs at least one section, even though the loop above accepts none.
    auto first = ring(sections.front()), last = ring(sections.back());
    // The ring runs counter-clockwise seen from +z, so the back cap takes it reversed to face -z.
    // Ends that taper to a line or a point lose their cap in Add.
    mesh.Add({first.rbegin(), first.rend()}, skin.side);
    mesh.Add({last.begin(), last.end()}, skin.side);
    return mesh;
}

/// Triangulates a counter-clockwise outline by ear clipping. Returns indices into the outline.
inline std::vector<std::array<int, 3>> Triangles(const std::vector<vec2>& outline) {
    std::vector<std::array<int, 3>> result;
    std::vector<int> left(outline.size());
    for (size_t i = 0; i < left.size(); i++) left[i] = static_cast<int>(i);
    // Twice the signed area of the triangle: positive for a left turn.
    auto turn = [](vec2 a, vec2 b, vec2 c) { return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x); };
    while (left.size() > 3) {
        size_t n = left.size(), best = n;
        for (size_t i = 0; i < n && best == n; i++) {
            vec2 a = outline[left[(i + n - 1) % n]], b = outline[left[i]], c = outline[left[(i + 1) % n]];
            bool ear = turn(a, b, c) > 1e-7f;
            for (int k : left) {
                vec2 p = outline[k];
                // A corner inside the triangle or on its border blocks the ear. Comparing
                // positions, not indices, keeps repeated points of the outline from blocking their
                // own corner.
                if (ear && p != a && p != b && p != c && turn(a, b, p) >= 0 && turn(b, c, p) >= 0 &&
                    turn(c, a, p) >= 0)
                    ear = false;
            }
            if (ear) best = i;
        }
        // Without a proper ear, as when all remaining points lie on one line, the first corner is
        // clipped anyway, so that the loop always ends.
        if (best == n) best = 0;
        result.push_back({left[(best + n - 1) % n], left[best], left[(best + 1) % n]});
        left.erase(left.begin() + static_cast<long>(best));
    }
    // The outline must have at least three points; n points give n - 2 triangles.
    result.push_back({left[0], left[1], left[2]});
    return result;
}

struct PlateSkin {
    std::string top, edge, bottom;
};

/// A plate with this outline (x, z) seen from above, and bevelled upper and lower edges.
inline Mesh Plate(std::vector<vec2> outline, float thick, float bevel, const PlateSkin& skin) {
    float area = 0;
    size_t n = outline.size();
    for (size_t i = 0; i < n; i++)
        area += outline[i].x * outline[(i + 1) % n].y - outline[(i + 1) % n].x * outline[i].y;
    // The signed area is negative for a clockwise outline. Both Triangles and the inward
    // directions below need it counter-clockwise.
    if (area < 0) std::reverse(outline.begin(), outline.end());
    std::vector<vec2> inner(n);
    for (size_t i = 0; i < n; i++) {
        // Neighbouring points must differ, since a zero-length edge has no direction.
        vec2 a = glm::normalize(outline[i] - outline[(i + n - 1) % n]),
             b = glm::normalize(outline[(i + 1) % n] - outline[i]);
        vec2 inward = vec2(-a.y, a.x) + vec2(-b.y, b.x);
        // Dividing by this moves both adjoining edges inwards by exactly `bevel`: at a right angle
        // it is 1, and the point moves by `bevel` along both axes. The lower limit of 0.35 keeps
        // the points of sharp corners from moving further than about 2.4 times the bevel.
        float length = std::max(0.35f, glm::dot(inward, vec2(-a.y, a.x)));
        inner[i] = outline[i] + inward * (bevel / length);
    }
    Mesh mesh;
    float half = thick / 2;
    auto up = [](vec2 p, float y) { return vec3(p.x, y, p.y); };
    // Counter-clockwise in (x, z) faces down in this coordinate system, so the upper triangles are
    // reversed and the lower ones are not.
    for (const auto& t : Triangles(inner)) {
        mesh.Add({up(inner[t[2]], half), up(inner[t[1]], half), up(inner[t[0]], half)}, skin.top);
        mesh.Add({up(inner[t[0]], -half), up(inner[t[1]], -half), up(inner[t[2]], -half)}, skin.bottom);
    }
    for (size_t i = 0; i < n; i++) {
        size_t k = (i + 1) % n;
        // The outline itself lies at y = 0 and the inset one at both surfaces, so the plate is
        // widest at half its thickness and has no upright wall.
        mesh.Add({up(outline[i], 0), up(inner[i], half), up(inner[k], half), up(outline[k], 0)}, skin.edge);
        mesh.Add({up(outline[k], 0), up(inner[k], -half), up(inner[i], -half), up(outline[i], 0)},
                 skin.bottom);
    }
    return mesh;
}

struct Step {
    float z, radius;
    std::string material = "";  // up to the next step; empty: as before
};

/// Rotates a profile around the z axis. The profile is listed from back to front; steps that go backwards
/// make hollows.
inline Mesh Lathe(const std::vector<Step>& profile, int sides, float turn = 0) {
    Mesh mesh;
    std::string material = "main";
    auto at = [&](const Step& t, int i) {
        float a = glm::radians(turn + 360.0f * static_cast<float>(i) / static_cast<float>(sides));
        return vec3(std::cos(a) * t.radius, std::sin(a) * t.radius, t.z);
    };
    for (size_t k = 0; k + 1 < profile.size(); k++) {
        if (!profile[k].material.empty()) material = profile[k].material;
        // Where z grows, the quads face away from the axis; where it falls, they face the axis, as
        // the inside of a hollow must. The ends stay open unless the profile starts and ends at
        // radius 0.
        for (int i = 0; i < sides; i++)
            mesh.Add(
                {at(profile[k], i), at(profile[k], i + 1), at(profile[k + 1], i + 1), at(profile[k + 1], i)},
                material);
    }
    return mesh;
}

/// A jet's nozzle behind z = 0, with a glowing inside.
inline Mesh Nozzle(float radius, float length, int sides = 12) {
    // Starts on the axis deep inside, runs backwards along the inner wall to the rim at -length,
    // then forwards along the outside, and closes at length / 4, in front of z = 0. The half-step
    // turn puts the middle of a flat side, not a corner, on the x axis.
    return Lathe({{-length * 0.7f, 0, "glow"},
                  {-length * 0.78f, radius * 0.72f, "dark"},
                  {-length, radius * 0.8f, "metal"},
                  {-length, radius, "metal"},
                  {-length * 0.62f, radius * 1.05f, "dark"},
                  {-length * 0.5f, radius * 0.9f, "main"},
                  {0, radius * 0.96f, "main"},
                  {length * 0.25f, radius * 0.7f, "dark"},
                  {length * 0.25f, 0}},
                 sides, 180.0f / static_cast<float>(sides));
}

inline Mesh Box(vec3 size, float cut, const Skin& skin) {
    // At most half of each dimension, so that the four sections below stay in order from back to
    // front. For a size of (2, 1, 4) and a cut of 0.1 they lie at z = -2, -1.9, 1.9 and 2, the
    // outer two with a half width of 0.9 instead of 1.
    float c = std::min({cut, size.x / 2, size.y / 2, size.z / 2});
    float w = size.x / 2, h = size.y / 2, l = size.z / 2;
    return Hull({{-l, w - c, h - c, c - h, c},
                 {c - l, w, h, -h, c},
                 {l - c, w, h, -h, c},
                 {l, w - c, h - c, c - h, c}},
                skin);
}

/// A subdivided icosahedron. `shape` returns the radius for each direction.
inline Mesh Ball(
    int detail, const std::string& material,
    const std::function<float(vec3)>& shape = [](vec3) { return 1.0f; }) {
    const float g = 1.618034f;
    const std::vector<vec3> p = {{-1, g, 0},  {1, g, 0},  {-1, -g, 0}, {1, -g, 0}, {0, -1, g},  {0, 1, g},
                                 {0, -1, -g}, {0, 1, -g}, {g, 0, -1},  {g, 0, 1},  {-g, 0, -1}, {-g, 0, 1}};
    const int t[20][3] = {{0, 11, 5},  {0, 5, 1},  {0, 1, 7},  {0, 7, 10}, {0, 10, 11}, {1, 5, 9}, {5, 11, 4},
                          {11, 10, 2}, {10, 7, 6}, {7, 1, 8},  {3, 9, 4},  {3, 4, 2},   {3, 2, 6}, {3, 6, 8},
                          {3, 8, 9},   {4, 9, 5},  {2, 4, 11}, {6, 2, 10}, {8, 6, 7},   {9, 8, 1}};
    Mesh mesh;
    // Each level splits a triangle into four, giving 20 * 4^detail faces: 320 for a detail of 2.
    // Midpoints are pushed out to the unit sphere, and `shape` is applied only at the last level,
    // so it receives unit directions. It must return the same radius for the same direction, or
    // neighbouring faces would come apart.
    std::function<void(vec3, vec3, vec3, int)> split = [&](vec3 a, vec3 b, vec3 c, int level) {
        if (!level) return mesh.Add({a * shape(a), b * shape(b), c * shape(c)}, material);
        vec3 ab = glm::normalize(a + b), bc = glm::normalize(b + c), ca = glm::normalize(c + a);
        split(a, ab, ca, level - 1);
        split(b, bc, ab, level - 1);
        split(c, ca, bc, level - 1);
        split(ab, bc, ca, level - 1);
    };
    for (const auto& f : t)
        split(glm::normalize(p[f[0]]), glm::normalize(p[f[1]]), glm::normalize(p[f[2]]), detail);
    return mesh;
}

// ---- Saving ----

/// A normal for each corner of each face: averaged over the faces around it whose angle to this face is below
/// `crease` degrees, so that sharp edges stay sharp.
inline std::vector<vec3> Mesh::Normals(float crease) const {
    // Rounds to thousandths, so that corners of different faces that differ by rounding errors
    // usually count as one point.
    auto key = [](vec3 p) {
        return std::tuple(std::lround(p.x * 1000), std::lround(p.y * 1000), std::lround(p.z * 1000));
    };
    std::map<std::tuple<long, long, long>, std::vector<size_t>> around;
    std::vector<vec3> flat;
    for (size_t i = 0; i < faces.size(); i++) {
        flat.push_back(faces[i].Normal());
        for (vec3 corner : faces[i].corners) around[key(corner)].push_back(i);
    }
    std::vector<vec3> normals;
    float limit = std::cos(glm::radians(crease));
    for (size_t i = 0; i < faces.size(); i++)
        for (vec3 corner : faces[i].corners) {
            vec3 sum(0);
            // The face itself is in this list too. With the 33 degrees that Save uses, the sides
            // of a 12-sided cylinder, 30 degrees apart, blend smoothly, while those of an 8-sided
            // one, 45 degrees apart, stay flat.
            for (size_t other : around[key(corner)])
                if (glm::dot(flat[i], flat[other]) > limit) sum += flat[other];
            normals.push_back(glm::normalize(sum));
        }
    return normals;
}

inline void Mesh::Save(const std::filesystem::path& file, const std::string& library) const {
    std::vector<std::string> lists[3], materials;
    std::map<std::string, int> known[3];
    // Returns the number of a line in its list and adds it if it is new, so that equal positions,
    // texture coordinates and normals are written once. OBJ counts from 1.
    auto index = [&](int list, const std::string& text) {
        auto [place, isNew] = known[list].try_emplace(text, static_cast<int>(lists[list].size()) + 1);
        if (isNew) lists[list].push_back(text);
        return std::to_string(place->second);
    };
    auto text = [](vec3 v) { return Digits(v.x, 3) + " " + Digits(v.y, 3) + " " + Digits(v.z, 3); };
    std::map<std::string, std::string> groups;
    std::vector<vec3> normals = Normals(33);
    // Runs on across all faces, in the order in which Normals lists its results.
    size_t corner = 0;
    for (const Face& face : faces) {
        if (!groups.count(face.material)) materials.push_back(face.material);
        std::vector<std::string> corners;
        for (size_t i = 0; i < face.corners.size(); i++, corner++)
            corners.push_back(index(0, text(face.corners[i])) + "/" +
                              (face.uvs.empty()
                                   ? ""
                                   : index(1, Digits(face.uvs[i].x, 4) + " " + Digits(face.uvs[i].y, 4))) +
                              "/" + index(2, text(normals[corner])));
        // Splits the face into a fan around its first corner, which suits convex faces; Plate
        // therefore triangulates its outline beforehand.
        for (size_t i = 2; i < corners.size(); i++)
            groups[face.material] += "f " + corners[0] + " " + corners[i - 1] + " " + corners[i] + "\n";
    }
    std::filesystem::create_directories(file.parent_path());
    std::ofstream out(file, std::ios::binary);
    out << "mtllib " << library << "\n";
    const char* names[] = {"v ", "vt ", "vn "};
    for (int list = 0; list < 3; list++)
        for (const std::string& line : lists[list]) out << names[list] << line << "\n";
    for (const std::string& material : materials) out << "usemtl " << material << "\n" << groups[material];
}

// ---- Portraits ----

struct Paint {
    Ramp ramp;
    bool shines = false;
    float gloss = 20;
};
using Palette = std::map<std::string, Paint>;

/// Sorts faces from far to near with a BSP tree, which splits faces that intersect others.
class FarToNear {
public:
    explicit FarToNear(const std::vector<Mesh::Face>& faces) : root(Build(faces)) {}
    template <class F>
    void Visit(vec3 towardsEye, F visit) const {
        // Takes a direction, not a position: the view has no perspective.
        Walk(root.get(), towardsEye, visit);
    }

private:
    struct Node {
        vec3 normal;
        std::vector<Mesh::Face> faces;
        std::unique_ptr<Node> front, back;
    };
    /// On which sides of a plane a face has corners.
    struct Sides {
        bool front = false, back = false;
        Sides(const Mesh::Face& face, vec3 normal, float distance) {
            for (vec3 corner : face.corners) {
                float d = glm::dot(normal, corner) - distance;
                // Corners within this tolerance count as lying on the plane, so faces that merely
                // touch it are not cut.
                front |= d > Close;
                back |= d < -Close;
            }
        }
    };
    static constexpr float Close = 2e-3f;

    // Keeps the part of a face in front of the plane (side = 1) or behind it (side = -1), adding a
    // corner wherever an edge crosses. For distances of 1 and -3 that is a quarter of the way
    // along the edge. Texture coordinates are dropped.
    static Mesh::Face Cut(const Mesh::Face& face, vec3 normal, float distance, float side) {
        Mesh::Face part{{}, face.material};
        for (size_t i = 0; i < face.corners.size(); i++) {
            vec3 a = face.corners[i], b = face.corners[(i + 1) % face.corners.size()];
            float da = side * (glm::dot(normal, a) - distance), db = side * (glm::dot(normal, b) - distance);
            if (da >= 0) part.corners.push_back(a);
            if ((da > 0 && db < 0) || (da < 0 && db > 0))
                part.corners.push_back(a + (b - a) * (da / (da - db)));
        }
        return part;
    }
    static std::unique_ptr<Node> Build(const std::vector<Mesh::Face>& faces) {
        if (faces.empty()) return nullptr;
        // Of some faces' planes, choose one that splits few other faces and has about as many on each side.
        size_t best = 0, bestCuts = faces.size() * 9;
        // Tries every face below 48 and a regular sample above: every fourth of 100.
        for (size_t k = 0; k < faces.size(); k += std::max<size_t>(1, faces.size() / 24)) {
            vec3 normal = faces[k].Normal();
            float distance = glm::dot(normal, faces[k].corners[0]);
            size_t cuts = 0, front = 0, back = 0;
            for (const Mesh::Face& face : faces) {
                Sides sides(face, normal, distance);
                cuts += sides.front && sides.back;
                front += sides.front;
                back += sides.back;
            }
            // From here on this is a cost, in which one split weighs as much as an imbalance of
            // six faces: 2 splits with 10 faces in front and 7 behind cost 15. It cannot reach the
            // starting value of nine per face, so a plane is always chosen.
            cuts = cuts * 6 + (front > back ? front - back : back - front);
            if (cuts < bestCuts) bestCuts = cuts, best = k;
        }
        auto node = std::make_unique<Node>();
        node->normal = faces[best].Normal();
        float distance = glm::dot(node->normal, faces[best].corners[0]);
        std::vector<Mesh::Face> front, back;
        for (size_t i = 0; i < faces.size(); i++) {
            Sides sides(faces[i], node->normal, distance);
            // The chosen face stays here whatever rounding says about its corners, so both
            // remaining lists are shorter than the input and the recursion ends. Faces in the same
            // plane keep their input order, and later ones are painted over earlier ones.
            if (i == best || (!sides.front && !sides.back))
                node->faces.push_back(faces[i]);
            else if (!sides.back)
                front.push_back(faces[i]);
            else if (!sides.front)
                back.push_back(faces[i]);
            else {
                front.push_back(Cut(faces[i], node->normal, distance, 1));
                back.push_back(Cut(faces[i], node->normal, distance, -1));
            }
        }
        node->front = Build(front);
        node->back = Build(back);
        return node;
    }
    template <class F>
    static void Walk(const Node* node, vec3 eye, F& visit) {
        if (!node) return;
        // What lies on the far side of the plane is visited first, then the faces in the plane,
        // then the near side.
        bool inFront = glm::dot(node->normal, eye) > 0;
        Walk(inFront ? node->back.get() : node->front.get(), eye, visit);
        for (const Mesh::Face& face : node->faces) visit(face);
        Walk(inFront ? node->front.get() : node->back.get(), eye, visit);
    }
    std::unique_ptr<Node> root;
};

/// Which faces remain visible when they are painted in this order and seen along -z.
inline std::vector<bool> Seen(const std::vector<Mesh::Face>& faces, vec2 low, vec2 high) {
    const int size = 700;
    // The index of the last face painted on each pixel, or -1.
    std::vector<int> pixels(size * size, -1);
    float scale = (size - 1) / std::max(high.x - low.x, high.y - low.y);
    for (size_t i = 0; i < faces.size(); i++)
        for (size_t k = 2; k < faces[i].corners.size(); k++) {
            vec2 a = (vec2(faces[i].corners[0]) - low) * scale,
                 b = (vec2(faces[i].corners[k - 1]) - low) * scale,
                 c = (vec2(faces[i].corners[k]) - low) * scale;
            auto edge = [](vec2 p, vec2 q, vec2 r) {
                return (q.x - p.x) * (r.y - p.y) - (q.y - p.y) * (r.x - p.x);
            };
            vec2 least = glm::floor(glm::min(a, glm::min(b, c))),
                 most = glm::ceil(glm::max(a, glm::max(b, c)));
            for (int y = std::max(0, static_cast<int>(least.y));
                 y <= std::min(size - 1, static_cast<int>(most.y)); y++)
                for (int x = std::max(0, static_cast<int>(least.x));
                     x <= std::min(size - 1, static_cast<int>(most.x)); x++) {
                    vec2 p(x, y);
                    // Accepts only triangles that are counter-clockwise in this view, borders
                    // included. A face that covers no pixel's centre counts as hidden.
                    if (edge(a, b, p) >= 0 && edge(b, c, p) >= 0 && edge(c, a, p) >= 0)
                        pixels[y * size + x] = static_cast<int>(i);
                }
        }
    std::vector<bool> seen(faces.size());
    for (int pixel : pixels)
        if (pixel >= 0) seen[pixel] = true;
    return seen;
}

/// Draws the model, scaled to fill the picture. yaw rotates it around the vertical axis; pitch tilts the view
/// down.
inline Picture Portrait(const Mesh& model, const Palette& palette, float yaw, float pitch, double size = 128,
                        double outline = 8) {
    // Yaw comes first, so that it turns the model around its own upright axis before the view is
    // tilted.
    Mesh mesh = model.Turned(1, yaw).Turned(0, pitch);  // now seen along -z
    Picture picture(size, size);
    vec2 low(1e9f), high(-1e9f);
    for (const Mesh::Face& face : mesh.faces)
        for (vec3 p : face.corners) low = glm::min(low, vec2(p)), high = glm::max(high, vec2(p));
    // The larger dimension fills 88% of the picture, which leaves a margin of 6% on either side.
    double scale = size * 0.88 / std::max(high.x - low.x, high.y - low.y);
    vec2 middle = (low + high) * 0.5f;
    auto place = [&](vec3 p) {
        return Point{size / 2 + (p.x - middle.x) * scale, size / 2 - (p.y - middle.y) * scale};
    };
    auto shape = [&](const Mesh::Face& face) {
        std::vector<Point> points;
        for (vec3 p : face.corners) points.push_back(place(p));
        return Polygon(points);
    };

    // The edges of the silhouette are drawn first, as a dark outline.
    std::map<std::array<long, 6>, int> edges;
    std::map<std::array<long, 6>, std::array<Point, 2>> lines;
    for (const Mesh::Face& face : mesh.faces) {
        if (face.Normal().z <= 0) continue;
        for (size_t i = 0; i < face.corners.size(); i++) {
            vec3 a = face.corners[i], b = face.corners[(i + 1) % face.corners.size()];
            std::array<long, 6> key;
            // Neighbouring faces run along their common edge in opposite directions; sorting the
            // ends gives both the same key.
            bool swap = std::tie(a.x, a.y, a.z) > std::tie(b.x, b.y, b.z);
            for (int k = 0; k < 3; k++)
                key[k] = std::lround((swap ? b : a)[k] * 500),
                key[k + 3] = std::lround((swap ? a : b)[k] * 500);
            edges[key]++;
            lines[key] = {place(a), place(b)};
        }
    }
    Path silhouette;
    // An edge shared by two faces turned to the viewer was counted twice and lies inside the
    // shape. A count of one means that the surface ends or turns away there. Such edges within the
    // picture are stroked as well, but faces painted later cover them.
    for (const auto& [key, count] : edges)
        if (count == 1) silhouette = silhouette + Line({lines[key][0], lines[key][1]});
    picture.Stroke(silhouette, Ink, size / 128 * outline);

    // Fixed relative to the viewer, since the mesh is already turned: light comes from the upper
    // left at any yaw.
    const vec3 sun = glm::normalize(vec3(-0.5f, 0.85f, 0.55f));
    std::vector<Mesh::Face> visible, sorted;
    for (const Mesh::Face& face : mesh.faces)
        if (face.Normal().z > 0.001f) visible.push_back(face);
    FarToNear(visible).Visit(vec3(0, 0, 1), [&](const Mesh::Face& face) { sorted.push_back(face); });
    std::vector<bool> seen = Seen(sorted, low, high);
    for (size_t i = 0; i < sorted.size(); i++) {
        if (!seen[i]) continue;
        vec3 normal = sorted[i].Normal();
        // Throws if a visible face's material is missing from the palette.
        const Paint& paint = palette.at(sorted[i].material);
        double light = 0.5 + 0.5 * glm::dot(normal, sun);
        const Ramp& r = paint.ramp;
        // The three bands meet at r.dark for 0.5 and at r.main for 0.86, so the shade has no
        // jumps. A face turned straight to the viewer has a light of about 0.74 and lies about two
        // thirds of the way from dark to main.
        Colour colour = light > 0.86  ? Mix(r.main, r.light, (light - 0.86) / 0.14 * 0.7)
                        : light > 0.5 ? Mix(r.dark, r.main, (light - 0.5) / 0.36)
                                      : Mix(r.deep, r.dark, std::max(0.0, light - 0.1) / 0.4);
        // Shining materials ignore the sun and brighten the more they face the viewer.
        if (paint.shines) colour = Mix(r.main, r.light, 0.2 + 0.6 * normal.z);
        picture.Tile(shape(sorted[i]), colour);
    }
    return picture;
}

}  // namespace art
