#pragma once
#include "engine/render/BasicShader.h"

// Draws a tank with the light on it and, if it wears a composed pattern, the animated glow of that pattern.
// Outdoors, most of the light comes from the scene's sun.
class RimShader : public BasicShader {
public:
    using BasicShader::BasicShader;

protected:
    void initializeSettings(PassSettings& settings, ShaderDataBindings& mesh,
                            ShaderDataBindings& scene) override;
    std::string position(ShaderBuilder& b) override;
    std::string pixel(ShaderBuilder& b) override;

    inline static const vec4 Sunlight = vec4(.9f * vec3(241, 213, 135) / 255.f, 1);
    // These functions change `color`, a variable of the pixel stage.
    void addTeamColor(ShaderBuilder& b, const std::string& color) const;
    void addRim(ShaderBuilder& b, const std::string& color) const;
    // addSun is for surfaces without other lighting, addShadow for scenes without a sun.
    static void addSun(ShaderBuilder& b, const std::string& color);
    static void addShadow(ShaderBuilder& b, const std::string& color);
    static void addPattern(ShaderBuilder& b, const std::string& color);

    // Defines "mean" in the vertex stage: the average colour of the tank's paint. The tank must have a skin.
    static void defineMeanPaint(ShaderBuilder& b);
    // Defines two variables of the pixel stage: "relief", the texel of the normal map, and "n", its normal.
    static void readRelief(ShaderBuilder& b);
    // Converts a direction of the vertex stage to the space of the normal "n".
    static std::string seenFromSurface(ShaderBuilder& b, const char* way);

private:
    static void addOwnPaint(ShaderBuilder& b, const std::string& color);
    static void addRelief(ShaderBuilder& b, const std::string& color);
    static void addEvenLight(ShaderBuilder& b, const std::string& color);
    static void addEdges(ShaderBuilder& b, const std::string& color);
};
