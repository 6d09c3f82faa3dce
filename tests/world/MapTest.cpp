/*
 * Checks the shipped maps for playable layouts, and the map code for damaged files, culling,
 * fading and cleanup. The layout tests load each map in turn and ask its physics and its meshes,
 * not its data alone: rays test for free ground, a search over a grid finds where a tank can go,
 * and leaf positions show how wide a bush looks. The other tests change the stored files or the
 * camera and compare what the world then shows.
 */
#include "world/Map.h"

#include <gtest/gtest.h>

#include <set>

#include "engine/render/Geometry.h"
#include "engine/scene/Mesh.h"
#include "field/MapPhysicalObject.h"
#include "tests/world/TestWorld.h"
#include "world/MapDisplayObject.h"

namespace {

using glm::dvec2;

bool isFree(PhysicsWorld& physics, dvec2 from, dvec2 to) {
    // Sensors do not block the way. The hits may come in any order, since one solid fixture is
    // enough to clear the flag.
    bool free = true;
    physics.rayCast(from, to, [&](const PhysicsHit& hit) {
        free &= hit.fixture->sensor;
        return 1.;
    });
    return free;
}

// The points of a grid that a tank can reach from `start`.
std::set<std::pair<int, int>> reachable(const Map& map, PhysicsWorld& physics, dvec2 start) {
    constexpr double Room = 2.6;
    // A tank fits where its middle is in no wall and eight rays outwards are free: 2.6 units along
    // the axes and about 2.8 along the diagonals.
    const auto fits = [&](dvec2 at) {
        return !map.physicalObject()->isInWall(at) &&
               std::ranges::all_of(
                   std::array<dvec2, 4>{{{Room, 0}, {0, Room}, {2, 2}, {2, -2}}},
                   [&](dvec2 out) { return isFree(physics, at, at + out) && isFree(physics, at, at - out); });
    };
    std::set<std::pair<int, int>> reached;
    // Grid points lie 2 units apart: a start at (6.6, -3.8) becomes cell (3, -2), which is tested
    // at (6, -4).
    std::vector<glm::ivec2> open{glm::round(start / 2.)};
    // The limit ends the search on a map with a gap, where it could run on outside the border. The
    // caller takes that size as a failure.
    while (!open.empty() && reached.size() < 100'000) {
        const glm::ivec2 at = open.back();
        open.pop_back();
        // Several neighbours can push the same cell, so it is checked when it is taken out.
        if (reached.contains({at.x, at.y}) || !fits(dvec2(at) * 2.)) continue;
        reached.insert({at.x, at.y});
        for (const glm::ivec2 step : {glm::ivec2(1, 0), {-1, 0}, {0, 1}, {0, -1}}) open.push_back(at + step);
    }
    return reached;
}

// Returns the positions of a bush's leaves, relative to its middle.
std::vector<vec3> bushAt(const MapDisplayObject& display, dvec2 middle) {
    std::vector<vec3> leaves;
    for (const Ref<Mesh>& mesh : display.getDescendantsByType<Mesh>()) {
        // A bush is known by its material's property and by its place: column 3 of the transform
        // holds the translation.
        if (!mesh->material()->propertyExists("brushwoodFactor") ||
            glm::distance(middle, dvec2(mesh->transform[3].x, mesh->transform[3].z)) > .1)
            continue;
        const auto& stream = *mesh->geometry()->getVertexStream();
        const auto& numbers = stream.getStreamByComponent(VertexComponent::XYZ)->data();
        // Each vertex takes numFloats() numbers and starts with its position; the step skips the
        // rest.
        for (size_t i = 0; i < numbers.size(); i += size_t(stream.format().numFloats()))
            leaves.emplace_back(numbers[i], numbers[i + 1], numbers[i + 2]);
    }
    return leaves;
}

TEST(Map, EachShippedOneHasRoomForTheCameraAndAWayToEveryPoint) {
    WorldStage game;
    for (uint32_t id = 1; id < MapInfoManager::instance()->mapsCnt(); ++id) {
        PlainWorld world(game.scene);
        ASSERT_TRUE(world.setMap(id));
        game.load();
        const MapLayout& layout = world.map()->layout();
        PhysicsWorld& physics = *world.physicalObject();
        SCOPED_TRACE(world.map()->mapInfo().name);
        ASSERT_EQ(layout.playerSpawnPoints.size(), 14u);
        for (const SpawnPoint& spawn : layout.playerSpawnPoints) {
            // Angle 0 looks along (0, 1) and a quarter turn along (-1, 0). The map's centre is the
            // origin, so a spawn at (0, -50) with angle 0 gives a product of -50 and passes.
            const dvec2 at = spawn.position, ahead(-std::sin(spawn.angle), std::cos(spawn.angle));
            SCOPED_TRACE(testing::Message() << "spawn at " << at.x << ", " << at.y);
            EXPECT_LT(glm::dot(ahead, at), 0) << "the spawn point faces away from the map's centre";
            // The longer stretch is the one behind the tank, where the camera needs its room.
            EXPECT_TRUE(isFree(physics, at, at - 26. * ahead));
            EXPECT_TRUE(isFree(physics, at, at + 14. * ahead));
        }
        const auto reached = reachable(*world.map(), physics, layout.dominationPoints.at(0).position);
        EXPECT_LT(reached.size(), 100'000u) << "tanks can leave the map through a gap in its border";
        for (const auto* points :
             {&layout.playerSpawnPoints, &layout.propSpawnPoints, &layout.brushwoodPoints}) {
            for (const SpawnPoint& point : *points) {
                // A point counts as reachable if its nearest grid point was reached, rounded in
                // the same way as the start of the search.
                const glm::ivec2 cell(glm::round(point.position / 2.));
                EXPECT_TRUE(reached.contains({cell.x, cell.y}))
                    << point.position.x << ", " << point.position.y;
            }
        }
    }
}

TEST(Map, NoBushIsNarrowerThanWhatItHides) {
    WorldStage game;
    for (uint32_t id = 1; id < MapInfoManager::instance()->mapsCnt(); ++id) {
        PlainWorld world(game.scene);
        ASSERT_TRUE(world.setMap(id));
        game.load();
        world.map()->displayObject().showBrushwood();
        const MapLayout& layout = world.map()->layout();
        for (size_t i = 0; i < layout.svgBrushwoodObjects.size(); ++i) {
            const dvec2 middle = layout.brushwoodPoints[i].position;
            const auto leaves = bushAt(world.map()->displayObject(), middle);
            ASSERT_FALSE(leaves.empty());
            for (const dvec2& corner : layout.svgBrushwoodObjects[i].outline) {
                const dvec2 out = corner - middle, way = glm::normalize(out);
                double reach = 0;
                // Finds how far the leaves above a height of 1 reach towards this corner. For a
                // corner 3 units from the middle, some leaf must lie more than 3 units out in that
                // direction.
                for (const vec3& leaf : leaves) {
                    if (leaf.y > 1) reach = std::max(reach, glm::dot(dvec2(leaf.x, leaf.z), way));
                }
                EXPECT_GT(reach, glm::length(out)) << world.map()->mapInfo().name << ' ' << i;
            }
        }
    }
}

TEST(Map, HasNoWallsWhenItsLayoutIsMissingOrDamaged) {
    WorldStage game;
    game.runtime.files.app.erase("assets/model/scene/saltmere/saltmere.svg");
    game.runtime.files.app["assets/model/scene/harrow/harrow.svg"] = {'<', 's'};
    PlainWorld world(game.scene);
    // The same world takes a missing, a damaged and an intact layout in turn, so a failed map must
    // not spoil the next one.
    for (const auto& [id, hasWalls] : {std::pair(1u, false), {2u, false}, {3u, true}}) {
        world.setMap(id);
        game.load();
        EXPECT_EQ(world.map()->hasWalls(), hasWalls) << id;
    }
    const Map* last = world.map();
    // An unknown id is refused, and the current map stays in place as the same object.
    EXPECT_FALSE(world.setMap(99));
    EXPECT_EQ(world.map(), last);
}

TEST(Map, TakesTheInstalledFileWhenTheStoredOneIsDamaged) {
    WorldStage game;
    const std::string folder = "assets/model/scene/harrow/";
    // The second text is well-formed XML but no map, so parsing without an error is not enough to
    // accept a stored file.
    for (const char* wrong : {"{\"error\":\"service busy\"}", "<html><p>Welcome to the hotel</p></html>"}) {
        SCOPED_TRACE(wrong);
        for (const char* name : {"harrow.svg", "harrow.xml", "sun.xml"})
            game.runtime.files.write(Root::Cache, folder + name, span(wrong));
        PlainWorld world(game.scene);
        world.setMap(2);
        game.load();
        EXPECT_TRUE(world.map()->hasWalls());
        for (const char* air : {"fogColor", "shadowmap"})
            EXPECT_TRUE(game.scene->properties.propertyExists(air)) << air;
        world.dispose();
        // Empties the library, so that the second round does not find the files loaded in the
        // first.
        ResourceLibrary::instance()->removeAllItems({});
    }
}

TEST(Map, DrawsWhatIsInViewFadesOneBushAndLeavesNothingBehind) {
    WorldStage game;
    PlainWorld world(game.scene);
    world.setMap(1);
    world.addToScene();
    game.load();
    MapDisplayObject& display = world.map()->displayObject();
    display.showBrushwood();
    const auto trianglesFrom = [&](float z) {
        SceneNodeUtils::setLocalToWorld(world.camera().get(), glm::translate(mat4(1), vec3(0, 7, z)));
        game.draw();
        return game.scene->numTriangles();
    };
    // What lies outside the view must not be drawn: at 100, less than a third of the triangles
    // seen from -400 may remain.
    EXPECT_LT(trianglesFrom(100) * 3, trianglesFrom(-400));

    const auto faded = [&] {
        return std::ranges::count_if(display.getDescendantsByType<Mesh>(), [](const Ref<Mesh>& mesh) {
            return mesh->material()->getProperty("brushwoodFactor").number(1) < 1;
        });
    };
    // Fades the mesh of a single bush; the second call takes the fade back.
    display.setInBrushwood("3");
    EXPECT_EQ(faded(), 1);
    display.setInBrushwood("");
    EXPECT_EQ(faded(), 0);

    for (const char* air : {"fogColor", "shadowmap", "shadowFall"})
        EXPECT_TRUE(game.scene->properties.propertyExists(air)) << air;
    // The scene outlives the world, so the properties and meshes that the map put there have to go
    // with dispose().
    world.dispose();
    EXPECT_TRUE(std::ranges::none_of(std::array{"fogColor", "shadowmap", "shadowFall"}, [&](const char* air) {
        return game.scene->properties.propertyExists(air);
    }));
    EXPECT_TRUE(game.scene->getDescendantsByType<Mesh>().empty());
}

}  // namespace
