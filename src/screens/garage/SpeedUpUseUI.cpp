#include "screens/garage/SpeedUpUseUI.h"

#include "data/rows/BattleRows.h"
#include "data/rows/TankRows.h"
#include "game/garage/ItemManager.h"
#include "game/garage/SpeedUpManager.h"
#include "game/player/Labels.h"
#include "game/player/OwnedTanks.h"
#include "runtime/base/Numbers.h"
#include "runtime/base/Strings.h"
#include "screens/kit/EliteClock.h"
#include "screens/kit/Kit.h"
#include "ui/widgets/text/UIInputText.h"

const ScreenLayout SpeedUpUseUI::Layout{LayoutName{"speed_up_use"},
                                        {
                                            {"clock", &SpeedUpUseUI::_clock},
                                            {"item_icon", &SpeedUpUseUI::_icon},
                                            {"tip_text", &SpeedUpUseUI::_tip},
                                            {"elite_text", &SpeedUpUseUI::_elite},
                                            {"count_text", &SpeedUpUseUI::_count},
                                            {"num_text/input", &SpeedUpUseUI::_input},
                                            {"add", &SpeedUpUseUI::_add},
                                            {"sub", &SpeedUpUseUI::_sub},
                                            {"use", &SpeedUpUseUI::_use},
                                            {"closeUI", &SpeedUpUseUI::closeUI},
                                            {"onAdd", &SpeedUpUseUI::onAdd},
                                            {"onSub", &SpeedUpUseUI::onSub},
                                            {"onUse", &SpeedUpUseUI::onUse},
                                        }};

SpeedUpUseUI::SpeedUpUseUI(uint32_t model_id, uint32_t type_id)
    : _model_id(model_id),
      _type_id(type_id),
      db_upgrade(SpeedUpManager::getTankUpgradeDB(model_id)),
      db_item(ItemManager::getItemDBByLinkId(model_id)) {
    Layout.load(*this);
}

Amount SpeedUpUseUI::held() const {
    return db_upgrade && db_item ? ItemManager::instance()->getItemNumber(db_item->id) : Amount(0);
}
uint32_t SpeedUpUseUI::usableCount() const {
    return SpeedUpManager::usableCount(_model_id, _type_id).toU32();
}

void SpeedUpUseUI::onBuilt() {
    _input->setDefaultTextFormat({.size = 25, .rgb = 0xEAE8D6}, TextInput::Align::Center);
    _input->textField()->setRestrict("0-9");
    if (db_item && !db_item->icon.empty())
        _icon->setFileName("icon/" + replaceFirst(db_item->icon, ".png", ""));
    initView();
}

// If no items are left, the next update() closes the dialog.
void SpeedUpUseUI::initView() {
    if (held() > Amount(0)) setSelectPieceCount(pre_use_count = usableCount());
}

void SpeedUpUseUI::refresh() {
    _count->show(LTString("ACCELERATION_ITEM_NUM"), {{"num", {held()}}});
    _clock->show(LTString("UPGRADE_TIME"), SpeedUpManager::getPartFinishTime(_type_id));
    const double percent = std::round((SpeedUpManager::getUpgradeRate() - 1) * 100);
    _elite->setVisible(percent > 0);
    _elite->show(LTString("GAMERESULT_VIP_TITLE") + " +" + numberText(percent) + "%");
}

void SpeedUpUseUI::setSelectPieceCount(uint32_t count) {
    _saleCount = count;
    _input->textField()->setText(std::to_string(count));
    _use->setEnabled(count >= 1);
    _add->setEnabled(count < usableCount());
    _sub->setEnabled(count > 1);
    const auto ms =
        static_cast<int64_t>(SpeedUpManager::getUpgradeRate() * db_upgrade->minute * count * 60'000);
    _tip->show(LTString("HUD_SPEED_UP") + " #{time}", {{"time", {Labels::getShowTimeString(ms), "T24"}}});
}

void SpeedUpUseUI::updateInputTextState() {
    std::optional<uint64_t> typed;
    for (const char digit : _input->textField()->text()) {
        if (digit >= '0' && digit <= '9')
            typed =
                std::min<uint64_t>(typed.value_or(0) * 10 + static_cast<uint64_t>(digit - '0'), UINT32_MAX);
    }
    if (!typed) {
        _saleCount = 0;
        _use->setEnabled(false);
    } else if (typed == 0u || typed != _saleCount) {
        setSelectPieceCount(std::min(std::max(static_cast<uint32_t>(*typed), 1u), usableCount()));
    }
}

void SpeedUpUseUI::update(double dt) {
    PopUI::update(dt);
    if (disposed()) return;
    if (SpeedUpManager::getPartFinishTime(_type_id) <= 0 || held() == Amount(0)) return closeUI();
    updateInputTextState();
    if (usableCount() + 1 < pre_use_count) initView();
}

void SpeedUpUseUI::onUse() {
    SpeedUpManager::instance()->useSpeedUp(OwnedTanks::defaultTankId(), _type_id,
                                           static_cast<uint32_t>(db_item->id), _saleCount,
                                           {this, &SpeedUpUseUI::initView});
}
