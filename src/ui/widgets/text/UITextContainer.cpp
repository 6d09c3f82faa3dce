/*
 * Keeps one list of lines for both temporary messages, which have an empty key, and pinned ones.
 * addText() takes a line from takeLine(), fills it and appends it, and restack() then places the
 * temporary lines below each other. update() fades and drops temporary lines, and shows the first
 * pinned one when no temporary line is left.
 */
#include "ui/widgets/text/UITextContainer.h"

#include "runtime/base/Numbers.h"
#include "runtime/base/Xml.h"
#include "ui/core/UIViewFactory.h"
#include "ui/widgets/quads/UIImage.h"

namespace {

const ViewType<UITextContainer> textcontainer{"textcontainer"};

constexpr double FadeSpeed = 4;     // alpha per second
constexpr double PinnedMargin = 8;  // layout units above and below a message with a key

bool isPinned(const Ref<UIText>& line) { return !line->info.empty(); }

}  // namespace

void UITextContainer::setFromXml(const XmlElement& element) {
    UIViewContainer::setFromXml(element);
    _maxLines = element.attribute("line").as_uint();
    _align = element.attribute("autosize").value();
    const double showTime = toNumber(element.attribute("showtime").value());
    if (showTime > 0) _showTime = showTime;
    if (const std::string file = element.attribute("filename").value(); !file.empty()) setBackGround(file);
}

void UITextContainer::setBackGround(const std::string& filename) {
    _backGround = make<UIImage>();
    _backGround->setName("backGround");
    _backGround->filename = filename;
    _backGround->setLayoutBorder(CENTER_BORDER | NORTH_BORDER);
    _backGround->setVisible(false);
    addChild(_backGround);
    _backGround->createSprite2D();
}

// Shows or hides the first pinned message. The others stay hidden, since there is space for only one.
void UITextContainer::showPinned(bool show) {
    const auto first = std::ranges::find_if(_lines, isPinned);
    if (first == _lines.end()) return;
    (*first)->setVisible(show);
    if (_backGround) _backGround->setVisible(show);
}

// Returns a new line, or the oldest temporary one if there is no space, or null if all lines have a key.
Ref<UIText> UITextContainer::takeLine() {
    // With a maximum of 0, which holds until the layout sets "line", the list is full while empty,
    // so addText() shows nothing.
    if (_lines.size() >= _maxLines) {
        const auto oldest = std::ranges::find_if_not(_lines, isPinned);
        if (oldest == _lines.end()) return nullptr;
        // This copy of the reference keeps the line alive when the list gives it up. addText()
        // appends it again, so the list stays sorted by age.
        const auto line = *oldest;
        _lines.erase(oldest);
        return line;
    }
    const auto line = make<UIText>();
    line->setName("UITextContainer" + std::to_string(_lines.size()));
    line->setLayoutBorder(CENTER_BORDER | NORTH_BORDER);
    addChild(line);
    // Width and alignment only take effect with the next text, so they are set before addText()
    // calls setText(). A reused line still has them.
    line->setComposeWidth(getAntiAdaptX(width()));
    line->setTextHAlign(_align);
    return line;
}

void UITextContainer::addText(const LTPieces& value, const std::string& key) {
    const auto line = takeLine();
    if (!line) return;
    if (key.empty()) showPinned(false);
    _lines.push_back(line);
    line->info = key;
    line->setAlpha(1);
    line->showtime = _showTime;
    line->showtemp = 0;
    line->setText(value);
    line->setAlignPointX(0);
    // The list already contains the new line, so a size of 1 means that it is alone. Otherwise a
    // pinned line starts hidden, and update() shows it later if it is the first.
    line->setVisible(key.empty() || _lines.size() == 1);
    if (!key.empty()) {
        line->setAlignPointY(getAdaptY(PinnedMargin));
        if (_backGround) {
            _backGround->setWidth(getAdaptX(line->textWidth()));
            _backGround->setHeight(getAdaptY(line->textHeight() + 2 * PinnedMargin));
            _backGround->setVisible(_lines.size() == 1);
        }
    }
    restack();
}

void UITextContainer::removeText(const std::string& key) {
    const auto line = std::ranges::find(_lines, key, [](const auto& some) { return some->info; });
    // An empty key would match the first temporary message, so it must not remove anything.
    if (!key.empty() && line != _lines.end()) {
        (*line)->removeFromParent(true);
        _lines.erase(line);
    }
    restack();
    if (_backGround && std::ranges::none_of(_lines, isPinned)) _backGround->setVisible(false);
}

// Runs after setText(), since it needs the final heights: temporary lines of 20 and 30 pixels get
// y = 0 and 20. Pinned lines take no space, because they are never visible together with temporary
// ones.
void UITextContainer::restack() {
    double y = 0;
    for (const auto& line : _lines) {
        if (isPinned(line)) continue;
        line->setAlignPointY(y);
        y += line->height();
    }
}

void UITextContainer::update(double dt) {
    UIViewContainer::update(dt);
    for (size_t i = 0; i < _lines.size();) {
        UIText& line = *_lines[i];
        // An exact comparison works because the fade below stops at 0.0. The index doesn't advance
        // after erasing, since the next line has moved into this place.
        if (!isPinned(_lines[i]) && line.alpha() == 0) {
            line.removeFromParent(true);
            _lines.erase(_lines.begin() + static_cast<std::ptrdiff_t>(i));
            if (_backGround) restack();
            continue;
        }
        ++i;
        if (!line.info.empty()) continue;
        line.showtemp += dt;
        // A full fade takes 1 / 4 = 0.25 seconds, so a line with the default time of 0.8
        // disappears after about 1.05 seconds.
        if (line.showtemp > line.showtime) line.setAlpha(std::max(line.alpha() - FadeSpeed * dt, 0.0));
    }
    if (std::ranges::all_of(_lines, isPinned)) showPinned(true);
}
