/*
 * Builds a row of picture nodes for an amount and its icon. setNum turns a type into an icon name
 * and passes it to setItemNum, which adds the icon and the glyphs from addNumber as children and
 * then sets their positions. Each picture comes from getImage, which looks in two maps shared by
 * all rows: icons registered through imageDict, then a cache of embedded images that
 * disposeAllImages empties.
 */
#include "content/UIImageNumber2D.h"

#include "content/EmbedImageResources.h"
#include "content/LTOption.h"
#include "shell/Single.h"

namespace {

// Each node starts 2 before the end of the previous one, and IconGap is added on top, so 5 - 2 = 3
// stay free between icon and digits.
constexpr double Overlap = 2, IconGap = 5;

struct Pictures : OnDemand<Pictures> {
    std::map<std::string, Image> embedded, loaded;
    // How the icon's name begins, for types that don't follow the usual rule. By that rule, the icon of
    // "active_point" is "Active_Point_Icon".
    std::map<std::string, std::string, std::less<>> paths{
        {"exp", "Xp_"},
        {"tech_part_x", "TECH_PART_X_"},
        {"vip_exp", "Elite_Exp_"},
        {"vip_day", "Elite_Time_"},
        {"picked_battle_point", "Picked_Battle_Score_"},
        {"purple_battle_point", "Purple_Battle_Score_"},
    };
};

std::map<std::string, Image>& embedded() { return Pictures::instance()->embedded; }

// Returns the start of the picture name with its trailing "_", or an empty string if the type has
// no icon of its own.
std::string pathOf(std::string_view type) {
    const auto& paths = Pictures::instance()->paths;
    if (const auto own = paths.find(type); own != paths.end()) return own->second;
    if (type.empty() || (type.back() >= '0' && type.back() <= '9'))
        // A type that ends with an id, such as "tank_piece_99", has no icon unless it is in `paths`.
        return "";
    std::string path(type);
    // Starting with '_' makes the first letter a capital too.
    for (char before = '_'; char& letter : path) {
        if (before == '_' && letter >= 'a' && letter <= 'z') letter -= 'a' - 'A';
        before = letter;
    }
    return path + "_";
}

std::string sizePart(std::string_view mode) {
    return mode == "small" ? "Small_" : mode == "big" ? "Big_" : "";
}

std::string glyphName(char sign, bool first) {
    if (first && sign == '+') return "Add";
    if (first && sign == '-') return "Minus";
    if (sign == ',') return "Comma";
    if (sign == '/') return "Slash";
    return {sign};
}

// Returns the first of these pictures that exists, since not every size and colour has its own.
Ref<ImageNode> firstOf(std::initializer_list<std::string> names) {
    for (const std::string& name : names) {
        // pathOf leads to an empty name for types without an icon.
        if (name.empty()) continue;
        if (auto image = UIImageNumber2D::getImage(name)) return image;
    }
    return nullptr;
}

}  // namespace

std::map<std::string, std::string, std::less<>>& UIImageNumber2D::typeToPath() {
    return Pictures::instance()->paths;
}

std::map<std::string, Image>& UIImageNumber2D::imageDict() { return Pictures::instance()->loaded; }

Ref<ImageNode> UIImageNumber2D::getImage(const std::string& name) {
    Image image;
    const auto& icons = imageDict();
    if (const auto loaded = icons.find(name); loaded != icons.end()) {
        image = loaded->second;
    } else {
        // A name without a picture is kept as an empty image, so it is looked up only once. An
        // icon added to imageDict later is still found, since that map is searched first.
        const auto [kept, isNew] = embedded().try_emplace(name);
        if (isNew) kept->second = EmbedImageResources::image(name);
        image = kept->second;
    }
    return image.empty() ? nullptr : make<ImageNode>(image);
}

void UIImageNumber2D::disposeAllImages() {
    for (auto& [name, image] : embedded()) image.release();
    embedded().clear();
}

void UIImageNumber2D::preloadResource() {
    // The returned nodes are dropped; the images stay in the maps.
    for (const char* name : {"Fund_Big_Icon", "Diamond_Big_Icon", "Ranking_Big_Icon", "Energy_Big_Icon",
                             "Elite_Exp_Big_Icon", "Elite_Time_Big_Icon", "Picked_Battle_Score_Big_Icon"})
        getImage(name);
}

void UIImageNumber2D::setNum(std::string_view digits, std::string_view type, std::string_view mode,
                             std::string_view icon, std::string_view color) {
    const std::string path = pathOf(type);
    // "vip_exp" with mode "big" gives "Elite_Exp_Big_Icon". An empty name makes setItemNum use the
    // general icon.
    setItemNum(digits, path.empty() ? "" : path + sizePart(mode) + "Icon", mode, icon, color);
}

void UIImageNumber2D::setItemNum(std::string_view digits, const std::string& iconName, std::string_view mode,
                                 std::string_view icon, std::string_view color) {
    // Keeps the requested name, even if another picture is shown in its place below.
    _icon = icon == "none" ? "" : iconName;
    const std::string size = sizePart(mode);
    Ref<ImageNode> picture;
    if (icon != "none") {
        std::string normalSize = iconName;
        // Cuts the size out before the final "Icon" (4 letters): "Fund_Big_Icon" has 13, so 4 are
        // erased at 13 - 4 - 4 = 5, which leaves "Fund_Icon".
        if (iconName.ends_with(size + "Icon"))
            normalSize.erase(iconName.size() - 4 - size.size(), size.size());
        // Types that are newer than this client get a general icon instead of a bare number.
        picture = firstOf({iconName, normalSize, typeToPath().at("tech_part_x") + size + "Icon"});
        if (picture) add(picture);
    }
    if (icon != "only") {
        addNumber(digits, size, color);
        name = "=" + std::string(digits);  // lets tests read the number
    }

    const bool last = icon.empty() || icon == "last";
    // The first child, which is the icon if there is one, sets the line on which the glyphs are
    // centred.
    const double middle = this->size() ? child(0)->height() / 2 : 0;
    double x = picture && !last ? picture->width() - Overlap + IconGap : 0;
    for (const Ref<Node>& glyph : children()) {
        if (glyph == picture) continue;
        glyph->x = x;
        glyph->y = middle - glyph->height() / 2;
        x += glyph->width() - Overlap;
    }
    // After two glyphs of width 12, x is 20, so the icon goes to 25.
    if (picture && last) picture->x = x + IconGap;
}

void UIImageNumber2D::addNumber(std::string_view digits, const std::string& size, std::string_view color) {
    const std::string set = color == "number_blue" ? "Number_Blue_" : "Number_";
    const std::string point =
        size.empty() ? "Number_Point" : "Number_Point_" + size.substr(0, size.size() - 1);
    const std::string mark = LTOption::groupMark();
    for (size_t i = 0; i < digits.size(); ++i) {
        if (uint8_t(digits[i]) >= 0x80) continue;  // the pictures include only digits and signs
        const bool groups = digits[i] == ',', fraction = digits[i] == '.';
        // `digits` uses ',' for groups and '.' for the fraction. If the group mark is ".", the two
        // swap pictures: "1,234.5" is shown as "1.234,5".
        const std::string glyph = fraction ? "Comma" : glyphName(digits[i], i == 0);
        const auto image = (groups && mark == ".") || (fraction && mark == ",")
                               ? firstOf({point})
                               : firstOf({set + size + glyph, "Number_" + size + glyph, "Number_" + glyph});
        if (!image) continue;
        // If the language separates groups of digits by a space, an invisible comma takes the place of the
        // space.
        image->visible = !groups || mark == "," || mark == ".";
        add(image);
    }
}
