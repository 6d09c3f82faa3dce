#include "screens/garage/SpeedUpView.h"

#include "data/BattleCodes.h"
#include "data/SkillCodes.h"
#include "data/rows/BattleRows.h"
#include "data/rows/TankRows.h"
#include "game/garage/ItemManager.h"
#include "game/garage/SpeedUpManager.h"
#include "game/garage/TankManager.h"
#include "lobby/DialogOpeners.h"
#include "lobby/ExhibitionUI.h"
#include "runtime/base/Strings.h"
#include "screens/garage/SpeedUpUseUI.h"
#include "screens/garage/UpgradeUI.h"
#include "screens/kit/EliteClock.h"
#include "screens/kit/Kit.h"
#include "screens/kit/ShowRows.h"

// A row for one kind of speed-up item: the time that it saves, and how many the player has.
class SpeedUpListUI : public UIViewContainer2D {
public:
    SpeedUpListUI(const DB_ITEM& item, size_t number, uint32_t part)
        : itemId(item.id), kindId(static_cast<uint32_t>(item.link_id)), _part(part) {
        setName("item_" + std::to_string(number));
        Layout.build(*this);
        if (!item.icon.empty()) _icon->setFileName("icon/" + replaceFirst(item.icon, ".png", ""));
        _tip->show(LTString("ACCELERATION_ITEM_TIME"),
                   {{"min", {SpeedUpManager::getTankUpgradeDB(kindId)->minute}}});
    }
    static const ScreenLayout Layout;

    void refresh() override {
        _count->show(LTString(isHeld() ? "ACCELERATION_ITEM_NUM" : "ACCELERATION_ITEM_SOURCE"),
                     {{"num", {held(), "T22", "COLOR_GREEN"}}});
        _button->setEnabled(!isHeld() || SpeedUpManager::getPartFinishTime(_part) > 0);
        const auto caption = _button->find<UIText>("text");
        isHeld() ? caption->show(LTString("HUD_SPEED_UP"))
                 : caption->setText(LT(LTString("OBTAIN"), "T20", "ALIGN_CENTER"));
    }
    bool isHeld() const { return held() > Amount(0); }
    const int32_t itemId;
    const uint32_t kindId;

private:
    Amount held() const { return ItemManager::instance()->getItemNumber(itemId); }

    const uint32_t _part;
    Ref<UIImage2D> _icon;
    Ref<UIText> _tip, _count;
    Ref<UIButton2D> _button;
};

// Returns the speed-up items that the player has. The first two items of the table are included in any case
// if they save as many minutes as one of the two items with the lowest ids.
static std::vector<Row<DB_ITEM>> listedItems() {
    constexpr size_t AlwaysShown = 2;
    std::vector<int32_t> plainMinutes;
    for (const auto& item : SpeedUpManager::sortUpgradeDB()) {
        const auto kind = SpeedUpManager::getTankUpgradeDB(item->link_id);
        if (kind && plainMinutes.size() < AlwaysShown) plainMinutes.push_back(kind->minute);
    }
    std::vector<Row<DB_ITEM>> items;
    size_t place = 0;
    for (const auto& item : ItemManager::ITEM_INFO().where(&DB_ITEM::type, num(ITEM_TYPE::UPGRADE_ITEM))) {
        const auto kind = SpeedUpManager::getTankUpgradeDB(item->link_id);
        if (!kind) continue;
        const bool isPlain = place++ < AlwaysShown && std::ranges::count(plainMinutes, kind->minute);
        if (isPlain || ItemManager::instance()->getItemNumber(item->id) > Amount(0)) items.push_back(item);
    }
    return items;
}

const ScreenLayout SpeedUpListUI::Layout{LayoutName{"speed_up"}.row("speed_up_list"),
                                         {
                                             {"item_icon", &SpeedUpListUI::_icon},
                                             {"tip_text", &SpeedUpListUI::_tip},
                                             {"num_text", &SpeedUpListUI::_count},
                                             {"button", &SpeedUpListUI::_button},
                                         }};

const ScreenLayout SpeedUpView::Layout{LayoutName{"speed_up"},
                                       {
                                           {"list", &SpeedUpView::_scrollbar},
                                           {"clock", &SpeedUpView::_clock},
                                           {"progress/mask", &SpeedUpView::_progress_light},
                                           {"buy_button/text", &SpeedUpView::_button_text},
                                           {"closeUI", &SpeedUpView::closeUI},
                                           {"onBuyButtnClickedd", &SpeedUpView::onBuyButtnClickedd},
                                           {"onUseGetButtonClicked", &SpeedUpView::onUseGetButtonClicked},
                                       }};

SpeedUpView::SpeedUpView(uint32_t type_id) : _selectedTypeId(type_id) { Layout.load(*this); }

void SpeedUpView::refresh() {
    showRows(*_scrollbar, listedItems(), &DB_ITEM::id, &SpeedUpListUI::itemId, [this](const auto& item) {
        return make<SpeedUpListUI>(*item, ++_createdRows, _selectedTypeId);
    });
    const int64_t left = SpeedUpManager::getPartFinishTime(_selectedTypeId);
    if (left <= 0) {
        _clock->showWord(LTString("EXCLAMATION_RESEARCH_COMPLETED"));
        _progress_light->setValue(1);
        return _button_text->showIn("COLOR_BLACK", LTString("UPGRADE_DELIVER"));
    }
    _clock->show(LTString("UPGRADE_TIME"), left);
    const int64_t full = int64_t{SpeedUpManager::getPartFinishFullTime(_selectedTypeId)} * 1000;
    _progress_light->setValue(1 - static_cast<double>(left) / static_cast<double>(std::max(full, left)));
    _button_text->setText(
        LT(SpeedUpManager::finishPrice(left), "number.diamond", {"ALIGN_CENTER", "NUMBER_COLOR_BLACK"}));
}

void SpeedUpView::onBuyButtnClickedd() {
    const auto finished = [this] {
        if (auto* page = UpgradeUI::instance()) page->onBuyUpgradeSucceed();
        closeUI();
    };
    TankManager::instance()->buyUpgrade(
        _selectedTypeId, UPGRADE::CURRENCY_MONEY,
        SpeedUpManager::finishPrice(SpeedUpManager::getPartFinishTime(_selectedTypeId)), {this, finished});
}

void SpeedUpView::onUseGetButtonClicked(SpeedUpListUI& row) {
    if (row.isHeld()) return openDialog<SpeedUpUseUI>(row.kindId, _selectedTypeId);
    closeUI();
    lobby().enterBattleUI(BATTLE_PLAY_MODE::EVENT);
}
