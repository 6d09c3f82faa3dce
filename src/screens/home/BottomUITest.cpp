/*
 * Provides a test panel for placing light effects and trying out looks and tanks in the garage.
 * EffectDesk reads numbers and a model name from a grid of text fields; its buttons apply or
 * release the effects, choose a composed pattern for the preview, or set the tank of the
 * BottomUITest that holds it. tankOnShow then looks up the data of that tank.
 */
#include "screens/home/BottomUITest.h"

#include "data/rows/TankRows.h"
#include "engine/scene/Transform3D.h"
#include "game/garage/TankManager.h"
#include "game/player/GameTables.h"
#include "lobby/ExhibitionUI.h"
#include "screens/kit/Kit.h"
#include "ui/widgets/text/UIInputText.h"
#include "world/EntityDisplayManager.h"

namespace {

class EffectDesk : public UIViewContainer2D {
public:
    // The fields are named by row and column, from "0_1" to "6_3". Rows 0 to 5 belong to the three
    // effects, and the model name is typed in "6_1". All start at "0", so an effect has a scale of
    // 0 until its second row is filled.
    EffectDesk() {
        Layout.build(*this);
        for (int row = 0; row < 7; ++row) {
            for (int column = 1; column <= 3; ++column) {
                field(row, column).setDefaultTextFormat({.size = 16, .rgb = 0xEAE8D6});
                field(row, column).textField()->setText("0");
            }
        }
    }
    void dispose() override {
        // Takes back the previewed looks when the panel goes, but only while the exhibition still
        // exists.
        if (ExhibitionUI::instance()) lobby().previewedLooks = {};
        UIViewContainer2D::dispose();
    }
    static const ScreenLayout Layout;

private:
    UIInputText& field(int row, int column) const {
        return *find<UIInputText>(std::to_string(row) + "_" + std::to_string(column));
    }
    // Text that gives no finite number counts as 0, so no NaN or infinity gets into a transform.
    double typed(int row, int column) const {
        const double value = toNumber(field(row, column).textField()->text());
        return std::isfinite(value) ? value : 0;
    }

    // Each effect has two rows of text fields: one for its position and one for its scale.
    void onEntityButtonClicked() {
        // `row` moves on by 2 for each effect, so rows 0, 2 and 4 hold the positions and row / 2
        // gives the slots 0, 1 and 2 in _handles.
        int row = 0;
        for (const char* pool : {"light_borrel", "light_turret", "light_body"}) {
            const auto place = make<Transform3D>();
            place->setTo(typed(row, 1), typed(row, 2), typed(row, 3));
            place->setScale(typed(row + 1, 1), typed(row + 1, 2), typed(row + 1, 3));
            _handles[row / 2] = EntityDisplayManager::instance()->apply(pool, 10, place);
            row += 2;
        }
    }
    void onRemoveEntityButtonClicked() {
        for (const uint32_t handle : _handles) EntityDisplayManager::instance()->release(handle);
    }
    void on1Clicked() { lobby().previewedLooks.composedPattern = 1; }
    void on2Clicked() { lobby().previewedLooks.composedPattern = 2; }
    void on3Clicked() {
        // An unknown name leaves the tank as it is. The cast to a reference throws if the parent
        // is not a BottomUITest, so the panel must be its direct child.
        if (const auto model =
                GameTables::TANK_MODEL().find(&DB_TANK_MODEL::name, field(6, 1).textField()->text()))
            dynamic_cast<BottomUITest&>(*parent()).tank = model->model_id;
    }

    // One handle for each effect, kept from apply so that the remove button can release them.
    std::array<uint32_t, 3> _handles{};
};

const ScreenLayout EffectDesk::Layout{
    LayoutName{"bottom_test"},
    {
        {"onEntityButtonClicked", &EffectDesk::onEntityButtonClicked},
        {"onRemoveEntityButtonClicked", &EffectDesk::onRemoveEntityButtonClicked},
        {"on1Clicked", &EffectDesk::on1Clicked},
        {"on2Clicked", &EffectDesk::on2Clicked},
        {"on3Clicked", &EffectDesk::on3Clicked},
    }};

}  // namespace

BottomUITest::BottomUITest() { addChild(make<EffectDesk>()); }

const TankData* BottomUITest::tankOnShow() const { return TankManager::getTankData(tank); }
