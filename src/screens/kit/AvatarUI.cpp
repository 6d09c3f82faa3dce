/*
 * Implements the adviser's dialog in two forms that share AvatarUI's text, portrait, Back key and
 * countdown. create() picks the form by the content's mode: AvatarSpeech shows a tip or a question
 * and runs the content's callback on confirmation, while AvatarInput edits one line of text,
 * checks it each frame and sends it to the server. The server's answer leads to accepted(), which
 * closes the dialog and moves the player on to the page or step that follows. Closing ends in
 * dispose(), which drops an unused answer callback and then runs `closeCallback`.
 */
#include "screens/kit/AvatarUI.h"

#include "data/LegionCodes.h"
#include "data/PlayerCodes.h"
#include "data/StoreCodes.h"
#include "data/rows/StoreRows.h"
#include "game/legion/ArmyInfo.h"
#include "game/legion/Corps.h"
#include "game/legion/LegionRequests.h"
#include "game/player/GameStepManager.h"
#include "game/player/GameTables.h"
#include "game/player/InputChecks.h"
#include "game/player/LobbyMemory.h"
#include "game/player/PlayerProfile.h"
#include "game/player/PlayerRequests.h"
#include "game/player/Purchases.h"
#include "game/player/RoleFlagsManager.h"
#include "game/rankings/HOFManager.h"
#include "game/requests/Request.h"
#include "lobby/ExhibitionUI.h"
#include "lobby/Page.h"
#include "platform/IAP.h"
#include "runtime/base/Unicode.h"
#include "runtime/display/Stage.h"
#include "screens/kit/CountryUI.h"
#include "screens/kit/Kit.h"
#include "screens/kit/TouchOutside.h"
#include "shell/ApplicationManager.h"
#include "shell/Configuration.h"
#include "shell/Player.h"
#include "ui/animation/Juggler.h"
#include "ui/input/UIKeyBoardEvent.h"
#include "ui/input/UITouchEvent.h"
#include "ui/widgets/native/UIHeadImage2D.h"
#include "ui/widgets/text/UIInputText.h"

// Holds the bindings common to both forms; each form adds its own layout name and parts.
// onOkClicked and onCancelClicked are virtual, so the pointers bound here reach the overrides of
// the subclass.
const ScreenLayout AvatarUI::Layout{LayoutName{},
                                    {{"background", &AvatarUI::_background},
                                     {"portrait", &AvatarUI::_portrait},
                                     {"content", &AvatarUI::_words},
                                     {"ok", &AvatarUI::_ok},
                                     {"cancel", &AvatarUI::_cancel},
                                     {"onOkClicked", &AvatarUI::onOkClicked},
                                     {"onCancelClicked", &AvatarUI::onCancelClicked}},
                                    pictures("ui2d/dialog/", {"Girl_Pleased", "Girl_Warning"})};

namespace {

// Selects the adviser's portrait by the key of the text that she says.
const char* portrait(std::string_view key) {
    using namespace GAMESTEP;
    static constexpr std::string_view Pleased[]{NEW_WELCOME,
                                                NEW_NAME,
                                                NEW_AVATA,
                                                NEW_UPGRADE_COMPLETE,
                                                NEW_TO_THIRD_BATTLE,
                                                NEW_FINISHED,
                                                TECH_3,
                                                "AVATAR_UNLOCK_ACHIEVEMENT",
                                                "LEAGUE_TOURNAMENT_START",
                                                "TECH_BATTLE_TIPS_2",
                                                "TECH_BATTLE_TIPS_3"},
        Warning[]{"ABUSE_REPORT_COOLDOWN2", "CP_POPUP_LOCKEDTIPS", "LEGION_ICON_OLD_WARNING"};
    // A key in neither list gets the neutral portrait, so a new text needs an entry here only if
    // she should look pleased or warning.
    if (std::ranges::count(Pleased, key)) return "dialog/Girl_Pleased";
    return std::ranges::count(Warning, key) ? "dialog/Girl_Warning" : "dialog/Girl";
}

}  // namespace

