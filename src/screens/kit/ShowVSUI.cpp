/*
 * Fills the view with two opposing legions and animates them in from the sides. The constructor
 * loads the layout, which binds the icon and the two team views. onBuilt() then passes the data of
 * both sides through the same two helpers, attaches the view to the window and starts the tweens
 * on the window's juggler.
 */
#include "screens/kit/ShowVSUI.h"

#include "game/player/Labels.h"
#include "game/rankings/HOFManager.h"
#include "net/messages/SeasonMessages.h"
#include "net/messages/SharedMessages.h"
#include "screens/kit/Kit.h"
#include "sound/SoundController.h"
#include "ui/animation/Juggler.h"
#include "ui/core/UIWindow.h"
#include "ui/widgets/native/UILegionIcon.h"

namespace {

constexpr size_t Seats = 4;

void showLegion(UIView& team, uint32_t id, const std::string& name,
                const std::vector<Ref<XMO_Army_Icon>>& emblems) {
    // Used when the legion has no emblem, so that loadLegionIcon() gets an object and not a null
    // pointer. Of several emblems, the first is shown.
    XMO_Army_Icon blank;
    team.find<UILegionIcon>("legion_icon")
        ->loadLegionIcon(emblems.empty() ? &blank : emblems[0].get(), "80", id);
    HOFManager::setArmyName(HOFManager::ARMY_NAME_TYPE_PURPLE_LIGHT, *team.find<UIText>("legion_name"), id,
                            name, "T30", {"FONT_MIX", "COLOR_LIGHTKHAKI", "ALIGN_LEFT"},
                            LTOption::GLOW_BROWNGREEN);
    // The names of hall of fame legions are purple, which needs a light background.
    team.find("name_ground")->setVisible(HallOfFame::current().isHOFArmy(id));
}

// The widget names of a row end in the side, except "tank_photo", which is found through the row
// alone. A template, since the two sides may hold different member types.
template <class Member>
void showMembers(UIView& team, const std::string& side, const std::vector<Ref<Member>>& members) {
    // Members beyond the fourth are left out. With fewer than four, the other rows keep what the
    // layout gave them.
    for (size_t i = 0; i < std::min(members.size(), Seats); ++i) {
        const Member& member = *members[i];
        const auto row = team.find("member_" + std::to_string(i + 1));
        const auto rank = row->find<UIImage2D>("member_rank_" + side);
        rank->setFileName("/ui/rank/Rank_" + std::to_string(member.rank_level));
        row->find<UIText>("member_name_" + side)->show(literal(member.nick_name));
        const std::string tank = Labels::getTankNameByModelId(member.tank_model_id);
        // Without a name for the model, the row shows rank and nickname, and its tank name and
        // photo stay as they were.
        if (tank.empty()) continue;
        row->find<UIText>("tank_name_" + side)->show(LTString(tank));
        row->find<UIImage2D>("tank_photo")
            ->setFileName("/ui/icon/tank/TankPhoto_" + std::to_string(member.tank_model_id));
    }
}

}  // namespace

const ScreenLayout ShowVSUI::Layout{LayoutName{"vs"},
                                    {{"vs_icon", &ShowVSUI::_icon},
                                     {"left_team", &ShowVSUI::_leftTeam},
                                     {"right_team", &ShowVSUI::_rightTeam}}};

ShowVSUI::ShowVSUI(Ref<XMO_Legion_Arena_Fight_Info> fight_info) : _fight_info(std::move(fight_info)) {
    setLayer(UIViewManager::LOAD_LAYER);
    Layout.load(*this);
}

void ShowVSUI::onBuilt() {
    const XMO_Legion_Arena_Fight_Info& info = *_fight_info;
    showLegion(*_leftTeam, info.army_id, info.army_name, info.new_army_icon);
    showLegion(*_rightTeam, info.match_army_id, info.match_army_name, info.match_new_army_icon);
    showMembers(*_leftTeam, "left", info.members);
    showMembers(*_rightTeam, "right", info.match_members);

    UIWindow& window = uiWindow();
    addToParent(&window);
    const double outside = getAdaptX(window.windowSize().x / 2);
    // The tweens start from the current values, so the double scale and the outer positions must
    // be set before them.
    _icon->setScaleX(2);
    _icon->setScaleY(2);
    _leftTeam->setAlignPointX(-outside);
    _rightTeam->setAlignPointX(outside);
    SoundController::play("show_vs");
    window.juggler().tween(_icon.get(), 0.5, {{"scaleX", 1}, {"scaleY", 1}});
    for (const auto& team : {_leftTeam, _rightTeam})
        window.juggler().tween(team.get(), 0.5, {{"alignPointX", 0}});
}
