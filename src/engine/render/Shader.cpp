/*
 * Builds the GLSL programs and render states that meshes are drawn with, and reuses them while the
 * properties they depend on give the same answers. Shader::fork looks for fitting settings, then
 * for a fitting program; if no program fits, position() and pixel() write one through a
 * ShaderBuilder, and finish() assembles and compiles the text. Meanwhile, ShaderDataBindings
 * records the answers that shape the result as conditions, which later decide whether another mesh
 * can share it. A choice between GLSL variants must therefore be made through these bindings, or
 * meshes that need different code would get the same program.
 */
#include "engine/render/Shader.h"

#include <algorithm>
#include <charconv>
#include <deque>
#include <limits>
#include <unordered_map>

#include "engine/render/BasicProperties.h"
#include "engine/render/SceneConstants.h"
#include "engine/resource/Program3DResource.h"
#include "runtime/base/Error.h"
#include "runtime/base/Strings.h"
#include "runtime/gpu/FastSoftwareRendering.h"

namespace {

std::string number(int value) { return std::to_string(value); }

// Returns the GLSL expression for the value that starts at a register of a vec4 array.
std::string slice(const std::string& array, int place, int floats) {
    // Indexed by the number of floats; four floats need no swizzle. More than four are read as a
    // matrix from four consecutive registers, one per column: place 2 with 16 floats gives
    // "mat4(vc[2], vc[3], vc[4], vc[5])".
    constexpr std::array Parts{"", ".x", ".xy", ".xyz", ""};
    const auto at = [&](int i) { return array + "[" + number(place + i) + "]"; };
    if (floats <= 4) return at(0) + Parts.at(floats);
    return "mat4(" + at(0) + ", " + at(1) + ", " + at(2) + ", " + at(3) + ")";
}

Ref<Program3DResource> compiled(const std::string& vertex, const std::string& fragment) {
    // Shared by all shaders: many have equal sources, and compiling takes long.
    static std::unordered_map<std::string, Ref<Program3DResource>> all;
    // Creates a null entry for new source. If compiling throws, the entry stays null and the next
    // call tries again. Entries are never removed.
    auto& known = all[vertex + fragment];
    if (!known) known = make<Program3DResource>(vertex, fragment);
    return known;
}

}  // namespace

void PropertyConditions::add(Source source, Test test, Name name, Value result) {
    Condition condition{source, test, name, std::move(result)};
    if (std::find(_conditions.begin(), _conditions.end(), condition) == _conditions.end()) {
        _conditions.push_back(std::move(condition));
    }
}

// Tests only the conditions of one source, so a full check needs one call for the mesh and one for
// the scene. Without conditions for that source, everything matches.
bool PropertyConditions::matches(Source source, const BindingSet& properties) const {
    return std::all_of(_conditions.begin(), _conditions.end(), [&](const Condition& condition) {
        if (condition.source != source) return true;
        const Value& value = properties.getProperty(condition.name);
        if (condition.test == Equals) return value == condition.result;
        // Exists and AboveZero compare yes or no, not the value: if 0.2 was above zero when the
        // condition was recorded, 0.7 matches too, but 0 does not.
        return (condition.test == Exists ? bool(value) : value.number() > 0) ==
               (condition.result.number() > 0);
    });
}

ShaderDataBindings::ShaderDataBindings(const BindingSet& bindings, PropertyConditions& conditions,
                                       PropertyConditions::Source source, ShaderBuilder* builder)
    : _bindings(bindings), _conditions(conditions), _source(source), _builder(builder) {}

bool ShaderDataBindings::propertyExists(Name name) {
    const bool exists = _bindings.propertyExists(name);
    // A negative answer is recorded as well; otherwise a mesh that has the property would get the
    // program built without it.
    _conditions.add(_source, PropertyConditions::Exists, name, exists);
    return exists;
}

bool ShaderDataBindings::isAboveZero(Name name) {
    const bool above = _bindings.getProperty(name).number() > 0;
    _conditions.add(_source, PropertyConditions::AboveZero, name, above);
    return above;
}

Value ShaderDataBindings::getConstant(Name name) {
    const Value& value = _bindings.getProperty(name);
    if (!value) {
        throw Error("The property '" + name.text() + "' does not exist and no default value was provided.");
    }
    // Ties the result to this exact value, so every different value leads to another program or
    // settings entry. Values that change often should be read with getParameter() instead.
    _conditions.add(_source, PropertyConditions::Equals, name, value);
    return value;
}

