#pragma once
#include <filesystem>
#include <fstream>

#include "content/StaticDataMapping.h"
#include "engine/resource/ResourceLibrary.h"
#include "engine/scene/Camera.h"
#include "engine/scene/Scene.h"
#include "runtime/base/Physics.h"
#include "shell/FrameClock.h"
#include "tests/ui/Screen.h"
#include "world/TankInfoManager.h"
#include "world/World.h"

// The game's real tables, models and effects, and a scene that is drawn on a dummy graphics card.
struct WorldStage : Screen {
    const Ref<Scene> scene = make<Scene>();

    WorldStage() {
        for (const char* folder : {"assets/db", "assets/model", "assets/effect"}) install(folder);
        StaticDataMapping::instance()->loadAll();
        runtime.loop.runFor(1000);
        tankInfos().init();
    }
    void install(const std::string& folder) {
        for (const auto& entry : std::filesystem::recursive_directory_iterator(appFolder() / folder)) {
            if (!entry.is_regular_file()) continue;
            Bytes& bytes = runtime.files.app[entry.path().lexically_relative(appFolder()).generic_string()];
            bytes.resize(entry.file_size());
            std::ifstream(entry.path(), std::ios::binary)
                .read(reinterpret_cast<char*>(bytes.data()), bytes.size());
        }
    }
    void load() {
        do {
            runtime.loop.runFor(10);
        } while (!ResourceLibrary::instance()->isCompleted());
    }
    void draw(int ms = 20) {
        setFrameClock(frameClock() + ms);
        scene->render(viewport);
    }
};

// A world with physics whose camera stands at the origin and looks along z.
struct PlainWorld : World {
    explicit PlainWorld(Ref<Scene> scene) : World(std::move(scene), 0.6) {
        _physicalObject = PhysicsWorld::make();
    }
};
