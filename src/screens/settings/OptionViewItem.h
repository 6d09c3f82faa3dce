#pragma once
#include "ui/core/UIViewContainer2D.h"

class LanguageRow;
class UIButton2D;
class UIScrollBar2D;

// A tab of the settings page. Each subclass builds its layout in the constructor.
class OptionViewItem : public UIViewContainer2D {
public:
    static constexpr uint32_t MUSIC_VIEW = 0, LANGUAGE_VIEW = 1, USERINFO_VIEW = 2, NEWS_VIEW = 3,
                              OTHERS_VIEW = 4;
    virtual void setDefault() = 0;  // fills the tab; called after it was added to the page
};

// The tab with the music, the sounds, the quality of effects, and a link to the customer help.
class OptionViewItemMusic : public OptionViewItem {
public:
    OptionViewItemMusic();
    void setDefault() override;
    void update(double dt) override;
    void dispose() override;
    static const ScreenLayout Layout;

private:
    void showSettings();
    void changed();
    void onMusicClicked(UIButton2D& button);
    void onSoundClicked(UIButton2D& button);
    void Music_SliderButtonReleased();
    void SoundSliderButtonReleased(UIButton2D& knob);
    void onEffectClicked();

    Ref<UIButton2D> _effectIcon, _effect, _help;
};

class OptionViewItemLanguage : public OptionViewItem {
public:
    OptionViewItemLanguage();
    void setDefault() override;
    static const ScreenLayout Layout;

private:
    void onLanguageButtonClicked(LanguageRow& row);
    void onConfirmClicked();

    std::optional<std::string> _selected;  // a language code
    Ref<UIScrollBar2D> _list;
};

// The tab with the credits, links to the legal pages, and the player's consent to personalised offers.
class OptionViewItemOthers : public OptionViewItem {
public:
    static constexpr uint32_t OPEN_MARKETING = 0, CLOSE_MARKETING = 1;

    OptionViewItemOthers();
    void setDefault() override;
    void update(double dt) override;
    void dispose() override;
    static const ScreenLayout Layout;

private:
    void showCredits();
    void sendChoice();
    void onAda_Clicked();

    std::optional<uint32_t> _choice;  // OPEN_ or CLOSE_MARKETING; empty until the player changes the setting
    Ref<UIScrollBar2D> _credits;
    Ref<UIButton2D> _truste, _privacy, _german, _ada;
    Ref<UIView> _confirm;
};