Value ShaderDataBindings::getConstant(Name name, Value defaultValue) {
    if (_bindings.propertyExists(name)) return getConstant(name);
    // Records only that the property is missing, so the default is not compared later. A mesh that
    // sets the property to the default value gets an entry of its own.
    _conditions.add(_source, PropertyConditions::Exists, name, false);
    return defaultValue;
}

std::string ShaderDataBindings::getParameter(Name name, int floats) {
    // Scene registers are the same for all programs, so nothing is stored in this one. This branch
    // also works without a builder, unlike the code below, which needs one and so cannot be used
    // from initializeSettings().
    if (_source == PropertyConditions::OfScene)
        return slice("scene", SceneConstants::place(name, floats), floats);

    // A structured binding must name every member of ShaderProgram in order, so it has to change
    // along with that struct.
    auto& [conditions, inputs, constants, textures, registers, code] = _builder->_program;
    for (const auto& known : constants) {
        if (known.name == name && known.floats == floats) return slice("vc", known.place / 4, floats);
    }
    // Rounds up to whole registers and keeps the old count as the start. With 2 registers in use,
    // a mat4 starts at register 2, is stored with place 8, counted in floats, and raises the count
    // to 6; a vec3 takes one whole register.
    const int place = std::exchange(registers, registers + (floats + 3) / 4);
    constants.push_back({name, place * 4, floats});
    return slice("vc", place, floats);
}

std::string ShaderDataBindings::getParameter(Name name, int floats, Value defaultValue) {
    // The existence check becomes a condition, so meshes with and without the property use
    // different programs, and the default is fixed in the source of the latter.
    return propertyExists(name) ? getParameter(name, floats) : ShaderBuilder::literal(defaultValue, floats);
}

std::string ShaderDataBindings::getTextureParameter(Name name, GpuSampler sampler) {
    auto& textures = _builder->_program.textures;
    const ShaderProgram::Texture wanted{name, _source, sampler};
    const auto known = std::find(textures.begin(), textures.end(), wanted);
    const auto slot = known - textures.begin();
    // Reached only if the texture is new and all slots are taken. The same name with another
    // sampler or source counts as a new texture and needs its own slot.
    if (slot == GpuState::Slots) throw Error("[Shader] no texture slot left for " + name.text());
    if (known == textures.end()) textures.push_back(wanted);
    return "t" + number(static_cast<int>(slot));
}

// Members are initialised in the order of their declaration, and `_program` comes after `mesh` and
// `scene`. The constructor of ShaderDataBindings must therefore only store what it is given and
// not use it.
ShaderBuilder::ShaderBuilder(const BindingSet& meshBindings, const BindingSet& sceneBindings)
    : mesh(meshBindings, _program.conditions, PropertyConditions::OfMesh, this),
      scene(sceneBindings, _program.conditions, PropertyConditions::OfScene, this) {}

std::string ShaderBuilder::local(Stage stage, int floats, std::string_view value) {
    const std::string name = "l" + number(_locals++);
    _statements[stage] += fill("{} {} = {};\n", {type(floats), name, value});
    return name;
}

std::string ShaderBuilder::attribute(const VertexComponent& component) {
    auto& inputs = _program.inputs;
    // Compares addresses, not contents, and the program keeps the pointers, so a component must be
    // one lasting object. Its index here becomes its attribute location in finish().
    const auto known = std::find(inputs.begin(), inputs.end(), &component);
    const auto slot = known - inputs.begin();
    if (known == inputs.end()) inputs.push_back(&component);
    return "a" + number(static_cast<int>(slot));
}

// Equal expressions of the same type share one varying. The text is evaluated after all vertex
// statements, so a vertex variable that is changed after this call is passed on with its final
// value.
std::string ShaderBuilder::vary(int floats, std::string_view vertexValue) {
    const std::pair wanted{type(floats), std::string(vertexValue)};
    const auto known = std::find(_varying.begin(), _varying.end(), wanted);
    const auto place = known - _varying.begin();
    if (known == _varying.end()) _varying.push_back(wanted);
    return "v" + number(static_cast<int>(place));
}

// Fills the holes from left to right. Inserted text is not searched again, so an argument may
// itself contain "{}". Too many arguments throw; with too few, the remaining holes stay in the
// text.
std::string ShaderBuilder::fill(std::string_view text, std::initializer_list<std::string_view> arguments) {
    std::string filled;
    for (const std::string_view argument : arguments) {
        const size_t hole = text.find("{}");
        if (hole == text.npos) throw Error("[ShaderBuilder] no {} left for " + std::string(argument));
        filled.append(text.substr(0, hole)).append(argument);
        text.remove_prefix(hole + 2);
    }
    return filled.append(text);
}

std::string ShaderBuilder::type(int floats) {
    if (floats == 1) return "float";
    return floats == 16 ? "mat4" : "vec" + number(floats);
}

