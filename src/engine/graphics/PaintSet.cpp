/*
 * Reads sets of paints from .mtl text and finds paints in them by name. AssetTraits ties the
 * loader to its folder and file ending; the loader goes line by line, where "newmtl" starts a
 * paint and the lines after it fill in the latest one.
 */
#include "engine/graphics/PaintSet.h"

#include <fstream>
#include <sstream>

namespace engine {

namespace {

std::shared_ptr<Asset> LoadPaints(const std::string& file, const std::string& path, Faults& faults) {
    const auto set = std::make_shared<PaintSet>();
    std::ifstream stream(file);
    int line = 0;
    for (std::string text; std::getline(stream, text);) {
        ++line;
        std::istringstream rest(text);
        std::string word;
        if (!(rest >> word) || word[0] == '#') continue;
        const auto readColor = [&](glm::vec3& color) { rest >> color.r >> color.g >> color.b; };
        if (word == "newmtl") {
            rest >> set->paints.emplace_back().name;
            continue;
        }
        glm::vec3 shine(0);
        // A value without a paint to belong to ends the loading, while missing numbers below are
        // only noted and reading goes on.
        if (set->paints.empty()) {
            faults.push_back({"models/" + path + ".mtl", line, "a paint begins with \"newmtl NAME\""});
            return nullptr;
        }
        Paint& paint = set->paints.back();
        if (word == "Kd") readColor(paint.color);
        if (word == "Ke") readColor(paint.glow);
        // Only one strength is kept of the three: 0.2 0.4 0.6 gives 0.4.
        if (word == "Ks") readColor(shine), paint.shine = (shine.r + shine.g + shine.b) / 3;
        if (word == "Ns") rest >> paint.polish;
        // Words not handled above read nothing more, so they pass without a fault.
        if (!rest) faults.push_back({"models/" + path + ".mtl", line, "numbers are missing here"});
    }
    return set;
}

}  // namespace

const AssetClass& AssetTraits<PaintSet>::Class() {
    static const AssetClass type{"set of paints", "models/", {".mtl"}, LoadPaints};
    return type;
}

const Paint* PaintSet::Find(const std::string& name) const {
    // The first of several paints with the same name wins.
    for (const Paint& paint : paints)
        if (paint.name == name) return &paint;
    return nullptr;
}

}  // namespace engine
