#include "app/AgreementDialog.h"

#include "runtime/base/Error.h"
#include "runtime/display/Display.h"
#include "runtime/text/Text.h"
#include "shell/AssetFile.h"

namespace {

constexpr Box Screen{0, 0, 1480, 800}, Shown{228, 160, 1024, 640}, Plate{270, 126, 484, 388};

Ref<Node> picture(const std::string& name, const Box& place) {
    const auto file = AssetFile::instance()->syncLoadFileFromAppFolder("assets/" + name);
    auto image = file ? Image::decode(*file) : std::nullopt;
    if (!image) throw Error("[AgreementDialog] there is no " + name);
    const auto node = make<ImageNode>(std::move(*image));
    node->x = place.x;
    node->y = place.y;
    node->setWidth(place.width);
    node->setHeight(place.height);
    return node;
}

Ref<Node> caption(const std::string& text, double size, uint32_t rgb, const Box& place) {
    const auto label = make<Label>(text, TextFormat{.size = size, .rgb = rgb});
    label->x = place.x + (place.width - label->width()) / 2;
    label->y = place.y + (place.height - label->height()) / 2;
    return label;
}

Ref<Node> button(const std::string& text, const std::string& look, uint32_t rgb, double x, Task onClick) {
    const Box place{Plate.x + x, Plate.y + 310, 212, 56};
    constexpr double Lip = 4;
    const auto state = [&](const std::string& name, double sunk) {
        const auto group = make<NodeGroup>();
        group->add(picture("ui2d/dialog/Dialog_" + look + name + ".png", place));
        group->add(caption(text, 26, rgb, {place.x, place.y + sunk, place.width, place.height - Lip}));
        return group;
    };
    const auto button = make<SimpleButton>(state("_BackGround", 0), state("_Pressed", Lip));
    button->name = text;
    button->onClick = std::move(onClick);
    return button;
}

}  // namespace

AgreementDialog::AgreementDialog(Stage& stage, const std::string& text, Answer answer) : _stage(stage) {
    _page->add(
        picture("ui/ExhibitionUI/loading_background.atf", {-Shown.x, -Shown.y, Screen.width, Screen.height}));
    const auto shade = make<Shape>();
    shade->beginFill(0x0B0E10, 0.74);
    shade->rect(-Shown.x, -Shown.y, Screen.width, Screen.height);
    _page->add(shade);
    _page->add(picture("ui2d/dialog/BackGround_Big.png", Plate));
    _page->add(caption("USER AGREEMENT", 35, 0xA3D119, {Plate.x, Plate.y + 4, Plate.width, 68}));

    TextBlock block;
    block.setContent({TextRun{text, {.size = 18, .rgb = 0xD0CABD}}});
    double baseline = Plate.y + 88;
    for (const auto& line : block.compose(432)) {
        baseline += 22;
        line->x = Plate.x + 26;
        line->y = baseline;
        _page->add(line);
    }
    _page->add(button("DECLINE", "NoButton", 0xD0CABD, 24, [answer] { answer(false); }));
    _page->add(button("ACCEPT", "YesButton", 0x1E1E14, 248, [answer] { answer(true); }));

    _stage.root->add(_page);
    _stage.onResize.add(this, &AgreementDialog::layOut);
    layOut();
}

void AgreementDialog::layOut() {
    const double scale = std::min(_stage.width() / Shown.width, _stage.height() / Shown.height);
    _page->scaleX = _page->scaleY = scale;
    _page->x = (_stage.width() - Shown.width * scale) / 2;
    _page->y = (_stage.height() - Shown.height * scale) / 2;
}
