/*
 * Implements the tabs for sound and effects, for the language, and for credits and legal matters.
 * OptionUI creates a tab, adds it to the page and calls setDefault(), which fills it from the
 * current settings. The tabs differ in when a change counts: sound and effects apply and are saved
 * at once, a language waits for the confirm button, and the marketing choice is sent when the tab
 * is disposed or the app is deactivated or exits.
 */
#include "screens/settings/OptionViewItem.h"

#include <map>

#include "content/ResourceController.h"
#include "data/PlayerCodes.h"
#include "data/rows/TextRows.h"
#include "game/goals/ActiveChallengeManager.h"
#include "game/goals/QuestManager.h"
#include "game/offers/SaleManager.h"
#include "game/player/GameTables.h"
#include "game/player/PlayerProfile.h"
#include "game/requests/Request.h"
#include "lobby/LobbyNavigator.h"
#include "net/messages/LoginMessages.h"
#include "net/messages/PlayerMessages.h"
#include "runtime/base/Strings.h"
#include "runtime/system/Runtime.h"
#include "screens/kit/Kit.h"
#include "screens/settings/LegalPages.h"
#include "shell/Configuration.h"
#include "shell/LocalData.h"
#include "sound/SoundController.h"
#include "ui/widgets/native/UISlider2D.h"

// --- Music and sounds ---

namespace {

// A volume control of this tab: for the music or for the sounds.
struct Channel {
    const char *button, *slider;
    // Despite the names of the functions stored here, the factor is 0 when the channel is muted
    // and 1 when it is on. The volume is kept apart from it, so muting doesn't lose it.
    double (*volume)(), (*factor)();
    void (*setVolume)(double), (*setFactor)(double);

    bool isOn() const { return factor() != 0; }
    void toggle() const { setFactor(isOn() ? 0 : 1); }
    // At its lower end, the slider mutes the sound but keeps the stored volume, so that the button can
    // restore it.
    void followSlider(const UIView& tab) const {
        // Rounded to whole percents: .567 becomes .57, and .004 becomes 0, which mutes.
        const double position = std::round(tab.find<UISlider2D>(slider)->percent() * 100) / 100;
        if (position > 0) setVolume(position);
        setFactor(position > 0 ? 1 : 0);
    }
};
using Sounds = SoundController;
constexpr Channel Music{"music_button",     "music_slider",         Sounds::MUSIC_VOLUME,
                        Sounds::MUSIC_MUTE, Sounds::setMusicVolume, Sounds::setMusicMute};
constexpr Channel Effects{"sound_button",     "sound_slider",         Sounds::SOUND_VOLUME,
                          Sounds::SOUND_MUTE, Sounds::setSoundVolume, Sounds::setSoundMute};

void showSwitch(UIView& button, bool on) {
    button.find("on")->setVisible(on);
    button.find("off")->setVisible(!on);
}

// Plays a control's click sound. Called after the volume has changed, so that the click has the new volume.
void click(const UIView& control) {
    views().playSound(control.soundname.empty() ? "clicked" : control.soundname);
}

void saveSettings() {
    SoundController::saveSettings();
    LocalData::saveString(LocalData::LOW_PERFORMANCE_DEVICE,
                          ResourceController::instance()->isLawPerformanceEffect() ? "true" : "false");
}

}  // namespace

const ScreenLayout OptionViewItemMusic::Layout{
    LayoutName{"option_view_item"}.row("music_item"),
    {{"effect_icon_button", &OptionViewItemMusic::_effectIcon},
     {"effect_button", &OptionViewItemMusic::_effect},
     {"HQ_button", &OptionViewItemMusic::_help},
     {"onMusicClicked", &OptionViewItemMusic::onMusicClicked},
     {"onSoundClicked", &OptionViewItemMusic::onSoundClicked},
     {"Music_SliderButtonReleased", &OptionViewItemMusic::Music_SliderButtonReleased},
     {"SoundSliderButtonReleased", &OptionViewItemMusic::SoundSliderButtonReleased},
     {"onEffectClicked", &OptionViewItemMusic::onEffectClicked},
     {"onHQClicked", [] { rt().app.openUrl(LegalPages::help()); }}}};

OptionViewItemMusic::OptionViewItemMusic() { Layout.build(*this); }

