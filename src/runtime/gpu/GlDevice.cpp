#include "runtime/gpu/GlDevice.h"

#include <GLES3/gl3.h>

#include "runtime/base/Error.h"
#include "runtime/display/Image.h"
#include "runtime/gpu/FastSoftwareRendering.h"
#include "runtime/gpu/WindowTexture.h"

namespace {

constexpr int Slots = GpuState::Slots;
// Used only for uploads, so that the textures for drawing stay bound.
constexpr GLenum UploadUnit = GL_TEXTURE0 + Slots;

constexpr GLenum MaxAnisotropy = 0x84FE;  // GL_TEXTURE_MAX_ANISOTROPY_EXT

constexpr std::array<GLenum, 10> Factors{GL_DST_ALPHA,
                                         GL_DST_COLOR,
                                         GL_ONE,
                                         GL_ONE_MINUS_DST_ALPHA,
                                         GL_ONE_MINUS_DST_COLOR,
                                         GL_ONE_MINUS_SRC_ALPHA,
                                         GL_ONE_MINUS_SRC_COLOR,
                                         GL_SRC_ALPHA,
                                         GL_SRC_COLOR,
                                         GL_ZERO};
constexpr std::array<GLenum, 8> Actions{GL_DECR,   GL_DECR_WRAP, GL_INCR,    GL_INCR_WRAP,
                                        GL_INVERT, GL_KEEP,      GL_REPLACE, GL_ZERO};
constexpr std::array<GLenum, 4> Faces{GL_NONE, GL_BACK, GL_FRONT, GL_FRONT_AND_BACK};

// GL's comparison constants are GL_NEVER plus flags: 1 is less, 2 equal and 4 greater. GpuCompare has the
// same 2 and 4, but 8 for less and 16 for not equal.
GLenum comparison(GpuCompare compare) {
    const auto flags = static_cast<unsigned>(compare);
    return GL_NEVER + ((flags & 6) | (flags & 8 ? 1 : 0) | (flags & 16 ? 5 : 0));
}

void enable(GLenum what, bool on) { (on ? glEnable : glDisable)(what); }

// A framebuffer to draw into, with its attachments.
struct Surface {
    GlName framebuffer, color, depth;
    int width = 0, height = 0;
    bool textured = false;  // `color` is a texture, not a renderbuffer
};

struct GlTexture {
    GlName name;
    Surface surface;  // only used by a render texture
    bool depth = false;
    int samples = 0;
    GlName resolved;  // framebuffer of the texture, if the surface is multisampled
};

struct GlBuffer {
    GlBuffer(GlName name, uint64_t id) : name(std::move(name)), id(id) {}
    GlName name;
    uint64_t id;  // unique; GL may give the `name` of a deleted buffer to a new one
    bool uploaded = false;
    // Vertex arrays whose first input is this buffer. The key contains all their inputs and the index buffer.
    using Key = std::array<uint64_t, Slots + 1>;
    std::vector<std::pair<Key, GlName>> arrays;
};

struct GlProgram {
    GlName name;
    std::array<GLint, 2> constants{-1, -1};
    std::array<GLsizei, 2> registers{};
};

GlTexture& gl(const GpuTexture& texture) { return *static_cast<GlTexture*>(texture.kept.get()); }
GlBuffer& gl(const GpuBuffer& buffer) { return *static_cast<GlBuffer*>(buffer.kept.get()); }
GlProgram& gl(const GpuProgram& program) { return *static_cast<GlProgram*>(program.kept.get()); }

constexpr const char* Head = "#version 300 es\nprecision highp float;\nprecision highp int;\n";
// Full precision costs a software renderer nothing: with less, it would read the same values and then round
// them.
constexpr const char* FullSamples = "precision highp sampler2D;\n";

// cut() is a macro for shaders. It discards pixels whose alpha is below `edge`. The version for multisampling
// (SoftCut) also smooths the edge: the alpha rises from 0 to 1 within one pixel of the screen, however close
// the surface is, and determines how many samples of a pixel are covered.
constexpr const char* HardCut = "#define cut(color, edge) if (color.a < edge) discard; color.a = 1.\n";
constexpr const char* SoftCut = R"(
#define cut(color, edge) \
    color.a = clamp((color.a - edge) / max(fwidth(color.a), .001) + .5, 0., 1.); \
    if (color.a < .1) discard
)";