AvatarUI::AvatarUI(AvatarContent content) : _content(std::move(content)) {
    setName("avatar");
    isMolecule = true;
    setLayer(UIViewManager::DIALOG_LAYER);
    addEventListener(UIKeyBoardEvent::KEYBOARD, this, &AvatarUI::onBack);
}

void AvatarUI::onBuilt() {
    _background->setVisible(_content.style != NO_BACKGROUND_STYLE);
    _portrait->setFileName(portrait(_content.valueKey));
    _words->setText(_content.values);
}

std::string AvatarUI::logDetail() const { return ",AvatarCentent:" + _content.valueKey; }

void AvatarUI::onBack(UIKeyBoardEvent& event) {
    if (event.isBack(this) && isDisplayed()) setBack();
}

void AvatarUI::update(double dt) {
    UIViewContainer2D::update(dt);
    // The first test keeps a countdown of 0 from closing the dialog, and makes it fire once: with
    // 0.05 left and a frame of 0.1, the value becomes -0.05 and the dialog closes, and the next
    // frame fails the first test.
    if (closeCountDown > 0 && (closeCountDown -= dt) <= 0) close();
}

void AvatarUI::close() { views().destoryThisDialog(this); }

void AvatarUI::dispose() {
    // Dropped without a call: a dialog that closes without a confirmation gives no answer. A
    // subclass that wants to run this callback must take it out before it closes the dialog.
    _content.callback = {};
    std::exchange(closeCallback, {})();
    UIViewContainer2D::dispose();
}

namespace {

// Shows a tip, which a tap anywhere closes, or a question with two buttons.
class AvatarSpeech : public AvatarUI {
public:
    // The layout is loaded here and not in the constructor of AvatarUI, because during that
    // constructor virtual calls would not reach this class's onBuilt() and its fields would not
    // exist yet.
    explicit AvatarSpeech(const AvatarContent& content) : AvatarUI(content) { Layout.load(*this); }

    void update(double dt) override {
        if (asks() && _content.callback.over()) return close();  // the object that asked is gone
        // A tip ignores taps until the opening delay has passed, so a tap meant for what was on
        // the screen before does not close it unread.
        if (_anywhere) _anywhere->setTouchable(_openingDelay.isOver(dt));
        AvatarUI::update(dt);
    }
    static const ScreenLayout Layout;

private:
    // The other modes that create() sends to this class, MAINMISSION_MODE included, are shown as
    // tips.
    bool asks() const { return _content.mode == CHECK_MODE; }
    void onBuilt() override {
        // The text of a question is narrower than a tip, since the buttons are beside it.
        if (asks()) _words = find<UIText>("question");
        // Must follow the choice of `_words` above, since the base class writes the text into
        // whichever field `_words` refers to.
        AvatarUI::onBuilt();
        // Presses right after a change of the text are ignored, since the text may contain a price.
        if (asks()) _ok->plate = _words.get();
        _ok->setVisible(asks()), _cancel->setVisible(asks());
        _anywhere->setVisible(!asks()), _next->setVisible(!asks());
        _anywhere->setTouchable(false);
        _anywhere->addEventListener(UITouchEvent::TOUCH, this, &AvatarSpeech::onTouch);
        const auto pulse = juggler().tween(_next.get(), 0.5, {{"alpha", 0.35}});
        pulse->repeatCount = 0;
        pulse->reverse = true;
    }
    void onTouch(UITouchEvent& event) {
        // Reacts to the start of a touch, so the later phases of the same touch do not confirm
        // again.
        if (!event.getTouch(_anywhere.get(), UITouchPhase::BEGAN)) return;
        playAndLogClick(*this, "handleTouchEvent");
        onOkClicked();
    }
    void onOkClicked() override {
        ApplicationManager::saveOperating(
            " ParentName:" + name() + logDetail() +
            ",ButtonName:Avatar,Callback:" + (asks() ? "onOkClicked" : "onMouseClicked"));
        // Taken out before close(), because dispose() empties `_content.callback`. It is held in a
        // local variable, so the call below does not depend on this dialog still being there.
        const Callback<> callback = std::exchange(_content.callback, {});
        close();
        callback();  // called last, since it may open the next dialog
    }
    // Back on a question means no: it closes without running the callback. Back on a tip does the
    // same as a tap, callback included.
    void setBack() override { asks() ? close() : onOkClicked(); }
    void giveUp() override { setBack(); }