std::string ShaderBuilder::literal(const Value& value, int floats) {
    std::array<float, 16> numbers{};
    value.write(numbers.data(), floats);
    std::string text = type(floats) + "(";
    for (int i = 0; i < floats; ++i) {
        constexpr float Max = std::numeric_limits<float>::max();
        std::array<char, 32> digits;
        // Infinity would be written as "inf", which is not GLSL, so it is limited to the largest
        // float. Whole numbers come out without a decimal point, as in "float(1)"; the constructor
        // around them turns them into floats.
        const auto end = std::to_chars(digits.begin(), digits.end(), std::clamp(numbers[i], -Max, Max)).ptr;
        text.append(i ? ", " : "").append(digits.begin(), end);
    }
    return text + ")";
}

ShaderProgram ShaderBuilder::finish(const std::string& position, const std::string& pixel) {
    std::string shared =
        "layout(std140) uniform Scene { vec4 scene[" + number(SceneConstants::Registers) + "]; };\n";
    // GLSL does not allow arrays of size 0, so the declaration is left out if the mesh has no
    // parameters.
    if (_program.registers) shared += "uniform vec4 vc[" + number(_program.registers) + "];\n";
    for (size_t i = 0; i < _program.textures.size(); ++i) shared += "uniform sampler2D t" + number(i) + ";\n";

    std::string vertex = shared, fragment = shared + "out vec4 outColor;\n", pass;
    for (size_t i = 0; i < _program.inputs.size(); ++i) {
        vertex += fill("layout(location = {}) in {} a{};\n",
                       {number(i), type(_program.inputs[i]->numProperties()), number(i)});
    }
    for (size_t i = 0; i < _varying.size(); ++i) {
        const auto& [type, value] = _varying[i];
        vertex += fill("out {} v{};\n", {type, number(i)});
        fragment += fill("in {} v{};\n", {type, number(i)});
        pass += fill("v{} = {};\n", {number(i), value});
    }
    std::string body = _statements[Pixel] + "outColor = " + pixel + ";\n";
    // Passes uniforms to the pixel stage as flat varyings, since software renderers read a uniform again for
    // each pixel.
    auto room = 15 - std::ssize(_varying);  // varyings left; every driver supports at least 15
    // Replaces one register at a time in the pixel code, mesh parameters first. The closing
    // bracket belongs to the search text, so "vc[1]" does not match "vc[12]". With 3 varyings, up
    // to 12 registers are carried; those found when no room is left are still read as uniforms. It
    // extends the declarations and `pass`, so it must run before the main functions are put
    // together.
    const auto carry = [&](const std::string& array, int registers) {
        for (int i = 0; i < registers; ++i) {
            const std::string parameter = array + "[" + number(i) + "]", name = array + number(i);
            if (room == 0 || body.find(parameter) == body.npos) continue;
            --room;
            body = replaceAll(std::move(body), parameter, name);
            vertex += "flat out vec4 " + name + ";\n";
            fragment += "flat in vec4 " + name + ";\n";
            pass += name + " = " + parameter + ";\n";
        }
    };
    if (FastSoftwareRendering::applies()) {
        carry("vc", _program.registers);
        carry("scene", SceneConstants::Registers);
    }
    vertex += fill("void main() {\n{}{}gl_Position = {};\n}\n", {_statements[Vertex], pass, position});
    fragment += fill("void main() {\n{}}\n", {body});
    _program.code = compiled(vertex, fragment);
    // Moves the program out, so a builder can be finished only once.
    return std::move(_program);
}

struct Shader::Inside {
    struct Prepared {
        PropertyConditions conditions;
        PassSettings settings;
    };
    PassSettings defaults;
    // Instances refer to programs, and callers keep references to instances. A deque does not move
    // its elements when it grows at the end, whereas a vector would leave these references
    // dangling.
    std::deque<Prepared> settings;
    std::deque<ShaderProgram> programs;
    std::deque<PassInstance> instances;

    template <class T>
    static T* fitting(std::deque<T>& all, const BindingSet& mesh, const BindingSet& scene) {
        // The first match wins, in the order of creation.
        for (T& one : all) {
            if (one.conditions.matches(PropertyConditions::OfMesh, mesh) &&
                one.conditions.matches(PropertyConditions::OfScene, scene))
                return &one;
        }
        return nullptr;
    }
};

Shader::Shader(Ref<RenderTarget> target, double priority) : _inside(new Inside) {
    _inside->defaults.target = std::move(target);
    _inside->defaults.priority = priority;
}
// Defined here because the unique_ptr can delete Inside only where that type is complete.
Shader::~Shader() = default;