// Converts positions to GL's coordinates from ours, where the first row is the top one and depth runs from 0
// to 1.
constexpr const char* VertexTail = R"(
#undef main
void main() {
    shape();
    gl_Position.y = -gl_Position.y;
    gl_Position.z = 2. * gl_Position.z - gl_Position.w;
})";

}  // namespace

struct GlDevice::Inside {
    const GlContext context;
    // If true, multisampling is off and a texture lookup reads one mipmap level only, since more would be too
    // slow.
    const bool softwareRenderer = FastSoftwareRendering::applies();
    bool compiled = false;  // a shader was compiled since the last frame
    std::array<GlName, 12> samplers;
    GlName scene;
    Surface back;
    Surface picture;  // the picture that was presented last
    Revision presented;
    GpuState::Target target;
    bool hasTarget = false, hasVertices = false;
    int sent = 0;  // indices drawn since the last flush

    template <auto Make, auto Delete>
    GlName name() const {
        return makeGlName<Make, Delete>(context);
    }
    GlName framebuffer() const { return name<glGenFramebuffers, glDeleteFramebuffers>(); }

    explicit Inside(GlContext context) : context(std::move(context)) {
        constexpr GLint Smaller[] = {GL_NEAREST,
                                     GL_LINEAR,
                                     GL_NEAREST_MIPMAP_NEAREST,
                                     GL_LINEAR_MIPMAP_NEAREST,
                                     GL_NEAREST_MIPMAP_LINEAR,
                                     GL_LINEAR_MIPMAP_LINEAR};
        // Faster filters for a software renderer. None of them blends two mipmap levels. Of the four that use
        // mipmaps, only the last one smooths within a level.
        constexpr GLint OneLevel[] = {GL_NEAREST,
                                      GL_LINEAR,
                                      GL_NEAREST_MIPMAP_NEAREST,
                                      GL_NEAREST_MIPMAP_NEAREST,
                                      GL_NEAREST_MIPMAP_NEAREST,
                                      GL_LINEAR_MIPMAP_NEAREST};
        const auto contains = [](GLenum name, std::string_view word) {
            const auto* text = reinterpret_cast<const char*>(glGetString(name));
            return text && std::string_view(text).find(word) != std::string_view::npos;
        };
        // With this filter, the software renderer of Mesa 25 reads black where texture coordinates are
        // constant.
        const bool isFaulty = contains(GL_RENDERER, "llvmpipe") && contains(GL_VERSION, "Mesa 25.");
        const bool anisotropic =
            !softwareRenderer && !isFaulty && contains(GL_EXTENSIONS, "GL_EXT_texture_filter_anisotropic");
        for (size_t i = 0; i < samplers.size(); ++i) {
            samplers[i] = name<glGenSamplers, glDeleteSamplers>();
            const GLint wrap = i < 6 ? GL_CLAMP_TO_EDGE : GL_REPEAT;
            glSamplerParameteri(samplers[i], GL_TEXTURE_MAG_FILTER, i % 2 ? GL_LINEAR : GL_NEAREST);
            glSamplerParameteri(samplers[i], GL_TEXTURE_MIN_FILTER,
                                (softwareRenderer ? OneLevel : Smaller)[i % 6]);
            glSamplerParameteri(samplers[i], GL_TEXTURE_WRAP_S, wrap);
            glSamplerParameteri(samplers[i], GL_TEXTURE_WRAP_T, wrap);
            // Without this, ground that is seen at a flat angle would be blurred.
            if (anisotropic && i % 6 == 5) glSamplerParameterf(samplers[i], MaxAnisotropy, 8);
        }
        scene = name<glGenBuffers, glDeleteBuffers>();
    }