void OptionViewItemMusic::setDefault() {
    const auto edition = PLATFORM_SDK_TYPE(Configuration::PACKAGE_PLATFORM());
    using enum PLATFORM_SDK_TYPE;
    // The link to the help is offered in these editions only.
    _help->setVisible(edition == PF_DEFALUT || edition == PF_FARROWBY || edition == PF_Wendrel);
    // The thumbs' own click is off because it would come before the new volume is set.
    // SoundSliderButtonReleased() plays it afterwards instead; the music slider stays silent.
    for (const Channel& channel : {Music, Effects})
        find<UISlider2D>(channel.slider)->sliderButton->enableSound = false;
    // Must precede showSettings(), which reads this flag for the effect switches.
    ResourceController::instance()->setLawPerformanceEffect(Configuration::isLowPerformanceDevice());
    showSettings();
}

// Fills each slider's track up to its thumb. This is done in each frame, since the player may be dragging the
// thumb.
void OptionViewItemMusic::update(double dt) {
    for (const Channel& channel : {Music, Effects}) {
        const auto slider = find<UISlider2D>(channel.slider);
        slider->find<UIMask2D>("mask")->setValue(slider->percent());
    }
    OptionViewItem::update(dt);
}

void OptionViewItemMusic::dispose() {
    // The check keeps a repeated dispose() from saving again.
    if (!disposed()) saveSettings();
    OptionViewItem::dispose();
}

void OptionViewItemMusic::showSettings() {
    for (const Channel& channel : {Music, Effects}) {
        find<UISlider2D>(channel.slider)->setPercent(channel.isOn() ? channel.volume() : 0);
        showSwitch(*find(channel.button), channel.isOn());
    }
    // The switches are the reverse of the flag: "on" means full effects, thus no low performance
    // mode.
    for (const auto& button : {_effectIcon, _effect})
        showSwitch(*button, !ResourceController::instance()->isLawPerformanceEffect());
}

// Every handler of this tab ends its change here. After a slider is released, showSettings() also
// moves its thumb to the rounded volume.
void OptionViewItemMusic::changed() {
    showSettings();
    saveSettings();
}

void OptionViewItemMusic::onMusicClicked(UIButton2D& button) {
    Music.toggle();
    // Tested after the toggle, so the track is started only when the music has just been switched
    // on.
    if (Music.isOn()) SoundController::play("main_bgm");
    changed();
    click(button);
}

void OptionViewItemMusic::onSoundClicked(UIButton2D& button) {
    Effects.toggle();
    changed();
    click(button);
}

void OptionViewItemMusic::Music_SliderButtonReleased() {
    Music.followSlider(*this);
    changed();
}

void OptionViewItemMusic::SoundSliderButtonReleased(UIButton2D& knob) {
    Effects.followSlider(*this);
    changed();
    click(knob);
}

void OptionViewItemMusic::onEffectClicked() {
    ResourceController& resources = *ResourceController::instance();
    resources.setLawPerformanceEffect(!resources.isLawPerformanceEffect());
    changed();
}

// --- The language ---

// Returns the country whose flag stands for a language.
std::string flagOf(const std::string& language) {
    // Only languages whose code differs from the country's are listed; others, such as "de", are
    // returned unchanged.
    static const std::map<std::string, std::string, std::less<>> others{
        {"en", "gb"}, {"pt-br", "br"}, {"ko", "kr"}, {"ja", "jp"}, {"zh-cn", "cn"}, {"zh-tw", "tw"}};
    const auto other = others.find(language);
    return other == others.end() ? language : other->second;
}

// One language in the list. The tab reads its code to find the current language and to remember
// the player's choice.
class LanguageRow : public UIButton2D {
public:
    explicit LanguageRow(const DB_LANGUAGE_LIST& language) : code(language.code) {
        Layout.build(*this);
        // Each language has its own font style: "pt-br" gives FONT_PT_BR.
        const std::string font = "FONT_" + replaceAll(upperCase(code), "-", "_");
        _text->setText(LT(literal(language.local_name), "T24", {"COLOR_LIGHTKHAKI", font, "ALIGN_CENTER"}));
        // Puts the marker 25 to the right of the centred text, so the text must be set first. In a
        // row 300 wide, a text of 100 ends at 200 and the marker is at 225.
        _marker->setX((width() + _text->textWidth()) / 2 + 25);
        _code->show(literal(upperCase(code)));
        find<UIImage2D>("flag")->setFileName("/ui/country/" + shippedFlag(flagOf(code)));
        // The English name is left out where it would repeat the local one.
        if (language.en_name != language.local_name) _english->show(literal(language.en_name));
    }
    const std::string code;
    static const ScreenLayout Layout;

private:
    Ref<UIText> _text, _code, _english;
    Ref<UIImage2D> _marker;
};
const ScreenLayout LanguageRow::Layout{LayoutName{"option_view_item"}.row("language_button"),
                                       {{"text", &LanguageRow::_text},
                                        {"code", &LanguageRow::_code},
                                        {"english", &LanguageRow::_english},
                                        {"current_language_icon", &LanguageRow::_marker}}};