    Ref<UIView> _anywhere, _next;
    OpeningDelay _openingDelay;
};
const ScreenLayout AvatarSpeech::Layout{
    AvatarUI::Layout,
    LayoutName{"avatar"},
    {{"anywhere", &AvatarSpeech::_anywhere}, {"next", &AvatarSpeech::_next}}};

// For each input mode, starting with NAMED_MODE: the check of the text, and the text keys of its error
// messages.
constexpr struct Rule {
    // The table is indexed by mode minus NAMED_MODE, so its order must follow the mode constants:
    // CHANGE_LEGION_ANNOUNCEMENT_MODE is 5, and 5 - 2 = 3 selects checkArmyNotice. A new input
    // mode needs a row here and a wider range in create().
    uint32_t (*check)(std::string_view);
    const char *tooLong, *tooShort = "";
} Rules[] = {
    {InputChecks::checkNameLegal, "DIALOG_NICKNAME_ILLEGAL_MORE", "DIALOG_NICKNAME_ILLEGAL_LESS"},
    {InputChecks::checkNameLegal, "DIALOG_NICKNAME_ILLEGAL_MORE", "DIALOG_NICKNAME_ILLEGAL_LESS"},
    {InputChecks::checkNameLegal, "ARMY_CREAT_NAME_LONG", "ARMY_CREAT_NAME_SHORT"},
    {InputChecks::checkArmyNotice, "DIALOG_ANNOUNCEMENT_ILLEGAL_MORE"},
    {InputChecks::checkSignInfo, "DIALOG_SIGNATURE_ILLEGAL_MORE"},
    {InputChecks::checkHofPersonalNotice, "DIALOG_HOF_PERSONAL_SIGNATURE_ILLEGAL_MORE"},
    {InputChecks::checkHofLegionNotice, "DIALOG_HOF_LEGION_SIGNATURE_ILLEGAL_MORE"},
};

// Looks for the merchandise of this type in the current bundle and returns its price as text. It
// throws if there is none, so call it only when a price is really to be shown.
std::string priceOf(MERCHANDISE_TYPE type) {
    for (const auto& row : GameTables::MERCHANDISE_INFO().all()) {
        if (row->merchandise_type == type && row->merchandise_bundle == Purchases::getMerchandiseBundle())
            return IAP::getIAPPriceByCode(row->merchandise_code);
    }
    throw Error(std::string("[Avatar] [") +
                (type == MERCHANDISE_TYPE::CHANGE_NAME_TYPE ? "setNamedDefault" : "setChangeLegionDefault") +
                "] merchandise is null");
}

// The adviser with an input field for a name, a notice or a signature.
class AvatarInput : public AvatarUI {
public:
    explicit AvatarInput(const AvatarContent& content) : AvatarUI(content) {
        // Set before the layout is loaded, so that onBuilt() finds a country for the flag. A
        // country in the content, such as one just chosen, takes precedence over the one in the
        // profile.
        if (_content.country.empty()) _content.country = ownCountry();
        // The player may have typed this name before choosing a country.
        _typed = !_content.nickname.empty();
        Layout.load(*this);
    }
    void addToParent(UIView* parent) override;
    void update(double dt) override;
    static const ScreenLayout Layout;

private:
    static std::string ownCountry() {
        // The profile may not be there yet; the country is then empty.
        return me().xAttributeInfo() ? me().xAttributeInfo()->nationality : "";
    }
    uint32_t mode() const { return _content.mode; }
    // True for NAMED_MODE and CHANGE_PLAYER_MODE, as create() lets no mode below NAMED_MODE into
    // this class. Both send a nickname together with a country.
    bool namesPlayer() const { return mode() <= CHANGE_PLAYER_MODE; }
    // True while a new player gives the first name during the guided steps; the same mode can also
    // be open after these steps are over.
    bool namesRookie() const { return mode() == NAMED_MODE && !GameStepManager::isOutOfGamestep(); }
    const Rule& rule() const { return Rules[mode() - NAMED_MODE]; }
    TextInput& field() const { return *_input->textField(); }