const PassInstance& Shader::fork(const BindingSet& mesh, const BindingSet& scene,
                                 const ShaderProgram* program) {
    auto& [defaults, allSettings, programs, instances] = *_inside;
    auto* prepared = Inside::fitting(allSettings, mesh, scene);
    if (!prepared) {
        Inside::Prepared made{.conditions = {}, .settings = defaults};
        // The bindings write to the conditions of `made`, which is moved into the list only after
        // initializeSettings() has returned. If that throws, no half-made entry remains.
        ShaderDataBindings ofMesh(mesh, made.conditions, PropertyConditions::OfMesh, nullptr);
        ShaderDataBindings ofScene(scene, made.conditions, PropertyConditions::OfScene, nullptr);
        initializeSettings(made.settings, ofMesh, ofScene);
        prepared = &allSettings.emplace_back(std::move(made));
    }
    // A given program skips the check of its conditions. The instance keeps a reference to it, so
    // it must live at least as long as this shader.
    if (!program) program = Inside::fitting(programs, mesh, scene);
    if (!program) {
        ShaderBuilder b(mesh, scene);
        // Separate statements guarantee that position() runs before pixel(); as arguments of one
        // call, their order would be open.
        const std::string place = position(b);
        const std::string color = pixel(b);
        program = &programs.emplace_back(b.finish(place, color));
    }
    for (const PassInstance& instance : instances) {
        // Different conditions can lead to equal settings: without overrides, a mesh that sets
        // layer 10 and one without a layer have two entries in the list but share one instance if
        // their program is the same.
        if (&instance.program == program && instance.settings == prepared->settings) return instance;
    }
    // Counts across all shaders, so no two of them give out the same number.
    static uint32_t made = 0;
    return instances.emplace_back(PassInstance{*this, prepared->settings, *program, ++made});
}

void Shader::initializeSettings(PassSettings& settings, ShaderDataBindings& mesh, ShaderDataBindings&) {
    using P = BasicProperties;
    // The present value serves as the default. What a subclass sets before calling this function
    // can be overridden by the mesh; what it sets afterwards is final. The detour through double
    // lets one function handle numbers, flags and enums.
    const auto read = [&mesh](auto& setting, Name name) {
        const double present = static_cast<double>(setting);
        setting = static_cast<std::decay_t<decltype(setting)>>(mesh.getConstant(name, present).number());
    };
    read(settings.depth.write, P::DEPTH_WRITE_ENABLED);
    read(settings.depth.compare, P::DEPTH_TEST);
    read(settings.culling, P::TRIANGLE_CULLING);
    read(settings.stencil.faces, P::STENCIL_TRIANGLE_FACE);
    read(settings.stencil.compare, P::STENCIL_COMPARE_MODE);
    read(settings.stencil.pass, P::STENCIL_ACTION_BOTH_PASS);
    read(settings.stencil.depthFail, P::STENCIL_ACTION_DEPTH_FAIL);
    read(settings.stencil.fail, P::STENCIL_ACTION_DEPTH_PASS_STENCIL_FAIL);
    read(settings.stencil.reference, P::STENCIL_REFERENCE_VALUE);
    read(settings.stencil.readMask, P::STENCIL_READ_MASK);
    read(settings.stencil.writeMask, P::STENCIL_WRITE_MASK);
    read(settings.blending, P::BLENDING);
    read(settings.layer, P::LAYER);
    // Transparent meshes are drawn 1.5 layers later than opaque ones.
    if (!covers(settings.blending)) {
        // Has to follow the reads, since they determine the blending and would overwrite the
        // layer. With layer 10 and priority 0, the sort key rises from 10 to 11 + 0.5 = 11.5.
        settings.priority -= 0.5;
        settings.layer += 1;
    }
}

std::string Shader::screenPosition(ShaderBuilder& b) {
    std::string place = ShaderBuilder::fill(
        "{} * vec4({}, 1.)", {b.mesh.getParameter("localToWorld", 16), b.attribute(VertexComponent::XYZ)});
    // For such meshes, the normal holds an offset along the camera's axes. Multiplying a vector
    // from the left applies the transposed matrix, which for a pure rotation is the inverse, so
    // the offset is turned back into world space. Its w of 0 keeps the w of the position.
    if (b.mesh.propertyExists("turnsToEye"))
        place += ShaderBuilder::fill(" + vec4({} * mat3({}), 0.)", {b.attribute(VertexComponent::NORMAL),
                                                                    b.scene.getParameter("worldToView", 16)});
    return ShaderBuilder::fill("{} * ({})", {b.scene.getParameter("worldToScreen", 16), place});
}
