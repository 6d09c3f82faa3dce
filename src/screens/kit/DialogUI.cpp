/*
 * Asks a question or shows a message with one or two buttons, and passes the answer to the
 * callbacks in _content. The constructor only starts loading the pictures; build() creates and
 * fills the views once they are there. The number of text lines then decides the background, the
 * height of the buttons and whether the text scrolls. Buttons, back key, taps outside and failed
 * loading lead to answer(), which closes the dialog before it calls back. A question that no
 * longer applies is closed by update() without an answer.
 */
#include "screens/kit/DialogUI.h"

#include "content/ResourceController.h"
#include "data/GameQueries.h"
#include "game/player/RoleManager.h"
#include "net/messages/PlayerMessages.h"
#include "runtime/display/Shape.h"
#include "runtime/display/Stage.h"
#include "screens/kit/Fitted.h"
#include "shell/Player.h"
#include "ui/core/ScreenLayout.h"
#include "ui/core/UIViewManager.h"
#include "ui/input/UIKeyBoardEvent.h"
#include "ui/widgets/native/UIButton2D.h"
#include "ui/widgets/native/UIImage2D.h"
#include "ui/widgets/native/UIScrollBar2D.h"
#include "ui/widgets/text/UIText.h"

const ScreenLayout DialogUI::Layout{
    LayoutName{"dialog"},
    {
        {"titletext", &DialogUI::_title},
        {"content", &DialogUI::_text},
        {"list", &DialogUI::_list},
        {"gril", &DialogUI::_gril},
        {"background_mini", &DialogUI::_mini},
        {"background_small", &DialogUI::_small},
        {"background_big", &DialogUI::_big},
        {"yes", &DialogUI::_yes},
        {"no", &DialogUI::_no},
        {"onYesClicked", &DialogUI::onYesClicked},
        {"onNoClicked", &DialogUI::onNoClicked},
    },
    pictures("ui2d/", {"dialog/BackGround_Big", "dialog/BackGround_Small", "dialog/BackGround_Mini",
                       "dialog/Dialog_NoButton_BackGround", "dialog/Dialog_NoButton_Pressed",
                       "dialog/Dialog_YesButton_BackGround", "dialog/Dialog_YesButton_Pressed", "dialog/Girl",
                       "kit/Frame", "matching/Notice"})};

DialogUI::DialogUI(DialogContent content)
    : _content(std::move(content)), _outside(*this, {this, &DialogUI::onHitOut}) {
    setName("dialog");
    isMolecule = true;
    setLayer(_content.layer);
    setLayoutBorder(CENTER_BORDER);
    addEventListener(UIKeyBoardEvent::KEYBOARD, this, &DialogUI::onBack);
    loadResources(Layout.pictures);
}

void DialogUI::dispose() {
    // Drops the answers first, then tears down the views, and calls `ended` last. The exchange
    // leaves `ended` empty, so a second dispose() doesn't report the end again.
    _content.more.callback1 = _content.more.callback2 = {};
    const Callback<> ended = std::exchange(_content.more.ended, {});
    UIViewContainer2D::dispose();
    ended();
}

std::vector<std::string> DialogUI::resourcesURL() {
    std::vector<std::string> urls;
    for (const UIViewResource& picture : Layout.pictures) urls.push_back(picture.url);
    return urls;
}
// Uses the same list as the constructor, so a picture added to Layout is preloaded too.
void DialogUI::preloadResource() {
    for (const std::string& url : resourcesURL()) ResourceController::instance()->loadByteArray(url);
}

// --- Contents ---

bool DialogUI::hasOneButton() const {
    // The mode decides more than the look: with one button, going back means "yes", and the dialog
    // doesn't become outdated.
    return mode() == ALERT_MODE || mode() == NO_CLOSE_MODE || mode() == SERVER_BONUS_MODE;
}

void DialogUI::onloadResourcesCompleted() {
    // Darkens the page behind. This is a shape, since a view would take the touches there.
    const auto shade = make<Shape>();
    // Added before build(), so that it lies behind the dialog's own views. It reaches from -2000
    // to 3000 on both axes, far beyond the dialog.
    shade->beginFill(0x0B0E10, 0.85);
    shade->rect(-2000, -2000, 5000, 5000);
    group2D()->add(shade);

    build();
    reCalcRect();
    UIViewContainer2D::onloadResourcesCompleted();
}