const ScreenLayout OptionViewItemLanguage::Layout{
    LayoutName{"option_view_item"}.row("language_item"),
    {{"content_group", &OptionViewItemLanguage::_list},
     {"onLanguageButtonClicked", &OptionViewItemLanguage::onLanguageButtonClicked},
     {"onConfirmClicked", &OptionViewItemLanguage::onConfirmClicked}}};

OptionViewItemLanguage::OptionViewItemLanguage() { Layout.build(*this); }

void OptionViewItemLanguage::setDefault() {
    Ref<LanguageRow> current;
    for (const auto& language : GameTables::LANGUAGE_LIST()) {
        if (language->is_support != 1) continue;
        const auto row = make<LanguageRow>(*language);
        // Numbered by the rows already in the list, so the first is language_button_0 and skipped
        // languages leave no gaps.
        row->setName("language_button_" + std::to_string(_list->content()->children().size()));
        _list->appendList(row);
        if (row->code == LTOption::getCurrentLanguageCode()) current = row;
    }
    // Without a row for the current language, nothing is selected, and onConfirmClicked() does
    // nothing until the player picks one.
    if (!current) return;
    onLanguageButtonClicked(*current);
    // Scrolls the current row to the middle as far as the ends allow. With a list of 400, a
    // content of 1000 and a row centred at 700, the position is 500 out of 600; a row centred at
    // 100 gives -100, which becomes 0. The max() keeps the upper bound from falling below the
    // lower one, which std::clamp forbids, when the content is shorter than the list.
    const double room = std::max(0.0, _list->content()->height() - _list->height());
    _list->scroller().setVerticalScrollPosition(
        std::clamp(current->centerY() - _list->height() / 2, 0.0, room));
}

// Only remembers the choice; the language changes in onConfirmClicked().
void OptionViewItemLanguage::onLanguageButtonClicked(LanguageRow& row) {
    row.select();
    _selected = row.code;
}

namespace {

// Rebuilds everything that still shows the old language, and requests the game server's texts again.
void rebuildLobby() {
    LobbyNavigator(lobby()).close(TopBarPanel.name);
    lobby().removeUIinDictionary();
    // Brings the player back to the tab where the language was confirmed.
    lobby().enterOptionUI(OptionViewItem::LANGUAGE_VIEW);
    quests().getQuest();
    challenges().getChallenge();
}

}  // namespace

void OptionViewItemLanguage::onConfirmClicked() {
    if (!_selected) return;
    XMO_Set_Language message;
    message.lang = *_selected;
    if (!message.lang.empty()) ops::post(message);
    LTOption::setCurrentLanguageCode(message.lang, true);
    // The rebuild waits for this callback, so that the new language is in place. It is tied to the
    // lobby and not to this tab, since the rebuild opens the settings page anew.
    LTOption::setLanguage(Callback<>(&lobby(), [] { rebuildLobby(); }));
}

// --- Credits and legal matters ---

static const ScreenLayout CreditLine{LayoutName{"option_view_item"}.row("about_text_button"), {}};

