#pragma once
#include "engine/render/BasicShader.h"

// A tank: its surface, a light along its outline or the light on its relief, and the glow of composed
// patterns that moves over it. Outdoors, most of the light is that of the scene's sun.
class RimShader : public BasicShader {
public:
    using BasicShader::BasicShader;

protected:
    void initializeSettings(PassSettings& settings, ShaderDataBindings& mesh,
                            ShaderDataBindings& scene) override;
    std::string position(Build& b) override;
    std::string pixel(Build& b) override;

    inline static const vec4 Sunlight = vec4(.9f * vec3(241, 213, 135) / 255.f, 1);
    // These change a colour of the pixel stage.
    void addSide(Build& b, const std::string& color) const;
    void addRim(Build& b, const std::string& color) const;
    // The scene's sun and its shade on what has no other light, and a shadow where the scene has no sun.
    static void addSun(Build& b, const std::string& color);
    static void addShadow(Build& b, const std::string& color);
    static void addPattern(Build& b, const std::string& color);

    // The pixel stage gets the texel of the normal map, "relief", and the normal in it, "n".
    static void readRelief(Build& b);
    // A way of the vertex stage as that normal is counted.
    static std::string seenFromSurface(Build& b, const char* way);

private:
    static void addRelief(Build& b, const std::string& color);
    static void addEvenLight(Build& b, const std::string& color);
    static void addEdges(Build& b, const std::string& color);
};
