/*
 * Builds a mesh from a text model, one statement per line. Points, texture places and normals are
 * collected in lists, and each face copies what its corners refer to into vertices of its own, so
 * vertices aren't shared between faces. Read() calls SmoothNormals() last, because a round normal
 * is the sum over faces that may stand anywhere in the file. Faults are reported with the current
 * line and reading goes on. A reader holds the state of one model, so each file needs a new one.
 */
#include "engine/graphics/ModelReader.h"

#include <algorithm>
#include <charconv>
#include <filesystem>
#include <fstream>
#include <glm/geometric.hpp>
#include <glm/gtc/packing.hpp>
#include <glm/packing.hpp>
#include <sstream>

namespace engine {

namespace {

/// Turns an index of the file, such as 3, or -1 for the last element so far, into one from 1 on. 0 when there
/// is no such element.
int Resolve(int index, size_t count) {
    const int last = static_cast<int>(count);
    // With 5 elements, -1 becomes 5 and -5 becomes 1, while -6 becomes 0 and is refused.
    if (index < 0) index += last + 1;
    return index > 0 && index <= last ? index : 0;
}

}  // namespace

void ModelReader::Report(const std::string& what) {
    faults.push_back({"models/" + path + ".obj", line, what});
}

std::shared_ptr<Mesh> ModelReader::Read(const std::string& file) {
    std::ifstream stream(file);
    std::string text;
    while (std::getline(stream, text)) {
        // Blank lines and comments count too, so that faults name the right line.
        ++line;
        std::istringstream rest(text);
        std::string word;
        if (rest >> word && word[0] != '#') ReadStatement(word, rest);
    }
    // A file that can't be opened ends up here as well, as the loop above never runs.
    if (mesh->triangles.empty()) {
        Report("this model has no faces");
        return nullptr;
    }
    SmoothNormals();
    return mesh;
}

void ModelReader::ReadStatement(std::string_view word, std::istream& rest) {
    if (word == "v") return ReadPoint(rest);
    if (word == "f") return ReadFace(rest);
    std::string name;
    if (word == "vt") {
        glm::vec2& place = onTexture.emplace_back(0);
        rest >> place.x >> place.y;
    } else if (word == "vn") {
        glm::vec3& normal = normals.emplace_back(0);
        rest >> normal.x >> normal.y >> normal.z;
    } else if (word == "usemtl") {
        rest >> name;
        ChoosePaint(name);
    } else if (word == "mtllib") {
        rest >> name;
        // Seen from the model's own folder, such as "../ship/Blue.mtl".
        const std::filesystem::path set = std::filesystem::path(path).parent_path() / name;
        // For the model "red/Hull", "../ship/Blue.mtl" becomes "ship/Blue".
        mesh->paints = Assets::TryLoad<PaintSet>(set.lexically_normal().replace_extension());
        if (!mesh->paints) Report("there is no set of paints \"" + name + "\"");
    } else if (word == "s") {
        // A bare "s" would leave the old number in place, so it is cleared here.
        if (!(rest >> roundPart)) roundPart = 0;  // "off"
    } else if (word != "o" && word != "g") {
        Report("\"" + std::string(word) + "\" is not known in models");
    }
}

void ModelReader::ReadPoint(std::istream& rest) {
    glm::vec3 point(0), color(1);
    if (!(rest >> point.x >> point.y >> point.z)) Report("a point has three numbers");
    // Even a faulty point is added, or the indices of later faces would be off by one.
    points.push_back(point);
    const bool hasColor = static_cast<bool>(rest >> color.x >> color.y >> color.z);
    // One colour per point, white without three numbers, so that both lists share their indices.
    colors.push_back(hasColor ? glm::packUnorm4x8(glm::vec4(color, 1)) : 0xffffffff);
}

bool ModelReader::ReadCorner(std::string_view text, Corner& corner) {
    int* const parts[] = {&corner.point, &corner.onTexture, &corner.normal};
    const size_t counts[] = {points.size(), onTexture.size(), normals.size()};
    const char* at = text.data();
    const char* const end = at + text.size();
    // Takes "7", "7/2", "7//5" and "7/2/5". An empty part keeps its 0.
    for (int part = 0; part < 3 && at < end; ++part) {
        if (*at != '/') {
            int index = 0;
            const auto [next, error] = std::from_chars(at, end, index);
            *parts[part] = Resolve(index, counts[part]);
            if (error != std::errc() || *parts[part] == 0) return false;
            at = next;
        }
        if (at < end && *at++ != '/') return false;
    }
    return corner.point != 0 && at == end;
}

void ModelReader::ReadFace(std::istream& rest) {
    std::vector<Corner> corners;
    // All corners are checked before the mesh is touched, so a bad face leaves nothing behind.
    for (std::string text; rest >> text;)
        if (!ReadCorner(text, corners.emplace_back()))
            return Report("\"" + text + "\" is no corner of this model");
    if (corners.size() < 3) return Report("a face has three corners or more");

    glm::vec3 flat(0);  // the face's normal; also right for faces that aren't quite flat
    for (size_t i = 0; i < corners.size(); ++i) {
        const glm::vec3& here = points[size_t(corners[i].point) - 1];
        const glm::vec3& next = points[size_t(corners[(i + 1) % corners.size()].point) - 1];
        // The sum doesn't depend on where the origin lies. Its length is twice the face's area, so
        // large faces weigh more in round normals.
        flat += glm::cross(here, next);
    }
    const auto first = static_cast<uint32_t>(mesh->vertices.size());
    for (const Corner& corner : corners) {
        Mesh::Vertex& vertex = mesh->vertices.emplace_back();
        vertex.position = points[size_t(corner.point) - 1];
        vertex.color = colors[size_t(corner.point) - 1];
        vertex.paint = paint;
        if (corner.onTexture) vertex.onTexture = onTexture[size_t(corner.onTexture) - 1];
        vertex.normal = corner.normal ? normals[size_t(corner.normal) - 1] : flat;
        mesh->bounds.Add(vertex.position);

        const bool isRound = roundPart != 0 && corner.normal == 0;
        // The part's number fills the upper half and the point the lower. Faces of different round
        // parts that meet at a point thus keep a crease between them.
        const uint64_t round = isRound ? roundPart << 32 | uint64_t(corner.point) : 0;
        // This list and pointOf grow with every vertex, since SmoothNormals() looks them up by the
        // vertex's index.
        roundCorners.push_back(round);
        pointOf.push_back(corner.point);
        if (isRound) roundNormals.try_emplace(round, 0).first->second += flat;
    }
    // A fan around the first corner: four corners give 0, 1, 2 and 0, 2, 3. This suits convex
    // faces.
    for (uint32_t i = 2; i < corners.size(); ++i)
        for (const uint32_t corner : {0u, i - 1, i}) mesh->triangles.push_back(first + corner);
}

void ModelReader::SmoothNormals() {
    // One more than there are points, as these count from 1.
    std::vector<glm::vec3> outward(points.size() + 1, glm::vec3(0));
    for (size_t i = 0; i < mesh->vertices.size(); ++i) {
        glm::vec3& normal = mesh->vertices[i].normal;
        if (roundCorners[i] != 0) normal = roundNormals[roundCorners[i]];
        const float length = glm::length(normal);
        // A face without area has no direction, so its normal points up instead of dividing by
        // zero.
        normal = length > 0 ? normal / length : glm::vec3(0, 1, 0);
        outward[size_t(pointOf[i])] += normal;
    }
    // A second pass, because a point's sum is complete only after all vertices have been added.
    // Vertices at one point get the same direction, even across hard edges.
    for (size_t i = 0; i < mesh->vertices.size(); ++i) {
        const glm::vec3 sum = outward[size_t(pointOf[i])];
        // Where normals cancel out, the lower limit prevents a division by zero.
        const glm::vec3 direction = sum / std::max(glm::length(sum), 1e-4f);
        mesh->vertices[i].outward = glm::packSnorm3x10_1x2(glm::vec4(direction, 0));
    }
}

void ModelReader::ChoosePaint(const std::string& name) {
    std::vector<std::string>& names = mesh->paintNames;
    const auto known = std::find(names.begin(), names.end(), name);
    // For a new name this is the list's size, the very place where push_back puts it.
    paint = static_cast<uint32_t>(known - names.begin());
    if (known != names.end()) return;
    if (names.size() == Mesh::kMostPaints) return Report("a model can have 16 paints");
    names.push_back(name);
}

}  // namespace engine
