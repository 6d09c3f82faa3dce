/*
 * Allocates a texture without contents, falling back to a second pixel format, and leaves it bound
 * to GL_TEXTURE_2D.
 */
#include "runtime/gpu/WindowTexture.h"

#include <GLES3/gl3.h>

GlName makeWindowTexture(const GlContext& context, int width, int height) {
    // The value of GL_BGRA_EXT. If the driver doesn't support it, the texture stores red first instead.
    constexpr GLenum BlueFirst = 0x80E1;
    GlName texture = makeGlName<glGenTextures, glDeleteTextures>(context);
    glBindTexture(GL_TEXTURE_2D, texture);
    // Clears errors of earlier calls, which the check below would otherwise blame on the
    // blue-first format.
    while (glGetError() != GL_NO_ERROR) {
    }
    glTexImage2D(GL_TEXTURE_2D, 0, BlueFirst, width, height, 0, BlueFirst, GL_UNSIGNED_BYTE, nullptr);
    if (glGetError() != GL_NO_ERROR)
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    // The default filter needs mipmaps; with level 0 alone, the texture would be incomplete.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    return texture;
}
