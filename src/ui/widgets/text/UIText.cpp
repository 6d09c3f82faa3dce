/*
 * Composes a text with pictures into lines, places them in a box and shows them in a 2D container;
 * it can also act as a button. Content arrives as a plain string, a pattern or a list of pieces,
 * and each way ends in updateContent(), which composes, measures and places the lines. Settings
 * such as alignment or wrapping take effect with the next layout, so setFromXml() reads them
 * before it sets the text. Subclasses that draw elsewhere hook into updateTextPosition() and
 * setSimpleText().
 */
#include "ui/widgets/text/UIText.h"

#include "runtime/base/Numbers.h"
#include "runtime/base/Unicode.h"
#include "runtime/base/Xml.h"
#include "runtime/display/Shape.h"
#include "shell/ApplicationManager.h"
#include "shell/Configuration.h"
#include "shell/QXUtility.h"
#include "ui/core/UIViewFactory.h"
#include "ui/core/UIViewManager.h"
#include "ui/input/UITouchEvent.h"

namespace {

const ViewType<UIText> text{"text"}, simpletext{"simpletext"}, scrolltext2d{"scrolltext2d"};

constexpr double Slip = 50;  // layout units by which a finger may leave the text during a tap
// Moves the first line up by this share of its height, since some fonts sit too low.
constexpr double FirstLineRise = .07;

// Returns the options that these attributes name, or nullopt if there are none.
std::optional<LTOptions> options(const XmlElement& element, std::initializer_list<std::string> attributes) {
    LTOptions list;
    for (const std::string& name : attributes) {
        const std::string_view value = element.attribute(name.c_str()).value();
        if (!value.empty()) list.emplace_back(LTOption::constant(value));
    }
    return list.empty() ? std::nullopt : std::optional(list);
}

// Adds space above and below a picture. Used for pictures in texts with the font FONT_EN_CFF.
void addMargin(TextInline& picture) {
    constexpr double Margin = 5;  // above and below together
    // The wrapper keeps the picture's offset separate from the position of the inline node. A
    // picture of height 20 becomes 25 high and starts 2.5 lower.
    const auto framed = make<NodeGroup>();
    framed->add(picture.node);
    picture.node->y = Margin / 2;
    picture.height += Margin;
    picture.node = framed;
}

std::string constant(const XmlElement& element, const char* attribute, const char* otherwise = "") {
    const std::string_view name = element.attribute(attribute).value();
    return std::string(LTOption::constant(name.empty() ? otherwise : name));
}

}  // namespace

UIText::UIText() {
    // The lines never receive touches themselves; the container does, once the text is touchable.
    _container->inputChildren = false;
    setTouchable(false);
}

void UIText::setTouchable(bool touchable) {
    UIView::setTouchable(touchable);
    _container->inputSelf = touchable;
}

void UIText::addToParent(UIView* parent) {
    UIView::addToParent(parent);
    parent->group2D()->add(_container);
}

void UIText::removeFromParent(bool needDispose) {
    _container->removeFromParent();
    UIView::removeFromParent(needDispose);
}

void UIText::updatePrimitive() {
    UIView::updatePrimitive();
    // The container lies in the 2D group and uses layout units, so the screen position is
    // converted back.
    _container->x = getAntiAdaptX(x());
    _container->y = getAntiAdaptY(y());
    _container->scaleX = scaleX();
    _container->scaleY = scaleY();
    _container->alpha = computedAlpha();
    _container->visible = visible();
    drawBorder();
}

void UIText::drawBorder() {
    if (!Configuration::USE_TEXT_BORDER) return;
    if (!_border) _border = make<Shape>();
    _border->clear();
    _border->line(1, 0x6600BF);
    _border->rect(0, 0, room().x - 1, room().y - 1);
    // updateContent() empties the container, so the shape has to be added again.
    _container->add(_border);
}

// --- Content ---

void UIText::setText(const std::string& text) {
    setSimpleText(text);
    // Applies the new size and position at once, so that textSet() already finds them up to date.
    if (needUpdatePrimitive()) updatePrimitive();
    textSet();
}