void DialogUI::build() {
    // Must come first, since it binds the members that the calls below fill.
    Layout.build(*this);
    _gril->setVisible(haveGirl());
    showButtons();
    showTitle();
    showContent();
}

// Sets both pictures and the text colour, so either button can take either look. `text` is a text
// key.
void DialogUI::highlight(UIButton2D& button, bool highlighted, const std::string& text) {
    const std::string look = highlighted ? "dialog/Dialog_YesButton_" : "dialog/Dialog_NoButton_";
    button.find<UIImage2D>("default")->setFileName(look + "BackGround");
    button.find<UIImage2D>("pressed")->setFileName(look + "Pressed");
    button.find<UIText>("text")->setText(
        LT(LTString(text), "T26", highlighted ? "COLOR_BROWNGREEN" : "COLOR_LIGHTKHAKI"));
}

void DialogUI::showButtons() {
    const auto given = [](const std::string& text, const char* normal) {
        return text.empty() ? normal : text;
    };
    const auto& more = _content.more;
    if (hasOneButton()) {
        highlight(*_yes, true,
                  given(more.yesText, mode() == SERVER_BONUS_MODE ? "DIALOG_COLLECT" : "DIALOG_OK"));
        // Centres the single button over the width of the smallest background.
        _yes->setX((_mini->width() - _yes->width()) / 2);
        _no->setVisible(false);
    } else {
        // In DIALOG_NO_MODE the highlight moves to the "no" button; the meaning of the buttons
        // stays the same.
        highlight(*_yes, mode() != DIALOG_NO_MODE, given(more.yesText, "DIALOG_YES"));
        highlight(*_no, mode() == DIALOG_NO_MODE, given(more.noText, "DIALOG_NO"));
        // Presses right after a change of the text are ignored, since they were meant for the previous
        // question.
        _yes->plate = _text.get();
    }
}

void DialogUI::showTitle() {
    // The girl takes up the left side, so the title starts at 100 instead of 20 and is 309 wide
    // instead of 443. Both are set before the text, since the checks below depend on the width.
    _title->setX(haveGirl() ? 100 : 20);
    _title->setComposeWidth(haveGirl() ? 309 : 443);
    const std::string title = LTString(_content.title.empty() ? "DIALOG_TITLE" : _content.title);
    _title->setText(LT(title, "T35", {"COLOR_GREEN", "ALIGN_CENTER"}));
    if (_title->numLines() > 1) showWrapped(*_title, title);                       // smaller, on two lines
    if (_title->textWidth() > _title->composeWidth()) showFitted(*_title, title);  // cuts a very long word
}

LTValues DialogUI::values() const {
    const auto naming = [](const std::string& nickname, uint32_t level) {
        return LTValues{
            {"nick", {literal(LTName(nickname)), "T26", LTOptions{"COLOR_LIGHTYELLOW", "FONT_MIX"}}},
            {"level",
             {LTString("TOP_LVL") + std::to_string(level), "T26", LTOptions{"COLOR_LIGHTBLUE", "FONT_MIX"}}}};
    };
    if (mode() == CHANGE_ACCOUNT_MODE) {
        // The cast throws if `obj` holds another type, so whoever opens a dialog in this mode must
        // put an Account there.
        const auto account = std::any_cast<Account>(_content.more.obj);
        return naming(account.nickname, account.level);
    }
    if (mode() != BIND_ACCOUNT_MODE) return {};
    const auto* profile = GameQueries::current().xAttributeInfo();
    // Without a profile, the level is shown as 0.
    LTValues values = naming(Player::current().nickName(), profile ? profile->level : 0);
    values.insert({"UserID", {RoleManager::currentRoleID(), "T26", "COLOR_LIGHTKHAKI"}});
    values.insert({"GameCenterName", {literal(roles().localGameCenterNickname), "T26", "COLOR_LIGHTKHAKI"}});
    return values;
}

void DialogUI::showMessage(UIText& text) const {
    const auto say = [&](const char* align) {
        text.setText(LT(LTString(_content.message), "T26", {"COLOR_LIGHTKHAKI", align}, values()));
    };
    text.setWordWrap(true);
    // The number of lines is known only after the text is set, so it is set to the left first and
    // set again if it fits on one line, which looks better centred.
    say("ALIGN_LEFT");
    if (text.numLines() <= 1) say("ALIGN_CENTER");
}

