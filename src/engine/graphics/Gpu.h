#pragma once

// OpenGL objects: textures, buffers, programs. They are made when something is first drawn, so that the game
// runs without a graphics card. Each one remembers the OpenGL context that it belongs to: once there is a
// new one, it counts as "not made yet".

#include <cstdint>
#include <utility>

namespace engine {

/// Numbers the OpenGL contexts. Current() is 0 while there is none.
class GpuContext {
public:
    static int Current() { return current; }
    static bool IsThere() { return current != 0; }
    /// Whether OpenGL is a software renderer, which is too slow for four samples per pixel.
    static bool IsSoftware() { return isSoftware; }

private:
    friend class Window;
    static int current;
    static int last;
    static bool isSoftware;
};

enum class GpuKind : uint8_t { Texture, Buffer, VertexArray, Framebuffer, Renderbuffer, Program, Sampler };

template <GpuKind kind>
class GpuName {
public:
    GpuName() = default;
    GpuName(GpuName&& other) noexcept
        : name(std::exchange(other.name, 0)), context(std::exchange(other.context, 0)) {}
    GpuName& operator=(GpuName&& other) noexcept {
        std::swap(name, other.name);
        std::swap(context, other.context);
        return *this;
    }
    ~GpuName() { Free(); }

    bool IsMade() const { return name != 0 && context == GpuContext::Current(); }
    uint32_t Get() const { return IsMade() ? name : 0; }
    /// Makes a new object and deletes the old one.
    uint32_t Make();
    void Free();

private:
    uint32_t name = 0;
    int context = 0;
};

using GpuTexture = GpuName<GpuKind::Texture>;
using GpuBuffer = GpuName<GpuKind::Buffer>;
using GpuVertexArray = GpuName<GpuKind::VertexArray>;
using GpuFramebuffer = GpuName<GpuKind::Framebuffer>;
using GpuRenderbuffer = GpuName<GpuKind::Renderbuffer>;
using GpuProgram = GpuName<GpuKind::Program>;
using GpuSampler = GpuName<GpuKind::Sampler>;

/// Compiles and links two shaders, with "#version" put in front. False, with an error in the log, on failure.
bool BuildProgram(GpuProgram& program, const char* about, const char* vertexText, const char* fragmentText);

/// Gives the bound vertex array an index buffer: two triangles for each quad, for at least that many quads.
void BindQuadTriangles(int quads);

}  // namespace engine
