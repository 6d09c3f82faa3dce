/*
 * Downloads a layout in XML, builds the page from it and then reports through a callback that it
 * can be shown. fetch starts the load, onloadXMLCompleted replaces unknown handlers, builds the
 * views and calls _built, and refresh fills in what changes with time: the deal and the countdown.
 * Whichever of _sale and _active is set supplies the address and the end time, but only a sale has
 * a deal or a link to follow.
 */
#include "screens/offers/SaleBigList.h"

#include "data/OfferInfo.h"
#include "engine/resource/ByteArrayLoader.h"
#include "game/offers/Links.h"
#include "game/store/IAPManager.h"
#include "net/messages/OfferMessages.h"
#include "runtime/system/Runtime.h"
#include "screens/kit/Kit.h"
#include "screens/kit/TimeLeft.h"
#include "screens/offers/OfferParts.h"
#include "screens/offers/SaleUI.h"
#include "shell/QXUtility.h"

const ScreenLayout SaleBigList::Layout{LayoutName{},
                                       {{"onBuyButtonClicked", &SaleBigList::onBuyButtonClicked},
                                        {"onShowButtonClick", &SaleBigList::onShowButtonClick},
                                        {"onHtmlButtonClick", &SaleBigList::onHtmlButtonClick},
                                        {"onForeignButton", &SaleBigList::onForeignButton}}};

namespace {

// The downloaded layout may name handlers that this class doesn't have. These are replaced by
// onForeignButton, since otherwise the surrounding window's handlers would be called.
void dropForeignHandlers(XmlElement element) {
    const std::string_view handler = element.attribute("callback").value();
    const bool isButton =
        std::string_view(element.attribute("type").value()).find("button") != std::string_view::npos;
    // A button without a callback has an empty handler, which matches no part of Layout, so it
    // gets onForeignButton too. Other elements without a callback stay as they are.
    if ((isButton || !handler.empty()) &&
        !std::ranges::count(SaleBigList::Layout.parts, handler, &ScreenLayout::Part::name)) {
        element.remove_attribute("callback");
        element.append_attribute("callback").set_value("onForeignButton");
    }
    for (const XmlElement& child : element.children()) dropForeignHandlers(child);
}

}  // namespace

SaleBigList::SaleBigList(SaleUI& window, Ref<SaleInfo> sale, Ref<ActiveInfo> active)
    : _window(&window), _sale(std::move(sale)), _active(std::move(active)) {}

void SaleBigList::fetch(Callback<> built) {
    _built = std::move(built);
    const std::string& address = _sale ? _sale->info->xml_conf : _active->info->xml_conf;
    // Without an address nothing is loaded, and _built is never called.
    if (address.empty()) return;
    ByteArrayLoader::loadXML(QXUtility::getUrlForLanguageSince1_8_0(address),
                             {this, &SaleBigList::onloadXMLCompleted});
}

void SaleBigList::onloadXMLCompleted(Loader& loader) try {
    const XmlDocument document = ByteArrayLoader::getXML(dynamic_cast<ByteArrayLoader&>(loader).byteArray());
    const XmlElement root = document.child("view");
    if (!root) return;
    // This must come before the build, which binds the callbacks by their names.
    dropForeignHandlers(root);
    Layout.build(*this, root);
    // The text attribute holds a key, not the words to show. If the element or its text is
    // missing, _time stays null and refresh shows no countdown.
    _timeCaption = root.find_child_by_attribute("view", "name", "time_text").attribute("text").value();
    if (!_timeCaption.empty()) _time = find<UIText>("time_text");
    _built();
} catch (const Error& error) {
    logLine("[SaleBigList] " + loader.name + ": " + error.what());
}

void SaleBigList::refresh() {
    if (_sale) _deal = offers::dealOn(offers::merchandise(_sale->info->sales_model_id));
    if (_time)
        showTimeLeft(*_time, LTString(_timeCaption) + LTString("COLON"),
                     _sale ? _sale->endTime : _active->endTime);
}

void SaleBigList::onBuyButtonClicked() { IAPManager::instance()->buyMerchandise(_deal); }

void SaleBigList::onShowButtonClick() {
    if (!_sale) return;
    Links::onSalesPromotionGot(*_sale);
    // _window is weak, so it is tested in case the window has gone.
    if (_window) _window->closeUI();
}

void SaleBigList::onHtmlButtonClick(UIView& button) { rt().app.openUrl(paramText(button.param1)); }