    GlName texture(int width, int height, int levels, GLenum format) const {
        GlName texture = name<glGenTextures, glDeleteTextures>();
        glActiveTexture(UploadUnit);
        glBindTexture(GL_TEXTURE_2D, texture);
        // Unlike glTexImage2D, this fixes the number of levels, so samplers never read levels that don't
        // exist.
        glTexStorage2D(GL_TEXTURE_2D, levels, format, width, height);
        if (glGetError() == GL_OUT_OF_MEMORY) throw Error("[GlDevice] out of memory for a texture");
        for (const GLenum wrap : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
            glTexParameteri(GL_TEXTURE_2D, wrap, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        return texture;
    }

    GlName renderbuffer(const Surface& surface, int samples, GLenum format, GLenum attachment) const {
        GlName buffer = name<glGenRenderbuffers, glDeleteRenderbuffers>();
        glBindRenderbuffer(GL_RENDERBUFFER, buffer);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, surface.width, surface.height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, attachment, GL_RENDERBUFFER, buffer);
        return buffer;
    }

    // Creates a framebuffer to draw into. If `texture` is given, it becomes the colour attachment.
    Surface surface(int width, int height, int samples, bool depth, GLenum format, GLuint texture = 0) const {
        GLint maxSamples = 0;
        glGetIntegerv(GL_MAX_SAMPLES, &maxSamples);
        samples = softwareRenderer ? 0 : std::min(samples, maxSamples);
        Surface surface;
        surface.width = width;
        surface.height = height;
        surface.framebuffer = framebuffer();
        glBindFramebuffer(GL_FRAMEBUFFER, surface.framebuffer);
        if (texture) {
            glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
        } else {
            surface.color = renderbuffer(surface, samples, format, GL_COLOR_ATTACHMENT0);
        }
        if (depth) {
            surface.depth = renderbuffer(surface, samples, GL_DEPTH24_STENCIL8, GL_DEPTH_STENCIL_ATTACHMENT);
        }
        if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
            throw Error("[GlDevice] cannot create a framebuffer of " + std::to_string(width) + " x " +
                        std::to_string(height));
        }
        return surface;
    }

    Surface texturedSurface(int width, int height, bool depth) const {
        glActiveTexture(UploadUnit);
        GlName color =
            softwareRenderer ? makeWindowTexture(context, width, height) : texture(width, height, 1, GL_RGB8);
        Surface made = surface(width, height, 0, depth, GL_RGB8, color);
        made.color = std::move(color);
        made.textured = true;
        return made;
    }

