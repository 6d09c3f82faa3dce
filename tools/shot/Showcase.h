#pragma once
#include "Shot.h"
#include "engine/render/Shader.h"
#include "engine/resource/Viewport.h"
#include "engine/scene/Camera.h"
#include "engine/scene/Scene.h"
#include "runtime/system/SystemRuntime.h"
#include "shell/Single.h"

// Shows the shipped models without the rest of the game.
class Showcase {
    SystemRuntime _system{{.version = "shot", .bundleId = "shot", .folder = "brakmoor-shots"}};
    Stage3D _stage;

public:
    Showcase(Window& window, int width, int height);
    ~Showcase() { dropSingles(); }

    // The light on tanks in the game's lobby and in a battle.
    inline static const PropertySet lobby{{"skyColor", vec4(7, 28, 62, 255) / 255.f},
                                          {"groundColor", vec4(233, 225, 207, 255) / 255.f}},
        battle{{"skyColor", vec4(50, 50, 50, 255) / 255.f},
               {"groundColor", vec4(236, 236, 236, 255) / 255.f}};

    Viewport viewport;
    const Ref<Scene> scene = make<Scene>();

    void add(const std::string& path, Ref<Shader> shader, const PropertySet& look = {}, vec2 at = vec2(0),
             float turn = 0);
    // Adds a whole tank, or one of its parts, with its shadow on the ground.
    void addTank(const std::string& name, const Ref<Shader>& shader, const PropertySet& look = {},
                 vec2 at = vec2(0), float turn = 0, const char* part = "tank");
    void clear();
    Image picture(vec3 from, vec3 to, float degrees);
    static Bytes read(const std::string& path);
    static void finishLoading();

private:
    void place(const Ref<AbstractSceneNode>& node, vec2 at, float turn);
    const Ref<Camera> _camera = make<Camera>();
};
