/*
 * Loads shaders from text files and builds their programs when they are first used. The first line
 * of a file holds settings, which Build turns into constants in front of the shader's own text.
 * After linking, Build records where the uniforms are, so that the renderer can set them without
 * looking up names.
 */
#include "engine/graphics/Shader.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <sstream>
#include <unordered_map>

#include "engine/graphics/ShaderTexts.h"

namespace engine {

namespace {

const char* const kPaintNothing = "void Paint(inout Surface s) {}\n";

/// Reads one word of a shader's first line; false when it means nothing.
bool ApplySetting(const std::string& word, Shader::Settings& settings) {
    if (word == "lit")
        settings.isLit = true;
    else if (word == "fog")
        settings.hasFog = true;
    else if (word == "depth")
        settings.hidesWhatLiesBehind = true;
    else if (word == "blend=alpha")
        settings.blend = Blend::Alpha;
    else if (word == "blend=glow")
        settings.blend = Blend::Glow;
    else
        return false;
    return true;
}

std::shared_ptr<Asset> LoadShader(const std::string& file, const std::string& path, Faults& faults) {
    const std::string text = ReadTextFile(file).value_or("");
    const std::string name = "shaders/" + path + ".glsl";
    std::istringstream words(text.substr(0, text.find('\n')));
    std::string word;
    words >> word;
    // A file that can't be read counts as empty text and ends here as well.
    if (word != "//!") {
        faults.push_back({name, 1, "a shader begins with \"//!\" and its settings"});
        return nullptr;
    }
    Shader::Settings settings;
    settings.hidesWhatLiesBehind = false;
    std::string body = text.substr(std::min(text.size(), text.find('\n')));
    while (words >> word) {
        // Takes the rest of the line as the path, spaces included, so other settings have to stand
        // before it. Only the text of the other shader is taken over, not its settings.
        if (word.starts_with("like=")) {
            std::string rest;
            std::getline(words, rest);
            const auto base = Assets::Load<Shader>(word.substr(5) + rest);
            if (!base) return nullptr;
            body = base->text;
        } else if (!ApplySetting(word, settings)) {
            faults.push_back({name, 1, "\"" + word + "\" is no setting of a shader"});
        }
    }
    if (settings.blend == Blend::Solid) settings.hidesWhatLiesBehind = true;
    if (body.find("Paint(") == std::string::npos) body += kPaintNothing;
    return std::make_shared<Shader>(body, settings);
}

}  // namespace

const AssetClass& AssetTraits<Shader>::Class() {
    static const AssetClass type{"shader", "shaders/", {".glsl"}, LoadShader};
    return type;
}

int ShaderValueId(const std::string& name) {
    static std::unordered_map<std::string, int> ids;
    // A new name gets the count of names so far: 0, then 1 and so on. A known name keeps its
    // number.
    return ids.try_emplace(name, static_cast<int>(ids.size())).first->second;
}

const std::shared_ptr<Shader>& Shader::Standard() {
    static const auto standard =
        std::make_shared<Shader>(kPaintNothing, Settings{Blend::Solid, true, true, true});
    return standard;
}

bool Shader::Use() {
    // Remembers the context in which building failed, so that a broken shader isn't compiled again
    // for each draw, but gets another try in a new context.
    if (!program.IsMade() && brokenIn != GpuContext::Current() && !Build()) brokenIn = GpuContext::Current();
    if (!program.IsMade() || brokenIn == GpuContext::Current()) return false;
    glUseProgram(program.Get());
    return true;
}

bool Shader::Build() {
    std::string fragment = kSceneBlock;
    fragment += kSurfaceText;
    const auto constant = [&](const char* name, bool value) {
        fragment += std::string("const bool ") + name + (value ? " = true;\n" : " = false;\n");
    };
    constant("IS_LIT", settings.isLit);
    constant("HAS_FOG", settings.hasFog);
    constant("IS_SOLID", settings.blend == Blend::Solid);
    constant("IS_GLOW", settings.blend == Blend::Glow);
    fragment += "#line 1\n" + text + kLightText;
    const std::string vertex = std::string(kSceneBlock) + kNormalsText + kVertexText;
    if (!BuildProgram(program, Path().c_str(), vertex.c_str(), fragment.c_str())) return false;

    const GLuint name = program.Get();
    glUniformBlockBinding(name, glGetUniformBlockIndex(name, "Scene"), 0);
    places.clear();
    // Keeps the order of kShaderPlaces. A uniform that the program doesn't use gets -1, which
    // glUniform calls ignore.
    for (const char* place : kShaderPlaces) places.push_back(glGetUniformLocation(name, place));
    values.clear();
    GLint count = 0;
    glGetProgramiv(name, GL_ACTIVE_UNIFORMS, &count);
    for (GLuint i = 0; i < GLuint(count); ++i) {
        char valueName[128];
        GLint size = 0;
        GLenum type = 0;
        glGetActiveUniform(name, i, sizeof valueName, nullptr, &size, &type, valueName);
        const GLint place = glGetUniformLocation(name, valueName);
        // Only single floats become values for materials. Members of the uniform block have no
        // location and are skipped too.
        if (type != GL_FLOAT || place < 0) continue;
        Value& value = values.emplace_back(Value{ShaderValueId(valueName), place, 0});
        // Right after linking, a uniform still holds the initial value from the shader text, which
        // becomes the fallback. Later it would be whatever a material had set.
        glGetUniformfv(name, place, &value.fallback);
    }
    return true;
}

}  // namespace engine
