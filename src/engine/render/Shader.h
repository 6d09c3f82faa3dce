#pragma once
#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/render/PropertySet.h"
#include "engine/render/RenderTarget.h"
#include "engine/render/VertexFormat.h"
#include "runtime/gpu/GpuDevice.h"

class ShaderBuilder;
class Program3DResource;
class Shader;

// Records the conditions that a shader has checked while it was built. The program fits every mesh and scene
// whose properties give the same results.
class PropertyConditions {
public:
    enum Test : uint8_t { Exists, Equals, AboveZero };
    enum Source : uint8_t { OfMesh, OfScene };

    void add(Source source, Test test, Name name, Value result);
    bool matches(Source source, const BindingSet& properties) const;

private:
    struct Condition {
        Source source;
        Test test;
        Name name;
        Value result;
        bool operator==(const Condition&) const = default;
    };
    std::vector<Condition> _conditions;
};

// Gives a shader access to the properties of the mesh that it draws, or of the scene. Parameters are returned
// as GLSL expressions.
class ShaderDataBindings {
public:
    ShaderDataBindings(const BindingSet& bindings, PropertyConditions& conditions,
                       PropertyConditions::Source source, ShaderBuilder* builder);

    // These functions are evaluated while the shader is built. Meshes with different results get different
    // programs or settings.
    bool propertyExists(Name name);
    bool isAboveZero(Name name);
    Value getConstant(Name name);  // throws an Error if there is none
    Value getConstant(Name name, Value defaultValue);

    // Returns a GLSL expression that reads the property while drawing, such as "vc[3].xyz". Both stages can
    // use it. For 16 floats, it is a mat4. If the property is missing, returns the default as a literal.
    std::string getParameter(Name name, int floats);
    std::string getParameter(Name name, int floats, Value defaultValue);
    // Returns the sampler for GLSL's texture().
    std::string getTextureParameter(Name name, GpuSampler sampler = {});

private:
    const BindingSet& _bindings;
    PropertyConditions& _conditions;
    PropertyConditions::Source _source;
    ShaderBuilder* _builder;  // null while the settings are determined
};

// A shader program with its inputs, constants and textures.
struct ShaderProgram {
    struct Constant {
        Name name;
        int place, floats;  // offset and size, counted in floats; each value starts at a new register
    };
    struct Texture {
        Name name;
        PropertyConditions::Source source;
        GpuSampler sampler;
        bool operator==(const Texture&) const = default;
    };
    PropertyConditions conditions;
    std::vector<const VertexComponent*> inputs;
    std::vector<Constant> constants;  // read from the mesh's properties
    std::vector<Texture> textures;
    int registers = 0;
    Ref<Program3DResource> code;  // shared by programs with equal source
};

// A shader program under construction. Statements run in the order in which they are added; each `{}` in them
// is replaced with the next argument. Reserved names: l0, a0, v0, t0 and so on, vc, scene and outColor.
//
//     std::string BasicShader::pixel(ShaderBuilder& b) {
//         const auto color = b.local(ShaderBuilder::Pixel, 4, diffuse.getDiffuseColor(b));
//         if (b.scene.isAboveZero("boomTime"))
//             b.fs("{}.rgb *= 1. + vec3(.6, .6, .3) * {};", color, b.scene.getParameter("boomTime", 1));
//         return color;
//     }
class ShaderBuilder {
public:
    enum Stage : uint8_t { Vertex, Pixel };

    ShaderBuilder(const BindingSet& meshBindings, const BindingSet& sceneBindings);
    ShaderBuilder(const ShaderBuilder&) = delete;

    ShaderDataBindings mesh, scene;

    template <class... Texts>
    void vs(std::string_view statement, const Texts&... texts) {
        _statements[Vertex] += fill(statement, {std::string_view(texts)...}) + "\n";
    }
    template <class... Texts>
    void fs(std::string_view statement, const Texts&... texts) {
        _statements[Pixel] += fill(statement, {std::string_view(texts)...}) + "\n";
    }
    // Declares a variable with a unique name, which later statements may change.
    std::string local(Stage stage, int floats, std::string_view value);
    // For the vertex stage: the value of a vertex component.
    std::string attribute(const VertexComponent& component);
    // For the pixel stage: the interpolated value of a vertex-stage expression.
    std::string vary(int floats, std::string_view vertexValue);

    static std::string fill(std::string_view text, std::initializer_list<std::string_view> arguments);
    static std::string type(int floats);                         // "vec3"
    static std::string literal(const Value& value, int floats);  // "vec3(0.5, 0, 1)"

private:
    friend class Shader;
    friend class ShaderDataBindings;
    ShaderProgram finish(const std::string& position, const std::string& pixel);

    ShaderProgram _program;
    std::array<std::string, 2> _statements;
    std::vector<std::pair<std::string, std::string>> _varying;  // type and value of each
    int _locals = 0;
};

// The render state of a pass, independent of its program.
struct PassSettings {
    bool enabled = true;
    bool depthSort = false;           // the farthest mesh first
    double layer = 10, priority = 0;  // passes are sorted by layer minus priority
    Ref<RenderTarget> target;         // null for the frame's own target
    GpuBlending blending = GpuBlending::Normal;
    GpuState::Depth depth{true, GpuCompare::Less};
    GpuFaces culling = GpuFaces::Back;
    GpuState::Stencil stencil;
    bool operator==(const PassSettings&) const = default;
};

// A program and render state of a shader, for meshes with certain properties.
struct PassInstance {
    Shader& shader;
    const PassSettings settings;
    const ShaderProgram& program;
    const uint32_t number;  // in the order of creation
};

// A pass of an effect: computes the positions of a mesh's vertices and the colours of its pixels. A new
// program is built only for a new combination of properties.
class Shader {
public:
    explicit Shader(Ref<RenderTarget> target = {}, double priority = 0);
    Shader(const Shader&) = delete;
    virtual ~Shader();

    bool enabled = true;
    // Returns the program and settings for a mesh; they live as long as the shader. If `program` is given, it
    // is always used, and only the settings depend on the properties.
    const PassInstance& fork(const BindingSet& mesh, const BindingSet& scene,
                             const ShaderProgram* program = nullptr);

protected:
    // Applies properties of the mesh, such as "blending", "layer" and "depthTest", to `settings`, which
    // contains the defaults.
    virtual void initializeSettings(PassSettings& settings, ShaderDataBindings& mesh,
                                    ShaderDataBindings& scene);
    // Returns the position in clip space. Called before pixel().
    virtual std::string position(ShaderBuilder& b) { return screenPosition(b); }
    virtual std::string pixel(ShaderBuilder& b) = 0;  // returns the colour

    // Returns the clip-space position from the mesh's world matrix and the scene's camera.
    static std::string screenPosition(ShaderBuilder& b);

private:
    struct Inside;
    const std::unique_ptr<Inside> _inside;
};
