#pragma once
#include "engine/render/BasicShader.h"

// A tank: its surface, either a rim light or lighting with a normal map, and the animated glow of composed
// patterns. Outdoors, most of the light comes from the scene's sun.
class RimShader : public BasicShader {
public:
    using BasicShader::BasicShader;

protected:
    void initializeSettings(PassSettings& settings, ShaderDataBindings& mesh,
                            ShaderDataBindings& scene) override;
    std::string position(ShaderBuilder& b) override;
    std::string pixel(ShaderBuilder& b) override;

    inline static const vec4 Sunlight = vec4(.9f * vec3(241, 213, 135) / 255.f, 1);
    // These modify a colour of the pixel stage.
    void addTeamColor(ShaderBuilder& b, const std::string& color) const;
    void addRim(ShaderBuilder& b, const std::string& color) const;
    // The sun, for surfaces without other lighting; and the shadow map, for scenes without a sun.
    static void addSun(ShaderBuilder& b, const std::string& color);
    static void addShadow(ShaderBuilder& b, const std::string& color);
    static void addPattern(ShaderBuilder& b, const std::string& color);

    // Defines two variables of the pixel stage: "relief", the texel of the normal map, and "n", its normal.
    static void readRelief(ShaderBuilder& b);
    // Converts a direction of the vertex stage to the space of that normal.
    static std::string seenFromSurface(ShaderBuilder& b, const char* way);

private:
    static void addRelief(ShaderBuilder& b, const std::string& color);
    static void addEvenLight(ShaderBuilder& b, const std::string& color);
    static void addEdges(ShaderBuilder& b, const std::string& color);
};
