/*
 * Writes the vertex shader that works out a particle's quad from its attributes and `emitterTime`
 * alone. Nothing is carried over between frames, so the time may jump in either direction. The age
 * comes first, then colour, corner and flight, and lastly the corner is placed in the world. The
 * variables `uv` and `color` must keep their names, because pixel() reads them.
 */
#include "engine/particle/GpuParticleShader.h"

#include "engine/particle/GpuParticleEmitter.h"

std::string GpuParticleShader::position(ShaderBuilder& b) {
    using C = ParticleVertexComponent;
    using P = ParticleProperties;
    const std::string local = b.mesh.getParameter("localToWorld", 16);

    // Each quad shows a particle during one section of its life. `part` is the share of the section that has
    // passed. Outside the section, the quad has size 0.
    b.vs("vec4 info = {};", b.attribute(C::PARTICLE_INFO));
    b.vs("int flags = int(info.w);");
    // `info.x` is the start of the section, `info.y` its length and `info.z` the period after
    // which a looping one repeats. With 1, 0.5 and 2, an `emitterTime` of 5.25 gives 4.25, then
    // 0.25 after mod(), so `part` is 0.5.
    b.vs("float time = {} - info.x;", b.mesh.getParameter("emitterTime", 1));
    b.vs("bool shown = time >= 0. && ((flags & 8) != 0 || time < info.y);");
    b.vs("time = mod(time, info.z);");
    b.vs("shown = shown && time < info.y;");
    b.vs("float part = time / info.y;");

    b.vs("vec4 colors = {};", b.attribute(C::PARTICLE_COLOR));
    // Each number holds a colour as 0xRRGGBB. A float stores 24-bit integers exactly, so no
    // channel is lost.
    b.vs("uvec2 both = uvec2(colors.xy);");
    b.vs("mat2x3 rgb = mat2x3(vec3(uvec3(both.x >> 16, both.x >> 8, both.x) & 255u),");
    b.vs("                    vec3(uvec3(both.y >> 16, both.y >> 8, both.y) & 255u)) / 255.;");
    b.vs("vec4 color = mix(vec4(rgb[0], colors.z), vec4(rgb[1], colors.w), part);");

    b.vs("int id = flags & 3;");
    b.vs("vec2 uv = vec2(id == 1 || id == 2, id >= 2);");
    b.vs("vec2 corner = vec2(uv.x - .5, .5 - uv.y);");
    b.vs("uv = vec2(dot({}, vec3(uv, 1)), dot({}, vec3(uv, 1)));", b.mesh.getParameter("tcUMultiplier", 3),
         b.mesh.getParameter("tcVMultiplier", 3));
    // Has to precede the scaling by size: PIVOT_LEFT moves x from -0.5..0.5 to 0..1, in units of
    // the quad.
    b.vs("corner.x += .5 * (float((flags & 1024) != 0) - float((flags & 2048) != 0));");
    b.vs("corner.y += .5 * (float((flags & 512) != 0) - float((flags & 256) != 0));");
    b.vs("vec4 sizes = {};", b.attribute(C::PARTICLE_SIZE));
    b.vs("corner *= shown ? mix(sizes.xy, sizes.zw, part) : vec2(0);");
    b.vs("vec4 turn = mix({}, {}, part);", b.attribute(C::PARTICLE_START_ROTATION),
         b.attribute(C::PARTICLE_END_ROTATION));

    // Damping multiplies the particle's speed by `force.w` every 0.03 seconds.
    b.vs("vec3 speed = {};", b.attribute(C::PARTICLE_VELOCITY));
    b.vs("vec4 force = {};", b.attribute(C::PARTICLE_ACCELERATOR));
    // The damped path is a geometric series: with a `force.w` of 0.5 and a time of 0.06, two steps
    // give 0.03 * (1 + 0.5) = 0.045 times the speed. `force.w` must not be 1, which would divide
    // by zero.
    b.vs("vec3 at = {} + .5 * force.xyz * time * time", b.attribute(C::PARTICLE_START_POSITION));
    b.vs("    + speed * (1. - pow(force.w, time * 100. / 3.)) / (1. - force.w) * .03;");

    const auto turned = [](const char* way) {
        return ShaderBuilder::fill(
            "{} + 2. * (cross(turn.xyz, cross(turn.xyz, {})) + turn.w * cross(turn.xyz, {}))",
            {way, way, way});
    };
    const auto orientation = uint32_t(b.mesh.getConstant("orientation", P::ORIENTATION_BILLBOARD).number());
    if (orientation == P::ORIENTATION_FREE || orientation == P::ORIENTATION_DIRECTION_FREE) {
        if (orientation == P::ORIENTATION_FREE) {
            b.vs("vec3 up = vec3(0, 0, 1), side = vec3(1, 0, 0);");
        } else {
            b.vs("vec3 up = normalize(speed), side = normalize(cross(vec3(0, 1, 0), up));");
        }
        b.vs("vec3 offset = corner.x * side + corner.y * up;");
        return onScreen(b, ShaderBuilder::fill("({} * vec4(at + {}, 1.)).xyz", {local, turned("offset")}));
    }
    b.vs("vec3 world = ({} * vec4(at, 1.)).xyz;", local);
    b.vs("vec3 eye = normalize(world - {});", b.scene.getParameter("cameraPosition", 3));
    if (orientation == P::ORIENTATION_BILLBOARD) {
        b.vs("vec3 side = cross(eye, {}), up = normalize(cross(side, eye));",
             b.scene.getParameter("cameraUp", 3));
    } else {
        b.vs("vec3 up = normalize(mat3({}) * speed), side = normalize(cross(eye, up));", local);
    }
    // Here `local` has moved only the quad's centre, so the global scale must be applied to the
    // offset separately.
    b.vs("vec3 offset = vec3(corner * {}, 0);", b.mesh.getParameter("globalScale", 1));
    b.vs("offset = {};", turned("offset"));
    // `offset.z` is dropped, so a turn about x or y makes the quad narrower instead of tilting it.
    return onScreen(b, "world + offset.x * side + offset.y * up");
}
