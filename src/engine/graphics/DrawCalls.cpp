/*
 * Counts each draw and passes it to OpenGL, using the program and vertex array that are bound
 * already.
 */
#include "engine/graphics/DrawCalls.h"

#include <epoxy/gl.h>

namespace engine {

void DrawCalls::Triangles(size_t corners, size_t first) {
    ++count;
    // The offset is in bytes: index 6 becomes 24.
    glDrawElements(GL_TRIANGLES, GLsizei(corners), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(first * sizeof(GLuint)));
}

void DrawCalls::Copies(size_t corners, size_t copies) {
    ++count;
    glDrawElementsInstanced(GL_TRIANGLES, GLsizei(corners), GL_UNSIGNED_INT, nullptr, GLsizei(copies));
}

void DrawCalls::WholeScreen() {
    ++count;
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

}  // namespace engine