void UIText::setText(const LTPieces& pieces) {
    setFormatText(pieces);
    if (needUpdatePrimitive()) updatePrimitive();
    textSet();
}

void UIText::show(const LTInput& input, const LTValues& values) { showIn(xml("ltColor"), input, values); }

void UIText::showIn(const std::string& color, const LTInput& input, const LTValues& values) {
    LTOptions look;
    // The given colour takes the place of the layout's ltColor; the other options still come from
    // the layout. Empty ones are left out.
    for (const std::string& option : {color, xml("ltAlign"), xml("ltFont"), xml("ltMode"), xml("ltIcon")}) {
        if (!option.empty()) look.emplace_back(LTOption::constant(option));
    }
    if (input.isLiteral) look.emplace_back(LTOption::FONT_MIX);
    const std::string size = xml("ltSize");
    setText(LT(input, size.empty() ? "T20" : LTOption::constant(size), look, values));
}

void UIText::setColorOverride(const std::string& color) {
    std::optional<uint32_t> value;
    // Accepts "#FF8000" or the name of a colour. Both forms have one leading character, which is
    // skipped before the hexadecimal digits are read.
    if (!color.empty())
        value = std::strtoul((color[0] == '#' ? color : LTColor(color)).c_str() + 1, nullptr, 16);
    forNextText(_colorOverride, value);
    // Passes a copy, because setFormatText() assigns its argument to `_pieces`. Only texts made of
    // pieces are recoloured; a plain string keeps the colour of its format.
    if (_stale && !_pieces.empty()) setText(LTPieces(_pieces));
}

bool UIText::laidOut() const {
    // The box may have been resized since the last layout. The tolerance absorbs rounding from
    // converting between screen and layout units.
    return !_stale && std::abs(room().x - _room.x) < 0.001 && std::abs(room().y - _room.y) < 0.001;
}

void UIText::setSimpleText(const std::string& text) {
    if (_pieces.empty() && _textElement && _textElement->text == text && laidOut()) return;
    // The format is copied only when the element is created, here or in setPattern(), so
    // setFormat() has to come first.
    if (!_textElement) _textElement = {"", _format};
    _textElement->text = _contentText = text;
    _pieces.clear();
    _textBlock.setContent({*_textElement});
    updateContent();
}

void UIText::setPattern(const std::string& characters) {
    // "12" becomes " 1 2 ". The spaces keep the letters apart, so that each can be cut out with
    // its blur.
    _patternText = " ";
    for (const char32_t character : fromUtf8(characters)) _patternText += toUtf8(character) + " ";
    _textElement = {_patternText, _format};
    _contentText.clear();
    _pieces.clear();
    _textBlock.setContent({*_textElement});
    updateContent();
}

void UIText::setFormatText(const LTPieces& pieces) {
    // An empty list always goes through, which clears the text.
    if (!pieces.empty() && pieces == _pieces && laidOut()) return;
    _pieces = pieces;
    _contentText.clear();
    // Found in a separate pass, because a picture may stand before the first run and still depends
    // on it.
    const TextRun* first = nullptr;
    for (const auto& piece : _pieces) {
        const auto* run = std::get_if<TextRun>(&piece);
        if (run && !first) first = run;
    }
    std::vector<TextPiece> content;
    for (const auto& piece : _pieces) {
        if (const auto* word = std::get_if<std::string>(&piece)) {
            // A plain string among the pieces is an alignment word, not text to display.
            setTextHAlign(*word);
        } else if (const auto* run = std::get_if<TextRun>(&piece)) {
            _contentText += run->text;
            TextRun recolored = *run;
            // Only the copy is recoloured. `_pieces` keeps the original colours, so removing the
            // override brings them back.
            recolored.format.rgb = _colorOverride.value_or(run->format.rgb);
            content.push_back(std::move(recolored));
        } else {
            TextInline picture = std::get<TextInline>(piece);
            // Beside letters, a picture is centred on them; a picture without text keeps its own
            // baseline.
            if (first) picture.format.baseline = TextFormat::Baseline::IdeographicCenter;
            if (first && first->format.family == LTOption::FONT_EN_CFF) addMargin(picture);
            content.push_back(std::move(picture));
        }
    }
    _textBlock.setContent(std::move(content));
    updateContent();
}