    void onBuilt() override;
    std::string initialText() const;
    std::string okText() const;
    void submit(const std::string& text);
    void accepted();
    void onOkClicked() override { submit(field().text()); }
    void onCancelClicked() override;
    void onCountryClicked();
    void onChangeNameClicked();
    void setBack() override {
        // The first name cannot be skipped with the Back key: the dialog stays until the name step
        // is complete.
        if (mode() != NAMED_MODE || GameStepManager::isNameComplete()) close();
    }

    Ref<UIInputText> _input;
    Ref<UIView> _country, _dice, _freeTips, _errorGround;
    Ref<UIHeadImage2D> _flag;
    Ref<UIText> _error;
    // On mobile devices the field does not take the focus by itself, as that would bring up the
    // keyboard.
    bool _wantsFocus = !Configuration::isMobileDevice();
    bool _selectsOnFocus = true;  // selects the text when the field first gets the focus
    // `_typed`: the player has changed the text, so errors are shown. `_entered`: Enter was pressed.
    bool _typed = false, _entered = false;
};
const ScreenLayout AvatarInput::Layout{AvatarUI::Layout,
                                       LayoutName{"avatar_named"},
                                       {{"nametext/input", &AvatarInput::_input},
                                        {"country", &AvatarInput::_country},
                                        {"country_flag", &AvatarInput::_flag},
                                        {"change_name", &AvatarInput::_dice},
                                        {"free_tips", &AvatarInput::_freeTips},
                                        {"error_text", &AvatarInput::_error},
                                        {"error_ground", &AvatarInput::_errorGround},
                                        {"onCountryClicked", &AvatarInput::onCountryClicked},
                                        {"onChangeNameClicked", &AvatarInput::onChangeNameClicked}}};

void AvatarInput::onBuilt() {
    AvatarUI::onBuilt();
    _input->setDefaultTextFormat({.size = 24, .rgb = 0xEAE8D6});
    field().setRestrict(mode() <= CHANGE_LEGION_MODE ? InputChecks::INPUT_LIMIT
                                                     : InputChecks::INPUT_LIMIT_ANNOUNCEMENT_SIGNATURE);
    // Set before the onChange listener is added, so the initial text cannot count as typed and
    // raise an error message.
    field().setText(initialText());
    field().holdsFocus = _wantsFocus;  // keeps the keyboard input when the player presses elsewhere
    field().onChange.add(this, [this] { _typed = true; });
    // Enter submits the text, but not on phones, where it closes the keyboard, nor if the name may cost
    // money.
    if (mode() != CHANGE_PLAYER_MODE && mode() != CHANGE_LEGION_MODE && !Configuration::isMobileDevice())
        field().onKey.add(
            this, [this](const KeyEvent& event) { _entered |= event.down && event.code == Key::Enter; });
    _cancel->find<UIText>("text")->show(LTString(mode() == NAMED_MODE ? "PICK_NAME_LATER" : "DIALOG_CANCEL"));
    _ok->find<UIText>("text")->show(okText());
    _freeTips->setVisible(namesRookie() || mode() == CHANGE_PLAYER_MODE);
    _dice->setVisible(mode() == NAMED_MODE && Configuration::isAndroidCN());
    _country->setVisible(namesPlayer());
    if (namesPlayer())
        _flag->loadHeadIcon(_content.country, 0, true);
    else
        find("nametext")->setAlignPointX(296);  // centred, since there is no flag
}

std::string AvatarInput::initialText() const {
    const std::string& given = _content.nickname;
    if (namesRookie() && !Configuration::isAndroidCN())
        return given.empty() ? LTString("NEW_NICKNAME") : given;
    // On Android CN a rookie gets a random name the first time. The exchange sets the flag even if
    // a name was given, so a later opening with an empty name leaves the field empty.
    // namesRookie() is tested first, so that other modes do not use up the flag.
    if (namesRookie() && !std::exchange(LobbyMemory::bLumbrakeRandomName(), true) && given.empty())
        return InputChecks::random_lumbrake_name();
    // The current notice of the legion takes the place of the given text once the legion's data is
    // loaded.
    if (mode() == CHANGE_LEGION_ANNOUNCEMENT_MODE && Corps::id() && corps().info)
        return corps().info->army_notice;
    return given;
}

std::string AvatarInput::okText() const {
    if (mode() == CHANGE_LEGION_MODE) return priceOf(MERCHANDISE_TYPE::CHANGE_LEGION_NAME_TYPE);
    if (mode() != CHANGE_PLAYER_MODE) return LTString(mode() == NAMED_MODE ? "AVATAR_Confirm" : "DIALOG_OK");
    const bool isFree = Player::current().nickName() == "NEW_NICKNAME" ||
                        !RoleFlagsManager::hasFlag(RoleFlagsManager::FREE_CHANGE_NICKNAME);
    // The price is looked up only when the change is not free, so a free change does not depend on
    // the merchandise table.
    return isFree ? LTString("FREE_NAME") : priceOf(MERCHANDISE_TYPE::CHANGE_NAME_TYPE);
}

void AvatarInput::addToParent(UIView* parent) {
    AvatarUI::addToParent(parent);
    if (mode() == NAMED_MODE) GameStepManager::sendGameStepLog(GAME_STEP_LOG_STEP::NAME_START);
}

void AvatarInput::update(double dt) {
    AvatarUI::update(dt);
    // The countdown in the base class may just have closed this dialog, and before the layout is
    // built there is no field to work with.
    if (disposed() || !_input) return;
    // Tested each frame, so the focus is taken as soon as the dialog is displayed and is taken
    // back if it gets lost.
    if (_wantsFocus && !field().focused() && isDisplayed()) field().focus();
    if (_selectsOnFocus && field().focused()) {
        _selectsOnFocus = false;
        // The selection is counted in UTF-16 units, not in bytes: "é" is one unit, but two bytes
        // in UTF-8.
        field().select(0, toUtf16(field().text()).size());
    }
    // Enter acts like the OK button, so it is ignored while the waiting indicator covers this dialog.
    if (std::exchange(_entered, false) && !_ok->isDisabled() && isEffectiveLayer()) return onOkClicked();
    // A legion name is not checked while it is typed; its errors appear as an alert from submit().
    // While OK is held down, its state is left alone, so that it is not disabled between press and
    // release.
    if (mode() == CHANGE_LEGION_MODE || _ok->isPressed()) return;
    const uint32_t verdict = rule().check(field().text());
    const bool isLegal = verdict == InputChecks::NAME_LEGAL;
    _ok->setEnabled(isLegal);
    // An untouched field shows no error, even though OK is already disabled for it.
    for (UIView* part : std::initializer_list<UIView*>{_error.get(), _errorGround.get()})
        part->setVisible(!isLegal && _typed);
    // Any verdict other than legal or too short is reported as too long.
    _error->show(LTString(verdict == InputChecks::NAME_LLLEGAL_SHORT ? "ATAVAR_NAME_CANNOT_TOO_SHORT"
                          : namesPlayer()                            ? "ATAVAR_NAME_CANNOT_TOO_LONG"
                                                                     : rule().tooLong));
}

void AvatarInput::submit(const std::string& text) {
    // Checked again here because not every path passes the check in update(): legion names skip
    // it, and the cancel button submits a text that is not in the field. After an alert the dialog
    // stays open with the text in it.
    if (const uint32_t verdict = rule().check(text); verdict != InputChecks::NAME_LEGAL) {
        alert(verdict == InputChecks::NAME_LLLEGAL_SHORT ? rule().tooShort : rule().tooLong);
        return;
    }
    // The tag argument tells the lambda which operation to send, so the message can be written as
    // a plain braced list of that operation's fields. The dialog stays open until accepted() runs.
    const auto request = [this]<class Op>(std::type_identity<Op>, typename Op::Sent::Fields message) {
        GameDataManager::requestData<Op>(std::move(message), {this, &AvatarInput::accepted});
    };
    if (namesPlayer()) {
        request(std::type_identity<ops::USERINFO_CHANGE_TYPE>(),
                {.role_nickname = text, .nationality = _content.country});
    } else if (mode() == CHANGE_LEGION_MODE) {
        request(std::type_identity<ops::LEGIONNAME_CHANGE_TYPE>(), {.legion_name = text});
    } else if (mode() == CHANGE_LEGION_ANNOUNCEMENT_MODE) {
        request(std::type_identity<ops::CHANGE_ARMY_NOTICE>(), {.army_notice = text});
    } else if (mode() == CHANGE_PLAYER_SIGNATURE_MODE) {
        request(std::type_identity<ops::CHANGE_SIGN_INFO>(), {.sign_info = text});
    } else {
        // The two Hall of Fame modes are left here; the first argument tells the legion's text
        // from the player's.
        HOFManager::instance()->changeAD(mode() == CHANGE_HOF_LEGION_ANNOUNCEMENT_MODE, text,
                                         {this, [this](const XMO_HoF_ChangeAD_Rsp&) { accepted(); }});
    }
}

void AvatarInput::accepted() {
    // Read before close(), since the dialog may be gone afterwards. The code below uses this copy
    // and no other member.
    const uint32_t was = mode();
    close();
    // Naming is a step of the rookie guide, so the guide has to be moved on from here.
    if (was <= CHANGE_PLAYER_MODE && !GameStepManager::isOutOfGamestep())
        gameSteps().enterRookieGameStep(GAMESTEP::NEW_NAME_FINISH, true);
    if (was == CHANGE_LEGION_ANNOUNCEMENT_MODE) {
        // The open legion page is replaced by a new one. Without this line, the Back button would return to
        // the old one.
        if (Page* legion = lobby().page(ExhibitionUI::MY_LEGION_STR)) legion->needSaveStatus = false;
        lobby().enterMyLegionUI(PrevLegionStatus{num(MY_LEGION_MAIN_UI_TYPE::LEGION_MYLEGION_MODE)});
    }
    if (was == CHANGE_PLAYER_SIGNATURE_MODE)
        lobby().enterUserStatisticsUI(USERSTATISTICS_UI_TYPE::USER_STATISTICS_MODE);
}

void AvatarInput::onCancelClicked() {
    // Picking a name later still sends one: the default name goes through submit() with the
    // country of the profile, so a country chosen in this dialog is dropped. In the other modes
    // cancelling changes nothing.
    if (mode() != NAMED_MODE) return close();
    GameStepManager::sendGameStepLog(GAME_STEP_LOG_STEP::NAME_FINISHED);
    _content.country = ownCountry();
    submit(LTString("NEW_NICKNAME"));
}

void AvatarInput::onCountryClicked() {
    // Read before the dialog closes. The text, the country and the mode go along to the country
    // list, so the input is not lost by the detour.
    const std::string nickname = field().text();
    close();
    CountryUI::open(_content.country, nickname, mode());
}

void AvatarInput::onChangeNameClicked() {
    if (namesRookie()) field().setText(InputChecks::random_lumbrake_name());
}

}  // namespace

void AvatarUI::preloadResource() { AvatarSpeech::Layout.preload(); }

Ref<AvatarUI> AvatarUI::create(const AvatarContent& content) {
    // A range test, so the input modes must stay consecutive. Any mode outside it becomes a tip or
    // a question.
    if (content.mode >= NAMED_MODE && content.mode <= CHANGE_HOF_LEGION_ANNOUNCEMENT_MODE)
        return make<AvatarInput>(content);
    return make<AvatarSpeech>(content);
}
