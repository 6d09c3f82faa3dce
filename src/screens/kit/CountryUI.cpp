/*
 * Lists zones and then the countries of the tapped zone, both read from tables that are loaded
 * with the layout. One scroll list serves both steps, and _iszone tells which one is shown.
 * Confirming takes the selected country, while cancelling goes one step back. Both ways out end in
 * returnToCommander(), which closes this dialog and opens the name dialog with the nickname, mode
 * and country it was given or that were chosen.
 */
#include "screens/kit/CountryUI.h"

#include "content/ResourceController.h"
#include "data/PlayerCodes.h"
#include "game/player/PlayerProfile.h"
#include "net/messages/PlayerMessages.h"
#include "runtime/base/Json.h"
#include "screens/kit/AvatarUI.h"
#include "screens/kit/Kit.h"
#include "shell/Configuration.h"

namespace {

// Columns of the tables `zone` and `nationality`. The first one has the id of the zone or country.
constexpr size_t ValueColumn = 0, ZoneColumn = 1, NameColumn = 2;
// Zones with an id from 1 to this number get a picture by id; others keep the one in the layout.
constexpr int DrawnZones = 4;

UIViewResource tableFile(const std::string& table) {
    // The platform changes the file but not the name of the resource, so getJSONResource() is
    // called with the same name for both.
    const bool trellan = Configuration::PACKAGE_PLATFORM() == num(PLATFORM_SDK_TYPE::PF_TRELLAN);
    return {table, "assets/db/" + table + (trellan ? "_trellan.db" : ".db")};
}

}  // namespace

// A button for a zone or a country.
class CountryChoice : public UIButton2D {
public:
    // The address of the layout decides the kind of button, so callers must pass Zone or Country
    // itself. A copy of Country would be treated as a zone.
    CountryChoice(const ScreenLayout& layout, const Json& row, int place) : value(row[ValueColumn]) {
        layout.build(*this);
        setName("country_button_" + std::to_string(place));
        _text->show(LTString(row[NameColumn].text()));
        if (&layout == &Country)
            find<UIImage2D>("flag")->setFileName("/ui/country/" + shippedFlag(value.text()));
        else if (const double zone = value.toNumber(); zone >= 1 && zone <= DrawnZones)
            find<UIImage2D>("zone")->setFileName("kit/Zone_" + std::to_string(int(zone)));
    }
    static const ScreenLayout Zone, Country;
    const Json value;

private:
    Ref<UIText> _text;
};

const ScreenLayout CountryChoice::Zone{LayoutName{"country2D"}.row("zone_button"),
                                       {{"text", &CountryChoice::_text}}};
const ScreenLayout CountryChoice::Country{LayoutName{"country2D"}.row("country_button"),
                                          {{"text", &CountryChoice::_text}}};
const ScreenLayout CountryUI::Layout{LayoutName{"country2D"},
                                     {{"content_group", &CountryUI::_scrollbar},
                                      {"onButtonClicked", &CountryUI::onButtonClicked},
                                      {"onNationalityButtonClicked", &CountryUI::onNationalityButtonClicked},
                                      {"onConfirmClicked", &CountryUI::onConfirmClicked},
                                      {"onCancelClicked", &CountryUI::closeUI}}};

void CountryUI::open(std::string country, std::string nickname, uint32_t mode) {
    views().createThisDialog(make<CountryUI>(std::move(country), std::move(nickname), mode));
}

CountryUI::CountryUI(std::string country, std::string nickname, uint32_t fromMode)
    : _countryname(std::move(country)), _nickname(std::move(nickname)), _fromMode(fromMode) {
    Layout.load(*this, {tableFile("zone"), tableFile("nationality")});
}

void CountryUI::onBuilt() { showZones(); }

void CountryUI::showZones() {
    // Makes the next closeUI() leave the dialog instead of returning to the zones.
    _iszone = true;
    _scrollbar->clearList();
    const Json zones = getJSONResource("zone");
    int place = 0;
    for (const Json& row : zones["data"].array())
        _scrollbar->appendList(make<CountryChoice>(CountryChoice::Zone, row, place++));
}

void CountryUI::onButtonClicked(CountryChoice& zone) {
    // Read before clearList(), which drops the tapped button from the list; `zone` isn't used
    // after that.
    const double zone_id = zone.value.toNumber();
    _iszone = false;
    _scrollbar->clearList();
    const Json countries = getJSONResource("nationality");
    int place = 0;
    for (const Json& row : countries["data"].array()) {
        // Counts just the countries of this zone, so the names of their buttons run from 0 without
        // gaps.
        if (row[ZoneColumn].toNumber() == zone_id)
            _scrollbar->appendList(make<CountryChoice>(CountryChoice::Country, row, place++));
    }
}

void CountryUI::onNationalityButtonClicked(CountryChoice& country) {
    // The former choice becomes available again, and the new one is marked by being disabled. The
    // weak reference doesn't keep a button alive once the list has dropped it.
    if (selectedButton) selectedButton->setDefault();
    selectedButton = Weak<CountryChoice>(&country);
    country.setDisabled();
}

void CountryUI::onConfirmClicked() {
    // Without a selection, the country passed to open() is kept.
    if (selectedButton) _countryname = selectedButton->value.text();
    returnToCommander();
}

void CountryUI::closeUI() { _iszone ? returnToCommander() : showZones(); }

void CountryUI::returnToCommander() {
    // Called on the base class, since closeUI() of this class would call this method again while
    // the zones are shown, without end.
    PopUI::closeUI();
    const std::string key =
        _fromMode == AvatarUI::CHANGE_PLAYER_MODE ? "AVATAR_CHANGE_NAME" : "GAMESTEP_NAME_V6";
    // Hands back the nickname that came from the name dialog. An empty country is replaced by the
    // one in the player's profile.
    const auto commander = views().createAvatar(
        {.valueKey = key,
         .values = LT(LTString(key), "Avatar", "COLOR_LIGHTKHAKI"),
         .mode = _fromMode,
         .nickname = _nickname,
         .country = _countryname.empty() ? me().xAttributeInfo()->nationality : _countryname});
    if (commander) views().createThisDialog(commander);
}