void UIText::setFormat(const std::string& font, double size, const std::string& color,
                       std::string_view align) {
    _format = {.family = font, .embedded = font.find("CFF") != font.npos, .size = size};
    // Drops the leading "#". An empty colour gives 0, which is black.
    _format.rgb = static_cast<uint32_t>(std::strtoul(color.substr(!color.empty()).c_str(), nullptr, 16));
    setTextHAlign(align);
}

// --- Line positions ---

void UIText::updateContent() {
    _stale = false;
    _container->clear();
    // Lines wrap only if wrapping is on and a width is set; otherwise only the content breaks
    // them.
    _lines = _textBlock.compose(_wordWrap && _composeWidth > 0 ? _composeWidth : TextBlock::Unwrapped);
    _textWidth = _textHeight = 0;
    for (const auto& line : _lines) {
        _container->add(line);
        line->filters = _filters;
        const Box box = line->contentBox();
        // After the loop this holds the space of the last line.
        _patternVSpace = box.height * _vSpaceRatio;
        _textWidth = std::max(_textWidth, box.width + 2 * box.height * SPACE_RATIO);
        // The descent isn't counted, and placeLines() doesn't add it between lines either.
        _textHeight += box.height + 2 * _patternVSpace - line->descent;
    }
    // A compose size of 0 means that the widget takes its size from the text.
    if (_composeWidth == 0) setWidth(getAdaptX(_textWidth * scaleX()));
    if (_composeHeight == 0) setHeight(getAdaptY(_textHeight * scaleY()));
    double vSpaceRatio = _vSpaceRatio;
    if (_composeHeight > 0 && _textHeight > 0 && (_vStretch || _textHeight > _composeHeight)) {
        // Solves for the spacing at which the text fills the height, leaving the descent aside.
        // With a text height of 150, a limit of 120 and a ratio of 0.25, it gives (0.8 * 1.5 - 1)
        // / 2 = 0.1. The result is negative if the lines don't fit even without spacing; they then
        // move closer together.
        vSpaceRatio = (_composeHeight / _textHeight * (1 + 2 * vSpaceRatio) - 1) / 2;
        _textHeight = _composeHeight;
    }
    placeLines(vSpaceRatio);
    // Recorded after the size is set, since laidOut() compares later sizes with this one.
    _room = room();
    setNeedUpdatePrimitive(true);
    updateTextPosition();
}

void UIText::placeLines(double vSpaceRatio) {
    const double width = room().x, height = room().y;
    double y = isTextAlign(NORTH_BORDER)   ? 0
               : isTextAlign(SOUTH_BORDER) ? height - _textHeight
                                           : (height - _textHeight) / 2;
    double below = 0;  // space that a picture needs below the letters of the previous line
    // The space to the left and right of each line. All lines use the smallest value, so that a line with a
    // high picture isn't indented.
    double hSpace = 0;
    for (const auto& line : _lines) {
        const Box box = line->contentBox();
        const double own = box.width > 0 ? box.height * SPACE_RATIO : 0;
        // Lines without width don't count, or a blank line would remove the space from all the
        // others.
        if (own > 0 && (hSpace == 0 || own < hSpace)) hSpace = own;
    }
    for (const auto& line : _lines) {
        const Box box = line->contentBox();
        const double letters = line->ascent + line->descent, vSpace = box.height * vSpaceRatio;
        line->x = isTextAlign(WEST_BORDER)   ? hSpace
                  : isTextAlign(EAST_BORDER) ? width - box.width - hSpace
                                             : (width - box.width) / 2;
        const bool first = line == _lines.front();
        // Between two lines lie the space of both, here twice that of the lower one, and what a
        // picture needs under the upper one.
        y += first ? vSpace : below + 2 * vSpace;
        // A picture can make the box higher than the letters, and half of the excess goes on each
        // side. With an ascent of 16, a descent of 4 and a box of 30, that is 5. With a spacing of
        // 2, a first line at the top gets its baseline at 2 + 16 + 5 = 23.
        below = letters > 0 ? (box.height - letters) / 2 : 0;
        // A line with pictures only has no letters to align, so it takes its whole height.
        y += letters > 0 ? line->ascent + below : box.height;
        if (first && _textBlock.raised()) y -= FirstLineRise * box.height;
        line->y = y;
    }
}