    static void copy(const Surface& from, GLuint to) {
        glBindFramebuffer(GL_READ_FRAMEBUFFER, from.framebuffer);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to);
        glDisable(GL_SCISSOR_TEST);
        glBlitFramebuffer(0, 0, from.width, from.height, 0, 0, from.width, from.height, GL_COLOR_BUFFER_BIT,
                          GL_NEAREST);
    }

    // Tells the driver that these pixels are no longer needed, which saves phones from writing them back to
    // memory.
    static void invalidate(const Surface& surface) {
        constexpr GLenum Parts[] = {GL_DEPTH_STENCIL_ATTACHMENT, GL_COLOR_ATTACHMENT0};
        glBindFramebuffer(GL_READ_FRAMEBUFFER, surface.framebuffer);
        glInvalidateFramebuffer(GL_READ_FRAMEBUFFER, surface.color ? 2 : 1, Parts);
    }

    // Sends the draw calls to a software renderer in portions, so that it can fill the first triangles while
    // the next ones are still being prepared.
    void flushInPortions(int corners) {
        constexpr int Portion = 50'000;
        if (softwareRenderer && (sent += corners) >= Portion) {
            sent = 0;
            glFlush();
        }
    }

    void leaveTexture() {
        if (const auto left = std::exchange(target, {}).texture; left && gl(*left).surface.framebuffer) {
            const GlTexture& texture = gl(*left);
            if (texture.surface.color) copy(texture.surface, texture.resolved);
            invalidate(texture.surface);
        }
    }

    void prepare(GlTexture& texture, const GpuState::Target& wanted) const {
        const int samples = softwareRenderer ? 0 : wanted.samples;
        const bool ready =
            texture.surface.framebuffer && texture.depth == wanted.depth && texture.samples == samples;
        if (ready || !texture.name) return;
        texture.depth = wanted.depth;
        texture.samples = samples;
        texture.surface = surface(wanted.texture->width, wanted.texture->height, samples, wanted.depth,
                                  GL_RGBA8, samples ? 0 : texture.name);
        if (!samples) return;
        texture.resolved = framebuffer();
        glBindFramebuffer(GL_FRAMEBUFFER, texture.resolved);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture.name, 0);
    }

    void enter(const GpuState::Target& wanted) {
        if (target != wanted) leaveTexture();
        const Surface* surface = &back;
        if (wanted.texture) {
            GlTexture& texture = gl(*wanted.texture);
            prepare(texture, wanted);
            surface = &texture.surface;
        }
        target = wanted;
        hasTarget = surface->framebuffer;
        glBindFramebuffer(GL_FRAMEBUFFER, surface->framebuffer);
        glViewport(0, 0, surface->width, surface->height);
    }

    // Vertex arrays are cached by their inputs, since specifying these costs more than the draw call.
    bool bindVertices(const GpuState& state) {
        GlBuffer::Key key{};
        for (int slot = 0; slot < Slots; ++slot) {
            const auto& input = state.inputs[slot];
            if (!input.buffer) continue;
            if (!gl(*input.buffer).name) return false;
            key[slot] = gl(*input.buffer).id << 16 | input.offset << 8 | input.floats;
        }
        if (!key[0] || !gl(*state.indices).name) return false;
        key[Slots] = gl(*state.indices).id;

        auto& arrays = gl(*state.inputs[0].buffer).arrays;
        for (const auto& [known, array] : arrays) {
            if (known != key) continue;
            glBindVertexArray(array);
            return true;
        }
        if (arrays.size() >= 16) arrays.clear();  // most of them belong to deleted buffers
        arrays.emplace_back(key, name<glGenVertexArrays, glDeleteVertexArrays>());
        glBindVertexArray(arrays.back().second);
        for (int slot = 0; slot < Slots; ++slot) {
            const auto& [buffer, offset, floats] = state.inputs[slot];
            if (!buffer) continue;
            glBindBuffer(GL_ARRAY_BUFFER, gl(*buffer).name);
            glVertexAttribPointer(slot, floats, GL_FLOAT, GL_FALSE, buffer->floats * sizeof(float),
                                  reinterpret_cast<const void*>(offset * sizeof(float)));
            glEnableVertexAttribArray(slot);
        }
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, gl(*state.indices).name);
        return true;
    }

    static void sendBlending(GpuBlending blending) {
        const auto code = static_cast<uint32_t>(blending);
        enable(GL_BLEND, !covers(blending));
        enable(GL_SAMPLE_ALPHA_TO_COVERAGE, blending == GpuBlending::Coverage);
        glBlendFunc(Factors.at(code & 0xFFFF), Factors.at(code >> 16));
    }
    static void sendCulling(GpuFaces faces) {
        enable(GL_CULL_FACE, faces != GpuFaces::None);
        if (faces != GpuFaces::None) glCullFace(Faces.at(static_cast<size_t>(faces)));
        glFrontFace(GL_CW);  // our front faces are counter-clockwise, but VertexTail flips the picture
    }
    static void sendDepth(const GpuState::Depth& depth) {
        glEnable(GL_DEPTH_TEST);
        glDepthFunc(comparison(depth.compare));
        glDepthMask(depth.write);
    }
    static void sendScissor(const std::optional<GpuState::Scissor>& area) {
        enable(GL_SCISSOR_TEST, area.has_value());
        if (area) glScissor(area->x, area->y, area->width, area->height);
    }
    static void sendStencil(const GpuState::Stencil& stencil) {
        const auto action = [](GpuAction action) { return Actions.at(static_cast<size_t>(action)); };
        glEnable(GL_STENCIL_TEST);
        glStencilFunc(GL_ALWAYS, 0, 255);
        glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
        glStencilMask(stencil.writeMask);
        if (stencil.faces == GpuFaces::None) return;
        const GLenum faces = Faces.at(static_cast<size_t>(stencil.faces));
        glStencilFuncSeparate(faces, comparison(stencil.compare), stencil.reference, stencil.readMask);
        glStencilOpSeparate(faces, action(stencil.fail), action(stencil.depthFail), action(stencil.pass));
    }

    void send(const GpuState& state, uint32_t changes) {
        const auto changed = [changes](uint32_t what) { return (changes & what) != 0; };
        if (changed(GpuChange::Target)) enter(state.target);
        if (changed(GpuChange::Target | GpuChange::Scissor)) sendScissor(state.scissor);
        if (changed(GpuChange::Blending)) sendBlending(state.blending);
        if (changed(GpuChange::Colors)) {
            glColorMask(state.colors & 1, (state.colors & 2) != 0, (state.colors & 4) != 0,
                        (state.colors & 8) != 0);
        }
        if (changed(GpuChange::Culling)) sendCulling(state.culling);
        if (changed(GpuChange::Depth)) sendDepth(state.depth);
        if (changed(GpuChange::Stencil)) sendStencil(state.stencil);
        if (changed(GpuChange::Vertices)) hasVertices = bindVertices(state);
        if (changes >= GpuChange::Texture) sendTextures(state, changes);

        const GlProgram& program = gl(*state.program);
        if (changed(GpuChange::Program)) glUseProgram(program.name);
        for (size_t stage = 0; stage < 2; ++stage) {
            if (changed(GpuChange::Constants << stage) && program.registers[stage]) {
                glUniform4fv(program.constants[stage], program.registers[stage],
                             &state.constants[stage][0].x);
            }
        }
    }

    void sendTextures(const GpuState& state, uint32_t changes) const {
        for (int slot = 0; slot < Slots; ++slot) {
            if (changes & GpuChange::Texture << slot) {
                const auto& texture = state.textures[slot];
                glActiveTexture(GL_TEXTURE0 + slot);
                glBindTexture(GL_TEXTURE_2D, texture ? gl(*texture).name : 0);
            }
            if (changes & (GpuChange::Texture | GpuChange::Sampler) << slot) {
                const auto& texture = state.textures[slot];
                auto [filter, mip, wrap] = state.samplers[slot];
                // A texture with one level needs no mipmap filter. A software renderer keeps it: for
                // `mip` 1, OneLevel has a filter that reads one pixel, while GL_LINEAR reads four.
                if (!softwareRenderer && texture && texture->levels == 1) mip = {};
                glBindSampler(slot, samplers.at(filter + 2 * mip + 6 * wrap));
            }
        }
    }
};

