/*
 * Connects models to the asset system and uploads them to the graphics card. Bind() does the
 * upload on its first call in a context, and later calls only bind the vertex array, so changes to
 * the vertices after that don't reach the card.
 */
#include "engine/graphics/Mesh.h"

#include <epoxy/gl.h>

#include <cstddef>

#include "engine/graphics/ModelReader.h"

namespace engine {

const AssetClass& AssetTraits<Mesh>::Class() {
    static const AssetClass type{
        "model", "models/", {".obj"}, [](const std::string& file, const std::string& path, Faults& faults) {
            return std::shared_ptr<Asset>(ModelReader(path, faults).Read(file));
        }};
    return type;
}

void Mesh::DescribeVertices() {
    const auto at = [](size_t offset) { return reinterpret_cast<const void*>(offset); };
    for (GLuint place = 0; place < 6; ++place) glEnableVertexAttribArray(place);
    glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, position)));
    glVertexAttribPointer(1, 3, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, normal)));
    glVertexAttribPointer(2, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, onTexture)));
    glVertexAttribPointer(3, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), at(offsetof(Vertex, color)));
    glVertexAttribIPointer(4, 1, GL_UNSIGNED_INT, sizeof(Vertex), at(offsetof(Vertex, paint)));
    glVertexAttribPointer(5, 4, GL_INT_2_10_10_10_REV, GL_TRUE, sizeof(Vertex),
                          at(offsetof(Vertex, outward)));
}

void Mesh::Bind() {
    // The layout stands for all three objects, since they are made together.
    if (layout.IsMade()) return glBindVertexArray(layout.Get());
    glBindVertexArray(layout.Make());
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer.Make());
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices.size() * sizeof(Vertex)), vertices.data(),
                 GL_STATIC_DRAW);
    // The vertex array records this binding, so the layout must be bound already.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, triangleBuffer.Make());
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(triangles.size() * sizeof(uint32_t)), triangles.data(),
                 GL_STATIC_DRAW);
    // Each attribute remembers the array buffer bound at this moment, so this comes after the
    // vertex buffer's binding.
    DescribeVertices();
}

}  // namespace engine
