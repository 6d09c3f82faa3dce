#pragma once
#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/render/PropertySet.h"
#include "engine/render/RenderTarget.h"
#include "engine/render/VertexFormat.h"
#include "runtime/gpu/GpuDevice.h"

class Build;
class Program3DResource;
class Shader;

// What a shader asked of the properties while it was built: what it built serves every mesh and scene that
// give the same answers.
class Signature {
public:
    enum Test : uint8_t { Exists, Equals, AboveZero };
    enum Source : uint8_t { OfMesh, OfScene };

    void add(Source source, Test test, Name name, Value answer);
    bool holds(Source source, const BindingSet& properties) const;

private:
    struct Question {
        Source source;
        Test test;
        Name name;
        Value answer;
        bool operator==(const Question&) const = default;
    };
    std::vector<Question> _questions;
};

// How a shader reads the properties of the mesh that it draws, or of its scene. What it does with them is
// GLSL text, so each answer is an expression.
class ShaderDataBindings {
public:
    ShaderDataBindings(const BindingSet& bindings, Signature& signature, Signature::Source source,
                       Build* build);

    // Asked while the shader is built. Every other answer makes another program or other settings.
    bool propertyExists(Name name);
    bool isAboveZero(Name name);
    Value getConstant(Name name);  // an Error where there is none
    Value getConstant(Name name, Value defaultValue);

    // Read while it draws, in either stage: "vc[3].xyz", or a mat4 of 16 floats. With a default it may be
    // absent, and the default stands in the text.
    std::string getParameter(Name name, int floats);
    std::string getParameter(Name name, int floats, Value defaultValue);
    // The sampler for GLSL's texture().
    std::string getTextureParameter(Name name, GpuSampler sampler = {});

private:
    const BindingSet& _bindings;
    Signature& _signature;
    Signature::Source _source;
    Build* _build;  // null while settings are made
};

// A program, with the places of what it reads.
struct ShaderProgram {
    struct Constant {
        Name name;
        int place, floats;  // counted in floats, a register for each value
    };
    struct Texture {
        Name name;
        Signature::Source source;
        GpuSampler sampler;
        bool operator==(const Texture&) const = default;
    };
    Signature signature;
    std::vector<const VertexComponent*> inputs;
    std::vector<Constant> constants;  // of the mesh
    std::vector<Texture> textures;
    int registers = 0;
    Ref<Program3DResource> code;  // equal texts share it
};

// A program in the making. Statements run in the order in which they come; `{}` in them stands for the next
// argument. The names l0, a0, v0, t0 and their like, vc, scene and outColor are taken.
//
//     std::string BasicShader::pixel(Build& b) {
//         const auto color = b.local(Build::Pixel, 4, diffuse.getDiffuseColor(b));
//         if (b.scene.isAboveZero("boomTime"))
//             b.fs("{}.rgb *= 1. + vec3(.6, .6, .3) * {};", color, b.scene.getParameter("boomTime", 1));
//         return color;
//     }
class Build {
public:
    enum Stage : uint8_t { Vertex, Pixel };

    Build(const BindingSet& meshBindings, const BindingSet& sceneBindings);
    Build(const Build&) = delete;

    ShaderDataBindings mesh, scene;

    template <class... Texts>
    void vs(std::string_view statement, const Texts&... texts) {
        _statements[Vertex] += fill(statement, {std::string_view(texts)...}) + "\n";
    }
    template <class... Texts>
    void fs(std::string_view statement, const Texts&... texts) {
        _statements[Pixel] += fill(statement, {std::string_view(texts)...}) + "\n";
    }
    // A variable with a name of its own, to be changed by later statements.
    std::string local(Stage stage, int floats, std::string_view value);
    // In the vertex stage: the mesh's own value at this vertex.
    std::string attribute(const VertexComponent& component);
    // For the pixel stage: what the vertex stage makes of an expression, interpolated.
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
    std::vector<std::pair<std::string, std::string>> _varying;  // type and value
    int _locals = 0;
};

// How a pass draws, whatever its program computes.
struct PassSettings {
    bool enabled = true;
    bool depthSort = false;           // the farthest mesh first
    double layer = 10, priority = 0;  // passes are drawn by their layer less their priority
    Ref<RenderTarget> target;         // null: what the frame is drawn into
    GpuBlending blending = GpuBlending::Normal;
    GpuState::Depth depth{true, GpuCompare::Less};
    GpuFaces culling = GpuFaces::Back;
    GpuState::Stencil stencil;
    bool operator==(const PassSettings&) const = default;
};

// One way in which a shader draws meshes with certain properties.
struct PassInstance {
    Shader& shader;
    const PassSettings settings;
    const ShaderProgram& program;
    const uint32_t number;  // in the order in which they were made
};

// A pass of an effect: says for each mesh where its vertices lie and which colour its pixels have. It is
// built anew only for a combination of properties that it has not met.
class Shader {
public:
    explicit Shader(Ref<RenderTarget> target = {}, double priority = 0);
    Shader(const Shader&) = delete;
    virtual ~Shader();

    bool enabled = true;
    // The way to draw a mesh; kept as long as the shader. A given program stays, whatever the properties say:
    // only the settings follow them.
    const PassInstance& fork(const BindingSet& mesh, const BindingSet& scene,
                             const ShaderProgram* program = nullptr);

protected:
    // Starts from the defaults and follows the mesh's "blending", "layer", "depthTest" and their like.
    virtual void initializeSettings(PassSettings& settings, ShaderDataBindings& mesh,
                                    ShaderDataBindings& scene);
    virtual std::string position(Build& b) { return screenPosition(b); }  // in clip space; comes first
    virtual std::string pixel(Build& b) = 0;                              // its colour

    // Where the mesh's own place and the scene's camera put a vertex.
    static std::string screenPosition(Build& b);

private:
    struct Inside;
    const std::unique_ptr<Inside> _inside;
};