const ScreenLayout OptionViewItemOthers::Layout{
    LayoutName{"option_view_item"}.row("others_item"),
    {{"about_list", &OptionViewItemOthers::_credits},
     {"truste_button", &OptionViewItemOthers::_truste},
     {"seccecy_button", &OptionViewItemOthers::_privacy},
     {"german_button", &OptionViewItemOthers::_german},
     {"ada_button", &OptionViewItemOthers::_ada},
     {"ada_button/confirm", &OptionViewItemOthers::_confirm},
     {"onEula_Clicked", [] { rt().app.openUrl(LegalPages::eula()); }},
     {"onPrivicyPolicy_Clicked", [] { rt().app.openUrl(LegalPages::getTRUSTeURI()); }},
     {"onTermsOfService_Clicked", [] { rt().app.openUrl(LegalPages::terms()); }},
     {"onGerman_Clicked", [] { rt().app.openUrl(LegalPages::imprint()); }},
     {"onAda_Clicked", &OptionViewItemOthers::onAda_Clicked}}};

OptionViewItemOthers::OptionViewItemOthers() {
    Layout.build(*this);
    // The app may be left while this tab is open, so the choice is not left to dispose() alone.
    rt().app.deactivate.add(this, &OptionViewItemOthers::sendChoice);
    rt().app.exiting.add(this, &OptionViewItemOthers::sendChoice);
}

void OptionViewItemOthers::setDefault() {
    showCredits();
    // Without attribute info, the player counts as outside Germany.
    const bool inGermany = me().xAttributeInfo() && me().xAttributeInfo()->ip_country == "DE";
    const bool storeEdition = Configuration::isAndroidCN();
    // The two privacy buttons exclude each other: one is for the Android CN edition, the other for
    // the rest.
    _truste->setVisible(!storeEdition);
    _privacy->setVisible(storeEdition);
    _german->setVisible(inGermany && !storeEdition);
    // For players in Germany the consent button sits 53 lower, below the place of the imprint
    // button.
    _ada->setY(getAdaptY(inGermany ? 223 : 170));
    // The field tells what is forbidden, so its value 0, OPEN_MARKETING, shows the check mark.
    _confirm->setVisible(sales().forbidden_target_marketing == OPEN_MARKETING);
}

// The first line of each paragraph is its title.
void OptionViewItemOthers::showCredits() {
    // The player can't scroll the list, because update() moves its content.
    _credits->scrollable = false;
    bool isTitle = true;
    double y = 103;
    for (const std::string& line : split(LTString("CREDIT_CONTENT"), '\n')) {
        if (!line.empty()) {
            const auto row = CreditLine.make();
            row->find("text_bg")->setVisible(isTitle);
            row->find<UIText>("titletext")->showIn(isTitle ? "COLOR_GREEN" : "COLOR_LIGHTKHAKI", line);
            row->setAlignPointY(y);
            _credits->addList(row);
        }
        isTitle = line.empty();
        // Empty lines advance, too, which leaves a gap between paragraphs. With a title, a text
        // line, an empty line and a title, the rows are at 103, 135 and 199.
        y += 32;
    }
}

void OptionViewItemOthers::update(double dt) {
    UIView& roll = *_credits->content();
    // Rolls the credits upwards by 100 adapted units per second. Once the whole roll is above the
    // top edge, it starts again 50 below the bottom edge, so the credits repeat endlessly.
    roll.setY(roll.y() < -roll.height() ? _credits->height() + getAdaptY(50)
                                        : roll.y() - getAdaptY(100 * dt));
    OptionViewItem::update(dt);
}

void OptionViewItemOthers::onAda_Clicked() {
    // The mark's visibility serves as the current setting, so it must be read before it is
    // switched below. The alert appears only when the player withdraws consent.
    const bool wasAllowed = _confirm->visible();
    if (wasAllowed) {
        views().createDialog("DIALOG_TITLE", DialogModes::ALERT_MODE, "DIALOG_TITLE",
                             "ALLOW_SPECIAL_OFFER_tip");
    }
    _choice = wasAllowed ? CLOSE_MARKETING : OPEN_MARKETING;
    _confirm->setVisible(!wasAllowed);
}

void OptionViewItemOthers::sendChoice() {
    const SaleManager* sales = SaleManager::instance();
    // Nothing is sent if the setting was not touched, or if it was switched back to the value that
    // SaleManager holds. The manager may be absent, so it is tested before its value is read.
    if (!_choice || !sales || *_choice == sales->forbidden_target_marketing) return;
    ops::post(XMO_Set_Target_Marketing({.forbidden_target_marketing = *_choice}));
}

void OptionViewItemOthers::dispose() {
    // Sends the choice before the base class tears the tab down, and not again on a repeated call.
    if (!disposed()) sendChoice();
    OptionViewItem::dispose();
}
