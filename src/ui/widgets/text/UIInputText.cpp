#include "ui/widgets/text/UIInputText.h"

#include "runtime/base/Unicode.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "shell/NotifyCenter.h"
#include "ui/core/UIContainer.h"
#include "ui/core/UIViewContainer2D.h"
#include "ui/core/UIViewFactory.h"
#include "ui/core/UIViewManager.h"
#include "ui/core/UIWindow.h"
#include "ui/input/UITouch.h"

namespace {
const ViewType<UIInputText> inputtext{"inputtext"};
}

void UIInputText::setFromXml(const XmlElement& element) {
    UIView::setFromXml(element);
    _textField = make<TextInput>();
    if (!Configuration::isMobileDevice()) return _textField->setSize(width(), height());
    _textField->onFocusIn.add(this, &UIInputText::onFocusIn);
    if (!Configuration::isAndroidDevice()) return;
    _textField->onChange.add(this, &UIInputText::checkText);
    _textField->onKey.add(this, &UIInputText::onKey);
}

void UIInputText::addToParent(UIView* parent) {
    UIView::addToParent(parent);
    if (_textField && !Configuration::isMobileDevice()) parent->group2D()->add(_textField);
}

void UIInputText::removeFromParent(bool needDispose) {
    if (_textField) _textField->removeFromParent();
    UIView::removeFromParent(needDispose);
}

// On phones, the system draws the text field, so its position must be updated when a parent moves.
void UIInputText::update(double dt) {
    if (Configuration::isMobileDevice()) setNeedUpdatePrimitive(true);
    UIView::update(dt);
}

void UIInputText::updatePrimitive() {
    UIView::updatePrimitive();
    if (!_textField) return;
    _textField->visible = computedVisible();
    if (!Configuration::isMobileDevice()) {
        _textField->x = getAntiAdaptX(x());
        _textField->y = getAntiAdaptY(y());
    } else if (parent() && rt().stage->holds(*parent()->group2D())) {
        _textField->visible = _textField->visible && isOnEffectiveLayer();
        // Hidden while a reward is shown, since the field would be drawn above it.
        _textField->alpha = views().shownReward() ? 0 : 1;
        _textField->setViewport(absRect());
    } else {
        // The dialog with this field has left the window, for example while a notice is shown.
        _textField->visible = false;
    }
}

// The waiting indicator alone doesn't hide the field, and a reward doesn't interrupt typing.
bool UIInputText::isOnEffectiveLayer() const {
    const UIViewManager& manager = views();
    if (manager.haveWaitingView() && manager.dialogViews().empty()) return true;
    if (manager.shownReward() && _textField->focused()) return true;
    const UIView* screen = this;
    while (screen->parent() && screen->parent() != UIWindow::instance()) screen = screen->parent();
    return screen->parent() && manager.isEffectiveLayer(screen->layer()) &&
           (screen->isDisplayed() || !dynamic_cast<const UIViewContainer2D*>(screen));
}

void UIInputText::setDefaultTextFormat(TextFormat format, std::optional<TextInput::Align> align) {
    const glm::dvec2 ratio = uiWindow().screenAdaptRatio();
    if (Configuration::isMobileDevice()) format.size *= std::min(ratio.x, ratio.y);
    _textField->setFormat(format);
    if (align) _textField->setAlign(*align);
}

// --- Only on phones ---

void UIInputText::onFocusIn() {
    _lastString = toUtf16(_textField->text());  // the owner may have changed the text
    UITouch touch(std::numeric_limits<int32_t>::max(), absPosition(), UITouchPhase::BEGAN);
    touch.target = this;
    if (auto* center = NotifyCenter::instance()) center->notifyTouchEvent(touch);
}

void UIInputText::onKey(KeyEvent& event) {
    if (event.down || (event.code != Key::Back && event.code != Key::Escape)) return;
    event.preventDefault = true;
    _textField->blur();
}

// Undoes the changes that a phone's keyboard makes by itself to words typed earlier. Accepts only the
// characters that were just added before the caret.
void UIInputText::checkText() {
    const std::u16string text = toUtf16(_textField->text());
    const size_t caret = _textField->caret(), last = _lastString.size(),
                 gone = std::min(_textField->replaced(), last);  // UTF-16 units that the change removed
    if (text.size() == last && gone == 0) return;
    const auto wide = [](const std::u32string& letters) {
        return std::wstring(letters.begin(), letters.end());
    };
    if (inputLimitReg && !std::regex_search(wide(fromUtf8(_textField->text())), *inputLimitReg))
        return _textField->setText(toUtf8(_lastString));
    const size_t added = text.size() - std::min(text.size(), last - gone);
    if (last == 0 || added == 0 || caret < added || caret - added > last) {
        _lastString = text;
        return _textField->select(last ? caret : text.size(), last ? caret : text.size());
    }
    _lastString.replace(caret - added, gone, text, caret - added, added);
    _textField->setText(toUtf8(_lastString));
    _textField->select(caret, caret);
}