GlDevice::GlDevice(GlContext context) : _inside(new Inside(std::move(context))) {}
GlDevice::~GlDevice() = default;

std::string GlDevice::info() const { return reinterpret_cast<const char*>(glGetString(GL_RENDERER)); }
int GlDevice::maxTextureSize() const {
    GLint size = 0;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &size);
    return size;
}

void GlDevice::make(GpuTexture& texture) {
    constexpr std::array<GLenum, 3> Formats{GL_RGBA8, GL_COMPRESSED_RGB8_ETC2, GL_COMPRESSED_RGBA8_ETC2_EAC};
    auto made = ::make<GlTexture>();
    made->name = _inside->texture(texture.width, texture.height, texture.levels,
                                  Formats.at(static_cast<size_t>(texture.format)));
    if (texture.format == GpuFormat::Plain && !texture.target) {
        // Images store blue first, so red and blue are swapped.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_R, GL_BLUE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_B, GL_RED);
    }
    texture.kept = std::move(made);
}

void GlDevice::make(GpuBuffer& buffer) {
    static uint64_t made = 0;
    buffer.kept = ::make<GlBuffer>(_inside->name<glGenBuffers, glDeleteBuffers>(), ++made);
}

void GlDevice::make(GpuProgram& program, const std::string& vertex, const std::string& fragment) {
    auto made = ::make<GlProgram>();
    made->name = GlName(_inside->context, glCreateProgram(), [](uint32_t name) { glDeleteProgram(name); });
    const auto failed = [](const char* what, GLuint name, auto getLog) {
        std::string log(2000, '\0');
        GLsizei length = 0;
        getLog(name, static_cast<GLsizei>(log.size()), &length, log.data());
        throw Error(std::string("[GlDevice] ") + what + ": " + log.substr(0, length));
    };
    const auto compile = [&](GLenum kind, const char* what, std::array<const char*, 5> texts) {
        const GlName shader(_inside->context, glCreateShader(kind),
                            [](uint32_t name) { glDeleteShader(name); });
        glShaderSource(shader, texts.size(), texts.data(), nullptr);
        glCompileShader(shader);
        GLint compiled = 0;
        glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
        if (!compiled) failed(what, shader, glGetShaderInfoLog);
        glAttachShader(made->name, shader);
    };
    const char* const samples = _inside->softwareRenderer ? FullSamples : "";
    compile(GL_VERTEX_SHADER, "vertex program",
            {Head, samples, "#define main shape\n#line 1\n", vertex.c_str(), VertexTail});
    compile(GL_FRAGMENT_SHADER, "fragment program",
            {Head, samples, _inside->softwareRenderer ? HardCut : SoftCut, "#line 1\n", fragment.c_str()});
    glLinkProgram(made->name);
    GLint linked = 0;
    glGetProgramiv(made->name, GL_LINK_STATUS, &linked);
    if (!linked) failed("program", made->name, glGetProgramInfoLog);
    // Detached shaders are freed now. Otherwise the compiler's data about them would stay in memory as long
    // as the program.
    std::array<GLuint, 2> shaders{};
    glGetAttachedShaders(made->name, shaders.size(), nullptr, shaders.data());
    for (const GLuint shader : shaders) glDetachShader(made->name, shader);

    glUseProgram(made->name);
    GLint uniforms = 0;
    glGetProgramiv(made->name, GL_ACTIVE_UNIFORMS, &uniforms);
    for (GLint i = 0; i < uniforms; ++i) {
        char name[64];
        GLint size = 0;
        GLenum type = 0;
        glGetActiveUniform(made->name, i, sizeof name, nullptr, &size, &type, name);
        const GLint location = glGetUniformLocation(made->name, name);
        if (type == GL_SAMPLER_2D) {
            const int slot = name[0] == 't' && name[2] == 0 ? name[1] - '0' : -1;
            if (slot < 0 || slot >= Slots)
                throw Error(std::string("[GlDevice] a sampler must be named t0 to t7: ") + name);
            glUniform1i(location, slot);
        }
        for (const size_t stage : {0, 1}) {
            if (std::string_view(name) != (stage ? "fc[0]" : "vc[0]")) continue;
            made->constants[stage] = location;
            made->registers[stage] = size;
        }
    }
    program.kept = std::move(made);
    _inside->compiled = true;
}

