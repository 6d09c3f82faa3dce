/*
 * Draws a sample chat and, beside it, single tests of text layout. item() turns a Message into a
 * FlowItem of three paragraphs, built from link() and flag(); the items go into a FlowList, which
 * a FlowView composes into nodes. The rest are a text field, a huge label in a frame of its
 * measured size, and a justified block. The positions are for a height of 720 and scale with the
 * shot.
 */
#include "runtime/text/Flow.h"
#include "Shot.h"
#include "runtime/display/Shape.h"
#include "runtime/text/TextInput.h"

namespace {

Ref<Shape> plate(double width, double height, uint32_t rgb) {
    auto shape = make<Shape>();
    shape->beginFill(rgb);
    shape->rect(0, 0, width, height);
    return shape;
}

// Three bands on a flag of 48 x 36.
Ref<Node> flag(uint32_t a, uint32_t b, uint32_t c) {
    auto flag = make<NodeGroup>();
    for (const uint32_t band : {a, b, c}) {
        auto stripe = plate(48, 12, band);
        // The size before adding is the number of bands so far, so they land at 0, 12 and 24.
        stripe->y = 12.0 * double(flag->size());
        flag->add(stripe);
    }
    return flag;
}

// The default family is that of a plain TextFormat; a message in another script must name a font
// that has its characters.
Ref<FlowLink> link(const std::string& text, uint32_t rgb, const std::string& family = TextFormat().family) {
    auto link = make<FlowLink>();
    link->spans = {{text, {.family = family, .size = 26, .rgb = rgb}}};
    return link;
}

// The messages below are filled in by position, so the order of the fields matters. An empty
// `legion` leaves out the tag in brackets, and `family` applies to both the name and the text.
struct Message {
    std::string legion, name, text, family;
    Ref<Node> flag;
    bool mine;
};

Ref<FlowItem> item(const Message& message) {
    using Align = FlowParagraph::Align;
    // The player's own messages mirror those of others: aligned to the right, with the flag after
    // the name instead of before it.
    FlowParagraph title{message.mine ? Align::Right : Align::Left, 0, 0, 40, {}};
    auto picture = make<FlowImage>(FlowImage{message.flag, message.mine ? 7.0 : 0, message.mine ? 0 : 7.0});
    if (!message.mine) title.children.push_back(picture);
    if (!message.legion.empty()) title.children.push_back(link("[" + message.legion + "]", 0xFFC000));
    title.children.push_back(link(message.name, 0xD0CABD, message.family));
    if (message.mine) title.children.push_back(picture);
    // The 55 is the flag's width of 48 plus its gap of 7, so that the text lines up with the name
    // and not with the flag. It changes sides with the flag.
    FlowParagraph body{title.align, message.mine ? 0 : 55.0, message.mine ? 55.0 : 0, 0, {}};
    body.children.push_back(link(message.text, 0xCDB770, message.family));
    FlowParagraph time{Align::Center, 0, 0, 0, {FlowSpan{"03-05 07:04", {.size = 16, .rgb = 0x788250}}}};
    return make<FlowItem>(FlowItem{"", 15, {title, body, time}});
}

}  // namespace

// A chat with links, flags and buttons, and the field to write into.
SHOT(flow) {
    const double unit = shot.height / 720.0;
    shot.root->scaleX = shot.root->scaleY = unit;
    shot.root->add(plate(1280, 720, 0x14191C));
    FlowView chat;
    chat.width = 448;
    chat.group->x = 16;
    chat.group->y = 64;
    const auto list = make<FlowList>();
    const std::string latin = TextFormat().family;
    list->add(item({"WOLVES", "Ranger_77",
                    "Anyone for a team battle tonight? We need two more heavy tanks and somebody "
                    "who knows the harbour map.",
                    latin, flag(0x000000, 0xDD0000, 0xFFCC00), false}));
    list->add(item({"", "Me", "Count me in! 👍", latin, flag(0xFFFFFF, 0xD52B1E, 0xFFFFFF), true}));
    list->add(item({"", "戦車太郎", "了解しました。ガレージで会いましょう！", "MotoyaLMaru",
                    flag(0xFFFFFF, 0xBC002D, 0xFFFFFF), false}));
    auto invite = item(
        {"", "Волк", "Wolf asks to join the legion\n", latin, flag(0xFFFFFF, 0x0039A6, 0xD52B1E), false});
    // Index 1 is the body, between the title and the time. Its text ends with a line break, so the
    // two buttons start on a line of their own. They have to be there before compose() lays out
    // the chat.
    invite->paragraphs[1].children.push_back(make<FlowImage>(FlowImage{plate(110, 44, 0x344046)}));
    invite->paragraphs[1].children.push_back(make<FlowImage>(FlowImage{plate(110, 44, 0xF07D1A), 25}));
    list->add(invite);
    chat.setList(list);
    chat.compose();
    shot.root->add(chat.group);

    auto ground = plate(448, 44, 0xD0CABD);
    ground->x = ground->y = 16;
    // Added before the field, so that it lies behind the text. The field starts 8 pixels further
    // in and is 16 narrower, which leaves the same margin on both sides.
    shot.root->add(ground);
    auto input = make<TextInput>();
    input->x = 24;
    input->y = 16;
    input->setFormat({.size = 30, .rgb = 0x1E1E14});
    input->setSize(432, 44);
    input->setText("See you at 20:15 at the harbour, bring fuel");
    shot.root->add(input);

    auto large = make<Label>("260", TextFormat{.size = 260, .rgb = 0xC2B280});
    large->x = 520;
    shot.root->add(large);
    auto box = make<Shape>();
    box->line(1, 0xB3261A);
    // Takes its size from the label, so the picture shows how well the measured box fits the large
    // digits.
    box->rect(0, 0, large->width(), large->height());
    box->x = 520;
    shot.root->add(box);
    TextBlock terms;
    // The block is composed to a width of 360; only its last line may end short of that.
    terms.setJustify(true);
    terms.setContent(
        {TextRun{"Justified text spreads its blanks so that every line but the last ends at the right edge, "
                 "which suits long terms and notices better than a ragged one.",
                 {.size = 22, .rgb = 0xD0CABD}}});
    double y = 400;
    for (const auto& line : terms.compose(360)) {
        line->x = 520;
        // Moves down before placing the line, so the first one is at 428 and the next at 456.
        line->y = y += 28;
        shot.root->add(line);
    }
}
