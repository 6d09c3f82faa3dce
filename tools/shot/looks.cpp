/*
 * Draws a sheet of tanks for each kind of decoration, with the looks taken from the game's own
 * tables. For each row, the shot builds a set of material properties, and Fitting::show() renders
 * a tank with it into the next cell of a grid of 5 x 3. Fitting::save() writes the sheet and
 * starts an empty one. Textures are loaded completely before show() runs, so that no tank is drawn
 * without its look.
 */
#include "Showcase.h"
#include "content/ResourceController.h"
#include "content/StaticDataMapping.h"
#include "data/Tables.h"
#include "data/rows/LookRows.h"
#include "data/rows/TankRows.h"
#include "engine/render/RimShader.h"
#include "engine/resource/TextureLoader.h"
#include "runtime/display/Display.h"
#include "runtime/system/Runtime.h"

namespace {

// Renders a tank in different looks, side by side.
struct Fitting {
    static constexpr int Columns = 5, Rows = 3;
    Shot& shot;
    // Uses `shot`, which must therefore be declared before it. The viewport has the size of one
    // cell: 384 x 360 for a shot of 1920 x 1080.
    Showcase world{shot.window, shot.width / Columns, shot.height / Rows};
    int place = 0;

    explicit Fitting(Shot& shot) : shot(shot) {
        world.viewport.backgroundColor = 0x566067FF;
        StaticDataMapping::instance()->loadAll();
        while (!StaticDataMapping::instance()->isComplete()) rt().loop.runFor(1);
    }
    void show(const std::string& tank, const PropertySet& look, int body = 0, int turret = 0) {
        const auto shader = make<RimShader>();
        world.addTank(tank, shader, Showcase::lobby, {}, 215);
        for (const auto& mesh : world.scene->getDescendantsByType<Mesh>()) {
            // The look covers only the tank's own meshes, not its shadow. The widgets are added
            // after this loop, so they keep their own material as well.
            if (mesh->name.starts_with("tank_")) mesh->material()->setProperties(look);
        }
        const std::string widgets = "assets/model/tank/widget/";
        for (const int widget : {body, turret}) {
            // An id without a row, such as a default of 0 that the table doesn't contain, adds
            // nothing.
            if (const auto row = table<DB_TANK_WIDGET>()->find(&DB_TANK_WIDGET::id, widget))
                world.add(widgets + row->model_name, shader, Showcase::lobby, {}, 215);
        }
        const auto image = make<ImageNode>(world.picture({2, 4, -14}, {-.5f, 1.1f, 0}, 29));
        // Place 7 is column 2 of row 1, so with cells of 384 x 360 its image goes to (768, 360).
        image->x = place % Columns * image->image.width();
        image->y = place / Columns * image->image.height();
        shot.root->add(image);
        // Empties the scene for the next tank. The finished image is a copy in the shot's root and
        // isn't affected.
        world.clear();
        ++place;
    }
    void save(const std::string& name) {
        shot.save(name);
        shot.root->clear();
        place = 0;
    }
    static Ref<TextureResource> texture(const std::string& name, bool mipMapping = true) {
        const auto texture = TextureLoader::load(ResourceController::TANK_TEXTURE_PATH + name, mipMapping);
        Showcase::finishLoading();
        return texture;
    }
};

// Reads up to four numbers separated by commas. Reading stops at the end of a shorter list and
// leaves the rest at 0: "1,2" gives (1, 2, 0, 0).
vec4 numbers(const std::string& list) {
    vec4 result(0);
    std::istringstream in(list);
    char comma;
    for (int i = 0; i < 4; ++i) in >> result[i] >> comma;
    return result;
}
// Moves the colour up by one byte and leaves the lowest at 0: "FF8000" becomes 0xFF800000. Text
// that doesn't start with a hexadecimal number makes stoul() throw.
uint32_t packed(const std::string& color) { return uint32_t(std::stoul(color, nullptr, 16)) << 8; }

}  // namespace

// The patterns, decals, glows and skins that players can put on their tanks.
SHOT(looks) {
    Fitting fitting(shot);
    const auto tankName = [](int id) {
        // The id must be in the table, since the row is used without a test.
        return table<DB_TANK_MODEL>()->find(&DB_TANK_MODEL::model_id, id)->name;
    };
    for (const auto& row : *table<DB_PATTERN_MODEL>()) {
        if (row->texture.empty()) continue;
        fitting.show("taurus", {{"patternMap", fitting.texture(row->texture)},
                                {"patternColorR", packed(row->color_r)},
                                {"patternColorG", packed(row->color_g)},
                                {"patternColorB", packed(row->color_b)}});
    }
    fitting.save("looks-patterns");
    for (const auto& row : *table<DB_DECAL_MODEL>()) {
        if (!row->texture.empty())
            fitting.show(row->model_id % 2 ? "taurus" : "vela",
                         {{"decalMap", fitting.texture(row->texture)}});
    }
    fitting.save("looks-decals");
    for (const auto& row : *table<DB_COMPOSED_PATTERN_TEXTURE_INFO>()) {
        // Brings red, green and blue from 0..255 to 0..1 but leaves the fourth number as it is.
        vec4 color = numbers(row->color) / vec4(255, 255, 255, 1);
        const vec4 speed = numbers(row->speedAndUVScale);
        // The factor is a square: a `speed.z` of 2 makes the colour four times as strong, and 0.5
        // a quarter.
        if (row->shader_type != 1) color *= vec4(vec3(speed.z * speed.z), 1);
        // Two moments side by side show that the glow moves. The time is in milliseconds and only
        // its fraction counts: a scale of 0.0003 gives 0.6 after two seconds, and 1.5, so 0.5,
        // after five.
        for (const double seconds : {2., 5.}) {
            fitting.show("taurus",
                         {{"enable_composed_pattern_sharde", row->shader_type},
                          {"emissiveMap", fitting.texture(row->texture_resource_url, false)},
                          {"emissionColor", color},
                          {"borderScale", numbers(row->borderScale)},
                          {"uvkkScale", speed},
                          {"timeScale", glm::fract(numbers(row->timeScale) * float(seconds * 1000))}});
        }
    }
    fitting.save("looks-glows");
    for (const auto& row : *table<DB_TANK_SKIN>()) {
        if (row->id < 100)
            fitting.show(tankName(row->tank_model_id), {{"diffuseMap", fitting.texture(row->texture_name)}},
                         row->body_widget_id, row->turret_widget_id);
    }
    fitting.save("looks-skins");
}