void GlDevice::upload(GpuTexture& texture, const Image& image) {
    if (!gl(texture).name) return;
    glActiveTexture(UploadUnit);
    glBindTexture(GL_TEXTURE_2D, gl(texture).name);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, texture.width, texture.height, GL_RGBA, GL_UNSIGNED_BYTE,
                    image.pixels());
    if (texture.levels > 1) glGenerateMipmap(GL_TEXTURE_2D);
}

void GlDevice::upload(GpuTexture& texture, std::span<const Span> levels) {
    if (!gl(texture).name) return;
    const GLenum format =
        texture.format == GpuFormat::Compressed ? GL_COMPRESSED_RGB8_ETC2 : GL_COMPRESSED_RGBA8_ETC2_EAC;
    glActiveTexture(UploadUnit);
    glBindTexture(GL_TEXTURE_2D, gl(texture).name);
    for (size_t i = 0; i < levels.size(); ++i) {
        glCompressedTexSubImage2D(GL_TEXTURE_2D, static_cast<GLint>(i), 0, 0, std::max(texture.width >> i, 1),
                                  std::max(texture.height >> i, 1), format,
                                  static_cast<GLsizei>(levels[i].size()), levels[i].data());
    }
}

void GlDevice::upload(GpuBuffer& buffer, Span bytes) {
    GlBuffer& target = gl(buffer);
    if (!target.name) return;
    // Index buffers are uploaded like this, too, since binding them to GL_ELEMENT_ARRAY_BUFFER would change
    // the bound vertex array.
    glBindBuffer(GL_ARRAY_BUFFER, target.name);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(bytes.size()), bytes.data(),
                 std::exchange(target.uploaded, true) ? GL_DYNAMIC_DRAW : GL_STATIC_DRAW);
}

