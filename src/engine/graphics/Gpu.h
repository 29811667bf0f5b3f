#pragma once

// Names of things in the graphics card's memory. They are made when something is first drawn, so that the
// game runs without a card; and since a window can end before they do, each one remembers which window's
// memory it lies in. After a new window opened, they read as "not made yet".

#include <cstdint>
#include <utility>

namespace engine {

/// Counts the windows that could draw; 0 while there is none.
class GpuMemory {
public:
    static int Current() { return current; }
    static bool IsThere() { return current != 0; }
    /// The processor does the graphics card's work: it can't draw each edge four times as fine.
    static bool IsProcessor() { return isProcessor; }

private:
    friend class Window;
    static int current;
    static int last;
    static bool isProcessor;
};

enum class GpuKind : uint8_t { Texture, Buffer, VertexArray, Framebuffer, Renderbuffer, Program, Sampler };

template <GpuKind kind>
class GpuName {
public:
    GpuName() = default;
    GpuName(GpuName&& other) noexcept
        : name(std::exchange(other.name, 0)), memory(std::exchange(other.memory, 0)) {}
    GpuName& operator=(GpuName&& other) noexcept {
        std::swap(name, other.name);
        std::swap(memory, other.memory);
        return *this;
    }
    ~GpuName() { Free(); }

    bool IsMade() const { return name != 0 && memory == GpuMemory::Current(); }
    uint32_t Get() const { return IsMade() ? name : 0; }
    /// Makes a new one, in place of an old one.
    uint32_t Make();
    void Free();

private:
    uint32_t name = 0;
    int memory = 0;
};

using GpuTexture = GpuName<GpuKind::Texture>;
using GpuBuffer = GpuName<GpuKind::Buffer>;
using GpuVertexArray = GpuName<GpuKind::VertexArray>;
using GpuFramebuffer = GpuName<GpuKind::Framebuffer>;
using GpuRenderbuffer = GpuName<GpuKind::Renderbuffer>;
using GpuProgram = GpuName<GpuKind::Program>;
using GpuSampler = GpuName<GpuKind::Sampler>;

/// Builds a program from its two texts, with "#version" put in front. A fault is logged and gives false.
bool BuildProgram(GpuProgram& program, const char* about, const char* vertexText, const char* fragmentText);

/// Gives the vertex array that is bound two triangles for each four vertices, for that many quads at least.
void BindQuadTriangles(int quads);

}  // namespace engine