void UIText::setComposeWidth(double width) {
    forNextText(_composeWidth, width);
    // The widget gets its new size now, but the lines stay as they are until the next layout. With
    // 0, the size will follow the text.
    if (width != 0) setWidth(getAdaptX(width * scaleX()));
}

void UIText::setComposeHeight(double height) {
    forNextText(_composeHeight, height);
    if (height != 0) setHeight(getAdaptY(height * scaleY()));
}

void UIText::setWordWrap(bool wrap) { forNextText(_wordWrap, wrap); }

void UIText::setTextHAlign(std::string_view word) {
    constexpr uint32_t Sides = WEST_BORDER | EAST_BORDER;
    // Replaces only the left or right side; the vertical alignment stays. An unknown word changes
    // nothing.
    if (word == "left") forNextText(_textAlign, (_textAlign & ~Sides) | WEST_BORDER);
    if (word == "center") forNextText(_textAlign, _textAlign & ~Sides);
    if (word == "right") forNextText(_textAlign, (_textAlign & ~Sides) | EAST_BORDER);
    if (word != "justify") return;
    // Justifying is a property of the text block and leaves the alignment as it is, so the layout
    // is marked stale directly.
    _textBlock.setJustify(true);
    _stale = true;
}

void UIText::setTextAlign(std::string_view name) {
    const auto border = borderNamed(name);
    // An empty name is allowed and keeps the current alignment.
    QXUtility::Assert(border || name.empty(),
                      "[UIText] [setTextAlign] unknown align type:" + std::string(name));
    if (border) forNextText(_textAlign, *border);
}

// --- Appearance ---

void UIText::updateFilters() {
    _filters.clear();
    if (_outline) _filters.emplace_back(*_outline);
    // Filters apply in list order: grey also covers the outline before it, while the shadow after
    // it keeps its colour.
    if (_disable) _filters.emplace_back(Grey());
    if (_shadow) _filters.emplace_back(*_shadow);
    for (const auto& line : _lines) line->filters = _filters;
    setNeedUpdatePrimitive(true);
    // Tells subclasses that their drawn copy is out of date.
    updateTextPosition();
}

void UIText::setOutline(std::optional<Glow> glow) {
    if (std::exchange(_outline, glow) != glow) updateFilters();
}
void UIText::setShadow(std::optional<Shadow> shadow) {
    if (std::exchange(_shadow, shadow) != shadow) updateFilters();
}
void UIText::setDisable(bool gray) {
    // For a text that isn't `_colorfull`, the request is dropped and not remembered.
    if (_colorfull && std::exchange(_disable, gray) != gray) updateFilters();
}

// --- Layout document ---