void GlDevice::uploadScene(Span bytes) {
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, _inside->scene);
    glBufferData(GL_UNIFORM_BUFFER, static_cast<GLsizeiptr>(bytes.size()), bytes.data(), GL_DYNAMIC_DRAW);
}

void GlDevice::configureBackBuffer(int width, int height, int samples, bool depth) {
    _inside->back = {};
    if (width <= 0 || height <= 0) return;
    _inside->back = samples > 0 && !_inside->softwareRenderer
                        ? _inside->surface(width, height, samples, depth, GL_RGB8)
                        : _inside->texturedSurface(width, height, depth);
}

void GlDevice::clear(const GpuState& state, uint32_t changes, const GpuClear& clear) {
    if (changes & GpuChange::Target) _inside->enter(state.target);
    if (!_inside->hasTarget) return;
    glDisable(GL_SCISSOR_TEST);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glDepthMask(GL_TRUE);
    glStencilMask(255);
    glClearColor(clear.color.r, clear.color.g, clear.color.b, clear.color.a);
    glClearDepthf(clear.depth);
    glClearStencil(clear.stencil);
    glClear((clear.planes & 1 ? GL_COLOR_BUFFER_BIT : 0) | (clear.planes & 2 ? GL_DEPTH_BUFFER_BIT : 0) |
            (clear.planes & 4 ? GL_STENCIL_BUFFER_BIT : 0));
}

void GlDevice::draw(const GpuState& state, uint32_t changes, int first, int count) {
    if (changes) _inside->send(state, changes);
    if (!_inside->hasTarget || !_inside->hasVertices || !gl(*state.program).name) return;
    glDrawElements(GL_TRIANGLES, count, GL_UNSIGNED_SHORT,
                   reinterpret_cast<const void*>(first * sizeof(uint16_t)));
    _inside->flushInPortions(count);
}

void GlDevice::present() {
    if (std::exchange(_inside->compiled, false)) glReleaseShaderCompiler();  // frees some megabytes
    _inside->leaveTexture();
    Surface &back = _inside->back, &picture = _inside->picture;
    if (!back.framebuffer) return;
    if (picture.width != back.width || picture.height != back.height)
        picture = _inside->texturedSurface(back.width, back.height, false);
    if (back.textured) {  // without multisampling the two textures are swapped instead of copied
        std::swap(back.color, picture.color);
        for (const Surface* surface : {&picture, &back}) {
            glBindFramebuffer(GL_FRAMEBUFFER, surface->framebuffer);
            glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, surface->color, 0);
        }
    } else {
        Inside::copy(back, picture.framebuffer);
    }
    Inside::invalidate(back);
    if (_inside->softwareRenderer) glFlush();
    _inside->presented.change();
}

Image GlDevice::readBack() {
    const Surface& back = _inside->back;
    Image image(back.width, back.height);
    if (image.empty()) return image;
    const Surface plain = _inside->surface(back.width, back.height, 0, false, GL_RGB8);
    Inside::copy(back, plain.framebuffer);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, plain.framebuffer);
    uint8_t* pixels = image.edit();
    glReadPixels(0, 0, back.width, back.height, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
    for (size_t i = 0; i < size_t{4} * back.width * back.height; i += 4) std::swap(pixels[i], pixels[i + 2]);
    return image;
}

GpuPicture GlDevice::picture() const {
    const Surface& picture = _inside->picture;
    return {
        picture.color, {0, 0, double(picture.width), double(picture.height)}, _inside->presented.number()};
}

std::string GlDevice::error() {
    std::string text;
    for (GLenum error = glGetError(); error != GL_NO_ERROR; error = glGetError()) {
        char code[12];
        std::snprintf(code, sizeof code, "0x%04x ", error);
        text += code;
    }
    return text;
}
