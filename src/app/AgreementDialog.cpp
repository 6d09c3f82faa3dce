#include "app/AgreementDialog.h"

#include "runtime/Display.h"
#include "runtime/Text.h"

namespace {

constexpr double Width = 1024, Height = 640;
constexpr uint32_t Night = 0x0B0E10, Gun0 = 0x14191C, Gun1 = 0x1F272B, Gun2 = 0x344046, Edge = 0xB9C2BC,
                   Signal = 0xF07D1A, Ember = 0xA34A0C, Sand = 0xD0CABD, White = 0xEAE8D6, Dark = 0x1E1E14,
                   Green = 0xA3D119;

void outline(Shape& shape, const Box& box, double topLeft, double bottomRight) {
    const double right = box.x + box.width, bottom = box.y + box.height;
    shape.polygon(std::array<glm::dvec2, 6>{{{box.x + topLeft, box.y},
                                             {right, box.y},
                                             {right, bottom - bottomRight},
                                             {right - bottomRight, bottom},
                                             {box.x, bottom},
                                             {box.x, box.y + topLeft}}});
}

// The one surface of the game: flat, corners cut at the top left and the bottom right, a thin light edge that
// is brighter on top.
Ref<Shape> plate(const Box& box, uint32_t fill, double topLeft, double bottomRight, bool edge = true) {
    const auto shape = make<Shape>();
    shape->beginFill(fill);
    outline(*shape, box, topLeft, bottomRight);
    shape->endFill();
    if (!edge) return shape;
    shape->line(1, Edge, 0.3);
    outline(*shape, {box.x + 0.5, box.y + 0.5, box.width - 1, box.height - 1}, topLeft, bottomRight);
    shape->moveTo(box.x + topLeft, box.y + 0.5);
    shape->lineTo(box.x + box.width, box.y + 0.5);
    shape->noLine();
    return shape;
}

Ref<Label> label(const std::string& text, double size, uint32_t rgb) {
    return make<Label>(text, TextFormat{.size = size, .rgb = rgb});
}

void centre(Node& node, const Box& box) {
    node.x = box.x + (box.width - node.width()) / 2;
    node.y = box.y + (box.height - node.height()) / 2;
}

Ref<Node> key(const std::string& caption, const Box& box, bool main, bool pressed) {
    constexpr double Lip = 4;
    const auto group = make<NodeGroup>();
    Box top{box.x, box.y + (pressed ? Lip : 0), box.width, box.height - Lip};
    if (!pressed)
        group->add(
            plate({box.x, box.y + Lip, box.width, box.height - Lip}, main ? Ember : Night, 8, 8, false));
    group->add(plate(top, main ? Signal : Gun2, 8, 8));
    const auto text = label(caption, 26, main ? Dark : Sand);
    centre(*text, top);
    group->add(text);
    if (pressed) {
        const auto shade = plate(top, Night, 8, 8, false);
        shade->alpha = 0.28;
        group->add(shade);
    }
    return group;
}

Ref<SimpleButton> button(const std::string& caption, const Box& box, bool main,
                         std::function<void()> onClick) {
    const auto button = make<SimpleButton>(key(caption, box, main, false), key(caption, box, main, true));
    button->name = caption;
    button->onClick = std::move(onClick);
    return button;
}

}  // namespace

AgreementDialog::AgreementDialog(Stage& stage, const std::string& text, Answer answer) : _stage(stage) {
    constexpr double Wide = 560, Margin = 32, Head = 72, LineHeight = 26;
    TextBlock block;
    block.setContent({TextRun{text, {.size = 20, .rgb = Sand}}});
    const auto lines = block.compose(Wide - 2 * Margin);
    const double high = Head + 24 + LineHeight * static_cast<double>(lines.size()) + 104;
    const Box box{(Width - Wide) / 2, (Height - high) / 2, Wide, high};

    const auto head = make<Shape>();
    head->beginFill(Gun1);
    head->rect(box.x + 1, box.y + 1, Wide - 2, Head);
    head->beginFill(Signal);
    head->rect(box.x, box.y, Wide, 4);
    head->endFill();
    const auto title = label("USER AGREEMENT", 35, Green);
    centre(*title, {box.x, box.y + 4, Wide, Head - 4});
    _page->add(plate(box, Gun0, 0, 16));
    _page->add(head);
    _page->add(title);
    double baseline = box.y + Head + 24;
    for (const auto& line : lines) {
        baseline += LineHeight;
        line->x = box.x + Margin;
        line->y = baseline - 6;
        _page->add(line);
    }
    const double y = box.y + high - 80, wide = (Wide - 60) / 2;
    _page->add(button("DECLINE", {box.x + 24, y, wide, 56}, false, [answer] { answer(false); }));
    _page->add(button("ACCEPT", {box.x + 36 + wide, y, wide, 56}, true, [answer] { answer(true); }));

    _stage.root->add(_page);
    _stage.onResize.add(this, &AgreementDialog::layOut);
    layOut();
}

void AgreementDialog::layOut() {
    const double scale = std::min(_stage.width() / Width, _stage.height() / Height);
    _page->scaleX = _page->scaleY = scale;
    _page->x = (_stage.width() - Width * scale) / 2;
    _page->y = (_stage.height() - Height * scale) / 2;
}
