#pragma once

// Reads text models in the common .obj form: points (with colours, if there are any), faces with any number
// of corners, named paints, and "s 1" for round parts. Faces without "s" stay flat. Normals that the file
// lacks are computed here. In a file without normals, the corners of each face must run clockwise as seen
// from outside in the scene, or the model gets no outline.

#include <array>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/graphics/Mesh.h"

namespace engine {

class ModelReader {
public:
    ModelReader(std::string path, Faults& faults) : faults(faults), path(std::move(path)) {}

    /// None, with a fault, when the file can't be read or holds no face.
    std::shared_ptr<Mesh> Read(const std::string& file);

private:
    struct Corner {
        int point = 0, onTexture = 0, normal = 0;  // from 1; 0 for none
    };

    void ReadStatement(std::string_view word, std::istream& rest);
    void ReadPoint(std::istream& rest);
    void ReadFace(std::istream& rest);
    bool ReadCorner(std::string_view text, Corner& corner);
    void ChoosePaint(const std::string& name);
    void SmoothNormals();
    void Report(const std::string& what);

    Faults& faults;
    std::shared_ptr<Mesh> mesh = std::make_shared<Mesh>();
    std::string path;
    int line = 0;

    std::vector<glm::vec3> points;
    std::vector<uint32_t> colors;
    std::vector<glm::vec2> onTexture;
    std::vector<glm::vec3> normals;
    uint32_t paint = 0;
    uint64_t roundPart = 0;  // the number after "s"; 0 for flat faces
    std::unordered_map<uint64_t, glm::vec3> roundNormals;
    std::vector<uint64_t> roundCorners;  // for each vertex its key in roundNormals; 0 for none
    std::vector<int> pointOf;            // for each vertex its point, from 1
};

}  // namespace engine
