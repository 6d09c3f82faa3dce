/*
 * Lays out twelve plates, four to a row, each with similar texts in another language. show() sets
 * one block of text into a group line by line and returns the height reached, which the caller
 * passes on to the next block, so title, body, price and name stack whatever number of lines each
 * one takes. The picture is left in the root for main() to save.
 */
#include "runtime/text/Text.h"
#include "Shot.h"
#include "runtime/display/Shape.h"

namespace {

// Corners are fractions of the size, so 24 gives an outline from y 2.4 to 22.8. The lighter facet
// is filled second and lies on top.
Ref<Node> diamond(double size) {
    auto shape = make<Shape>();
    shape->beginFill(0x75D3F5);
    shape->polygon(std::array<glm::dvec2, 5>{{{0, size * 0.4},
                                              {size * 0.25, size * 0.1},
                                              {size * 0.75, size * 0.1},
                                              {size, size * 0.4},
                                              {size * 0.5, size * 0.95}}});
    shape->beginFill(0xC8F0FF);
    shape->polygon(std::array<glm::dvec2, 3>{
        {{size * 0.3, size * 0.4}, {size * 0.7, size * 0.4}, {size * 0.5, size * 0.9}}});
    return shape;
}

struct Language {
    const char *name, *family, *title, *body, *price;
    double size;
};
// The drawing counts on exactly twelve entries.
const Language Languages[]{
    {"English", "AlternateGothic2 BT CFF", "BATTLE IN 0:45", "Your tank needs fuel before the next battle.",
     "Refuel for ", 24},
    {"Deutsch", "AlternateGothic2 BT CFF", "GEFECHT IN 0:45",
     "Dein Panzer braucht vor der nächsten Schlacht Treibstoff.", "Tanken für ", 24},
    {"Italiano", "AlternateGothic2 BT CFF", "BATTAGLIA TRA 0:45",
     "Il tuo carro ha bisogno di carburante, perché è già a secco.", "Rifornisci per ", 24},
    {"Français", "AlternateGothic2 BT CFF", "COMBAT DANS 0:45",
     "Votre char a besoin de carburant avant la bataille : où êtes-vous ?", "Ravitailler pour ", 24},
    {"Español", "AlternateGothic2 BT CFF", "BATALLA EN 0:45",
     "¡Tu tanque necesita combustible antes de la próxima señal!", "Repostar por ", 24},
    {"Türkçe", "AlternateGothic2 BT CFF", "SAVAŞA 0:45 KALDI",
     "Tankının bir sonraki savaştan önce yakıta ihtiyacı var. Işığı söndür!", "Yakıt al: ", 24},
    {"Português", "AlternateGothic2 BT CFF", "BATALHA EM 0:45",
     "Seu tanque precisa de combustível antes da próxima missão.", "Abastecer por ", 24},
    {"Русский", "ALTERNAN CFF", "БОЙ ЧЕРЕЗ 0:45", "Вашему танку нужно топливо перед следующим боем.",
     "Заправить за ", 22},
    {"한국어", "Qnix CFF", "전투까지 0:45", "다음 전투 전에 전차에 연료가 필요합니다. 지금 보급하시겠습니까?",
     "보급하기 ", 20},
    {"日本語", "MotoyaLMaru", "戦闘まで 0:45", "次の戦闘の前に、戦車に燃料が必要です。「補給」しますか？",
     "補給する ", 24},
    {"简体中文", "Noto Sans SC Regular", "战斗倒计时 0:45", "下一场战斗之前，你的坦克需要燃料。现在加油吗？",
     "加油 ", 24},
    {"繁體中文", "NotoSans CFF", "戰鬥倒數 0:45", "下一場戰鬥之前，你的戰車需要燃料。現在加油嗎？", "加油 ",
     24},
};

TextPiece run(const std::string& text, const std::string& family, double size, uint32_t rgb) {
    return TextRun{text, {.family = family, .size = size, .rgb = rgb}};
}

double show(const Ref<NodeGroup>& group, std::vector<TextPiece> content, double width, double y,
            const std::vector<Filter>& filters = {}) {
    TextBlock block;
    block.setContent(std::move(content));
    for (const auto& line : block.compose(width)) {
        // A line's y is its baseline. With height 20 and ascent 15, a block starting at 0 gets its
        // first baseline at 20 and goes on from 25.
        y += line->height() * 0.25 + line->ascent;
        line->y = y;
        line->filters = filters;
        group->add(line);
        y += line->height() * 0.25;
    }
    return y;
}

}  // namespace

// The twelve languages, with inline pictures, an outline and a shadow.
SHOT(text) {
    // Positions below are for a height of 720; a shot of 1440 scales them by 2.
    const double unit = shot.height / 720.0;
    shot.root->scaleX = shot.root->scaleY = unit;
    for (int i = 0; i < 12; ++i) {
        const Language& l = Languages[i];
        auto plate = make<Shape>();
        plate->beginFill(0x1F272B);
        // Plate 5 is column 1 of row 1, at (330, 246). Steps of 314 and 230 leave gaps of 8
        // between plates.
        plate->rect(16 + i % 4 * 314, 16 + i / 4 * 230, 306, 222);
        shot.root->add(plate);
        auto group = make<NodeGroup>();
        // Starts 12 inside the plate, which leaves 10 on the right of text 284 wide.
        group->x = 28 + i % 4 * 314;
        group->y = 22 + i / 4 * 230;
        double y = show(group, {run(l.title, l.family, l.size * 1.25, 0xD0CABD)}, TextBlock::Unwrapped, 0,
                        {Glow{0x27250E, 1, 4, 4, 16}});
        y = show(group, {run(l.body, l.family, l.size, 0xD0CABD)}, 284, y + 4);
        const TextFormat middle{.baseline = TextFormat::Baseline::IdeographicCenter};
        const TextFormat bottom{.baseline = TextFormat::Baseline::IdeographicBottom};
        // The two diamonds differ in size and baseline, and the number keeps one font in all
        // languages, so some lines mix fonts.
        y = show(group,
                 {run(l.price, l.family, l.size, 0xEAE8D6), TextInline{diamond(24), 24, 24, middle},
                  run(" 1,200", "AlternateGothic2 BT CFF", l.size, 0xFFC000),
                  TextInline{diamond(18), 18, 18, bottom}},
                 284, y + 4, {Shadow{3, 45, 0, 1, 2, 2}});
        show(group, {run(l.name, l.family, 18, 0xEAE8D6), run("  GLOW", l.family, 18, 0xFFFFFF)}, 284, y,
             {Glow{0xF07D1A, 1, 10, 10, 1.5}});
        shot.root->add(group);
    }
}