void DialogUI::showContent() {
    showMessage(*_text);
    const size_t lines = _text->numLines();

    struct Size {
        const Ref<UIImage2D>& background;
        double middle, buttons;
    };
    // Up to 3 lines use the smallest background with the buttons at 310, 4 to 6 lines the middle
    // one at 380, and more the big one at 420. A text of 7 or 8 lines still fits without
    // scrolling; one of 9 goes into the list.
    const Size size = lines <= 3   ? Size{_mini, 250, 310}
                      : lines <= 6 ? Size{_small, 280, 380}
                                   : Size{_big, 300, 420};
    for (const auto& background : {_mini, _small, _big}) {
        background->setVisible(background == size.background);
        // Just the visible background counts for the dialog's bounds, which are calculated again
        // after build().
        background->rectContribute = background == size.background;
    }
    _text->setCenterY(size.middle);
    _yes->setY(size.buttons);
    _no->setY(size.buttons);
    constexpr size_t MaxLines = 8;
    _list->setVisible(lines > MaxLines);
    if (lines > MaxLines) scrollContent();
}

void DialogUI::scrollContent() {
    // The member _text keeps the view alive while it has no parent. Its position is reset, since
    // the old one was relative to the dialog and not to the list.
    _text->removeFromParent();
    _text->setPosition({0, 0});
    _list->content()->addChild(_text);
    // The list needs the height of its content before initListRect() works out how far it can
    // scroll.
    _list->content()->setHeight(_text->getAdaptY(_text->textHeight()));
    _list->initListRect();
}

// --- Answers ---

void DialogUI::answer(bool yes, bool closes) {
    // Copied before the dialog closes, since dispose() clears both callbacks.
    const Callback<> callback = yes ? _content.more.callback1 : _content.more.callback2;
    if (closes) views().destoryThisDialog(this);
    answered(yes);
    callback();  // called last, since it may open the next dialog
}
// Checks isOutdated() too, since the press may arrive before the update() that closes an outdated question.
void DialogUI::onYesClicked() {
    // An outdated question closes without calling back. In NO_CLOSE_MODE the dialog stays open, so
    // "yes" can be answered several times.
    isOutdated() ? views().destoryThisDialog(this) : answer(true, mode() != NO_CLOSE_MODE);
}
void DialogUI::onNoClicked() { answer(false, true); }
// Called if the dialog's files fail to load. Answers "no", or "yes" if there is only one button, since the
// caller may wait for an answer.
void DialogUI::giveUp() { answer(hasOneButton(), true); }
// Going back must leave the caller with an answer, so a dialog without a "no" button answers
// "yes".
void DialogUI::setBack() { hasOneButton() ? onYesClicked() : onNoClicked(); }

void DialogUI::onBack(UIKeyBoardEvent& event) {
    const auto* key = event.getKeyBoard(this);
    if (!key) return;
    const bool leavesBattle = contentKey() == "HUD_GAMEOUT" || contentKey() == "HUD_FAK_GAMEOUT";
    // In a battle, the menu key opens the dialog that asks whether to leave. Pressing it again closes that
    // dialog.
    if (key->keycode == Key::Escape || (key->keycode == Key::Menu && leavesBattle)) setBack();
}

void DialogUI::onHitOut() {
    // A tap outside isn't a press on a button, so its click is played and logged here.
    playAndLogClick(*this, "handleTouchEvent");
    setBack();
}

void DialogUI::addToParent(UIView* parent) {
    UIViewContainer2D::addToParent(parent);
    // Called after the base method, when the dialog already has its parent.
    _outside.attached();
}

bool DialogUI::isOutdated() const {
    const auto& more = _content.more;
    // A question expires when callback1 is over or when the condition `holds` is given and has
    // become false. Without `holds`, the first test alone decides.
    return !hasOneButton() && (more.callback1.over() || (more.holds && !more.holds()));
}

void DialogUI::update(double dt) {
    // Returns at once, since the dialog is closing. Neither callback is called here, but dispose()
    // still calls `ended`.
    if (isOutdated()) return views().destoryThisDialog(this);
    UIViewContainer2D::update(dt);
    _outside.update(dt);
}
