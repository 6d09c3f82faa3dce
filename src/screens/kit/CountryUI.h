#pragma once
#include "screens/kit/PopUI.h"

class CountryChoice;
class UIScrollBar2D;

// Chooses the country that is shown with the player's name: first a zone of the world, then one of its
// countries. It replaces the dialog in which the player types the name, and reopens that dialog when it
// closes.
class CountryUI : public PopUI {
public:
    static void open(std::string country, std::string nickname, uint32_t mode);
    CountryUI(std::string country, std::string nickname, uint32_t fromMode);
    static const ScreenLayout Layout;

    void closeUI() override;  // goes one step back

private:
    void onBuilt() override;
    void showZones();
    void onButtonClicked(CountryChoice& zone);
    void onNationalityButtonClicked(CountryChoice& country);
    void onConfirmClicked();
    void returnToCommander();

    std::string _countryname;
    const std::string _nickname;
    const uint32_t _fromMode;
    bool _iszone = true;
    Weak<CountryChoice> selectedButton;
    Ref<UIScrollBar2D> _scrollbar;
};