void UIText::setFromXml(const XmlElement& element) {
    const auto value = [&](const char* name) { return std::string_view(element.attribute(name).value()); };
    UIView::setFromXml(element);
    if (soundname.empty()) soundname = "clicked";
    // A size in the layout is a limit for the text; without one, the widget grows with its
    // content.
    if (width() != 0) _composeWidth = width();
    if (height() != 0) _composeHeight = height();
    if (!value("param1").empty()) param1 = std::string(value("param1"));
    if (!value("param2").empty()) param2 = std::string(value("param2"));
    _vStretch = value("vstretch") == "true";
    setTextAlign(value("align"));
    _wordWrap = value("wordWrap") == "true";
    if (!value("vSpaceRatio").empty()) _vSpaceRatio = toNumber(value("vSpaceRatio"));
    if (!value("outline").empty()) setOutline(Glow{toU32(toNumber(value("outline"))), 0.8, 4, 4, 8});
    // Kept for show(), which builds later texts in the same style.
    for (const auto& attribute : element.attributes()) {
        if (std::string_view(attribute.name()).starts_with("lt")) _xml[attribute.name()] = attribute.value();
    }
    // Must follow the settings above, since it lays out the text right away.
    if (element.attribute("text")) setTextFromXml(element);
    if (value("isinput") == "true") throw Error("[UIText2D][setFromXml] input is not support!");
    _colorfull = value("colorfull") == "true";
    callbackFuncName = value("callback");
    // Without a callback, the text stays untouchable and gets no listener.
    if (callbackFuncName.empty()) return;
    setTouchable(true);
    addEventListener(UITouchEvent::TOUCH, this, &UIText::onTouch);
}

void UIText::setTextFromXml(const XmlElement& element) {
    LTValues values;
    static constexpr std::pair<const char*, const char*> Amounts[]{{"ltDiamond", "diamond"},
                                                                   {"ltScore", "score"},
                                                                   {"ltFund", "fund"},
                                                                   {"ltFuel", "fuel"},
                                                                   {"ltExp", "exp"}};
    for (const auto& [name, value] : Amounts) {
        if (!element.attribute(name)) continue;
        const std::string prefix = name;
        // For example, ltFuel becomes the value "fuel" with "number.fuel" and the options from
        // ltFuelIcon and ltFuelMode.
        values.insert({value,
                       {element.attribute(name).value(), std::string("number.") + value,
                        options(element, {prefix + "Icon", prefix + "Mode"})}});
    }
    if (element.attribute("ltSubText"))
        values.insert({"subtext",
                       {LTString(element.attribute("ltSubText").value()), constant(element, "ltSubSize"),
                        options(element, {"ltSubColor", "ltSubAlign", "ltSubFont"})}});
    setText(LT(LTString(element.attribute("text").value()), constant(element, "ltSize", "T20"),
               options(element, {"ltColor", "ltAlign", "ltFont", "ltMode", "ltIcon"}).value_or(LTOptions()),
               values));
    _container->rotation = element.attribute("rotation").as_double();
}

std::string UIText::xml(std::string_view attribute) const {
    const auto found = _xml.find(attribute);
    return found == _xml.end() ? "" : found->second;
}

// --- As a button ---

void UIText::onTouch(UITouchEvent& event) {
    const auto touch = event.getTouch(this);
    if (!visible() || !touch) return;
    const glm::dvec2 slip{getAdaptX(Slip), getAdaptY(Slip)};
    // With a slip of 50, a text from 200 to 300 accepts a finger from 150 to 350.
    const Box near{absX() - slip.x, absY() - slip.y, width() + 2 * slip.x, height() + 2 * slip.y};
    switch (touch->phase) {
        case UITouchPhase::BEGAN:
            isPressed = true;
            break;
        case UITouchPhase::MOVED:
            // Leaving this area cancels the tap for good; coming back doesn't press the text
            // again.
            isPressed = isPressed && near.contains(touch->pos());
            break;
        case UITouchPhase::ENDED:
            // The flag is cleared before the handler runs, so the handler finds the text released.
            if (std::exchange(isPressed, false)) callback();
            break;
        case UITouchPhase::DEACTIVED:
            isPressed = false;
            break;
        default:
            break;
    }
}

void UIText::callback() {
    if (!callbackFuncName.empty()) {
        const UIView* screen = getMoleculeView();
        // Recorded before the handler runs, so the entry exists even if the handler fails.
        ApplicationManager::saveOperating(" ParentName:" + (screen ? screen->name() : "") +
                                          ",TextName:" + name() + ",Callback:" + callbackFuncName);
        callHandler(callbackFuncName);
    }
    // The sound doesn't depend on a handler being named.
    if (enableSound) views().playSound(soundname);
}
