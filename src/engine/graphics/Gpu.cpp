/*
 * Makes and deletes OpenGL objects, builds shader programs and keeps one index buffer for drawing
 * quads. An object's name is valid only together with the number of the context it was made in, so
 * Make() stores both and Free() checks both before it deletes. BuildProgram() and
 * BindQuadTriangles() get their objects from Make() as well, and so need a current context.
 */
#include "engine/graphics/Gpu.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <string>
#include <vector>

#include "engine/Log.h"

namespace engine {

int GpuContext::current = 0;
int GpuContext::last = 0;
bool GpuContext::isSoftware = false;

template <GpuKind kind>
uint32_t GpuName<kind>::Make() {
    Free();
    if constexpr (kind == GpuKind::Texture) glGenTextures(1, &name);
    if constexpr (kind == GpuKind::Buffer) glGenBuffers(1, &name);
    if constexpr (kind == GpuKind::VertexArray) glGenVertexArrays(1, &name);
    if constexpr (kind == GpuKind::Framebuffer) glGenFramebuffers(1, &name);
    if constexpr (kind == GpuKind::Renderbuffer) glGenRenderbuffers(1, &name);
    if constexpr (kind == GpuKind::Program) name = glCreateProgram();
    if constexpr (kind == GpuKind::Sampler) glGenSamplers(1, &name);
    context = GpuContext::Current();
    return name;
}

template <GpuKind kind>
void GpuName<kind>::Free() {
    // A name from an earlier context is only forgotten: in the present one the same number may
    // belong to another object.
    if (IsMade()) {
        if constexpr (kind == GpuKind::Texture) glDeleteTextures(1, &name);
        if constexpr (kind == GpuKind::Buffer) glDeleteBuffers(1, &name);
        if constexpr (kind == GpuKind::VertexArray) glDeleteVertexArrays(1, &name);
        if constexpr (kind == GpuKind::Framebuffer) glDeleteFramebuffers(1, &name);
        if constexpr (kind == GpuKind::Renderbuffer) glDeleteRenderbuffers(1, &name);
        if constexpr (kind == GpuKind::Program) glDeleteProgram(name);
        if constexpr (kind == GpuKind::Sampler) glDeleteSamplers(1, &name);
    }
    name = 0;
}

// The bodies above are visible only here, so a new GpuKind needs a line here too, or its users
// won't link.
template class GpuName<GpuKind::Texture>;
template class GpuName<GpuKind::Buffer>;
template class GpuName<GpuKind::VertexArray>;
template class GpuName<GpuKind::Framebuffer>;
template class GpuName<GpuKind::Renderbuffer>;
template class GpuName<GpuKind::Program>;
template class GpuName<GpuKind::Sampler>;

bool BuildProgram(GpuProgram& program, const char* about, const char* vertexText, const char* fragmentText) {
    const GLuint name = program.Make();
    char fault[1024];
    for (const auto& [kind, text] :
         {std::pair{GL_VERTEX_SHADER, vertexText}, {GL_FRAGMENT_SHADER, fragmentText}}) {
        const GLuint shader = glCreateShader(kind);
        const char* texts[] = {"#version 330 core\n", text};
        glShaderSource(shader, 2, texts, nullptr);
        glCompileShader(shader);
        glAttachShader(name, shader);
        // This only marks the shader. It lives on while the program holds it, so its status and
        // log can still be read below.
        glDeleteShader(shader);
        GLint compiled = 0;
        glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
        if (compiled) continue;
        glGetShaderInfoLog(shader, sizeof fault, nullptr, fault);
        LogError(std::string("This shader doesn't compile: ") + fault, about);
        return false;
    }
    glLinkProgram(name);
    GLint linked = 0;
    glGetProgramiv(name, GL_LINK_STATUS, &linked);
    if (linked) return true;
    glGetProgramInfoLog(name, sizeof fault, nullptr, fault);
    LogError(std::string("This shader doesn't link: ") + fault, about);
    return false;
}

void BindQuadTriangles(int quads) {
    static GpuBuffer triangles;
    static int room = 0;
    if (triangles.IsMade() && quads <= room) {
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, triangles.Get());
        return;
    }
    // Twice the need, so that slowly growing requests seldom rebuild the buffer: 5000 quads make
    // room for 10000.
    room = std::max(4096, quads * 2);
    std::vector<uint32_t> corners;
    corners.reserve(size_t(room) * 6);
    // Four vertices per quad: the second one, with first = 4, gets 4, 5, 6 and 4, 6, 7.
    for (uint32_t first = 0; first < uint32_t(room) * 4; first += 4)
        for (const uint32_t corner : {0, 1, 2, 0, 2, 3}) corners.push_back(first + corner);
    // The vertex array records this binding, so it must be bound before the call.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, triangles.Make());
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(corners.size() * sizeof(uint32_t)), corners.data(),
                 GL_STATIC_DRAW);
}

}  // namespace engine
