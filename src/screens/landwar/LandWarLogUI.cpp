/*
 * Shows the war reports of one tab as a list and swaps the whole list when the tab or the legion
 * changes. setContent requests the reports of a type, and the answer goes to showContent as a new
 * LandWarLogContentUI, which makes a LandWarLogContentListUI for each report it can show. A row
 * takes its wording from sentenceOf and its flag from Kinds, both chosen by the report's log_type.
 * Rows are filled once, in their constructor, so new data means a new list.
 */
#include "screens/landwar/LandWarLogUI.h"

#include <chrono>

#include "data/LegionCodes.h"
#include "data/RewardCodes.h"
#include "game/goods/Good.h"
#include "game/landwar/LandWarManager.h"
#include "net/messages/LandWarMessages.h"
#include "net/messages/SharedMessages.h"
#include "runtime/base/Strings.h"
#include "screens/kit/Kit.h"

namespace {

using Report = XMO_Land_War_Army_Log_logs_log_info;

// Indexed by LAND_WAR_LOG_MESSAGE_TYPE.
constexpr struct {
    // The text key of the report and the first part of its flag's file name: "Red" leads to
    // landwar/logs/Red_Flag. An entry's position is its meaning, so a new one must go where the
    // enumeration has it.
    const char *key, *flag;
} Kinds[]{{"EW_REPORT_TIME", "Day"},
          {"EW_REPORT_LOG_RETURN", "Red"},
          {"EW_REPORT_LOG_AUCTION_SUCCESS", "Green"},
          {"EW_REPORT_LOG_TB_NEEDSIGNUP", "Yellow"},
          {"EW_REPORT_LOG_TB_WON", "Green"},
          {"EW_REPORT_LOG_TB_INSUFFICIENT", "Yellow"},
          {"EW_REPORT_LOG_VP_MEDAL", "Green"},
          {"EW_REPORT_LOG_TB_NOENEMY", "Yellow"},
          {"EW_REPORT_LOG_FS_WON", "Green"},
          {"EW_REPORT_LOG_FS_OWNER_LOST", "Red"},
          {"EW_REPORT_LOG_FS_LOST", "Red"},
          {"EW_REPORT_LOG_FS_OWNER_ABSENT", "Yellow"},
          {"EW_REPORT_LOG_FS_ABSENT", "Red"},
          {"EW_REPORT_LOG_FS_ARMY_ABSENT", "Green"},
          {"EW_REPORT_LOG_FS_NOENEMY", "Green"},
          {"EW_REPORT_LOG_T_MEDAL", "Green"},
          {"EW_REPORT_EFREWARD", "Green"},
          {"EW_REPORT_LOG_FS_OWNER_LESS", "Yellow"},
          {"EW_REPORT_LOG_FS_LESS", "Yellow"}};

constexpr double DayHeight = 49, DayFlagTop = 10, FlagHeight = 16, Gap = 2;

// Counts log_time as seconds since 1970 in UTC and rounds down to whole days, so 86399 is still
// January 1 and 86400 is January 2. The player's time zone plays no part.
LTValues dateOf(const Report& report) {
    using namespace std::chrono;
    const year_month_day date{floor<days>(sys_seconds(seconds(report.log_time)))};
    return {
        {"year", {int(date.year())}}, {"month", {unsigned(date.month())}}, {"day", {unsigned(date.day())}}};
}

// Returns the report's text and the values of its placeholders.
std::pair<std::string, LTValues> sentenceOf(const Report& report) {
    std::string text = LTString(Kinds[report.log_type].key);
    if (report.log_type == LAND_WAR_LOG_MESSAGE_TYPE::DAY) return {text, dateOf(report)};

    std::string lands, legions, level;
    for (const auto& land : report.log_lands) {
        const std::string key = LandTables::getLandNameById(land->land_id);
        // A land without a name adds an empty text but keeps its comma, so A, an unnamed land and
        // C give "A,,C".
        lands += (land == report.log_lands.front() ? "" : ",") + (key.empty() ? key : LTString(key));
    }
    for (const auto& legion : report.log_armys) legions += legion->army_name;
    const auto medal =
        std::ranges::find(report.log_reward_list, num(REWARD_TYPE::MEDAL), &XMO_Reward::reward_type);
    if (medal != report.log_reward_list.end()) level = std::to_string((*medal)->reward_num);
    LTValues values{{"landname", {lands, "T18", LTOptions{"#a9fa0e", "ALIGN_LEFT"}}},
                    {"medal_level", {level, "T18", LTOptions{"#a9fa0e", "ALIGN_LEFT"}}},
                    {"army_name", {literal(legions), "T18", LTOptions{"#f43729", "FONT_MIX", "ALIGN_LEFT"}}}};

    // Each amount has its own style, so it needs its own placeholder.
    const auto spread = [&](const std::string& name, const std::vector<Ref<XMO_Reward>>& amounts) {
        std::string all;
        for (const auto& amount : amounts) {
            // values starts with three entries and grows by one with each amount, so its size
            // makes a name that is still free. Two rewards and one loss give #{reward3},
            // #{reward4} and #{lost5}.
            const std::string own = name + std::to_string(values.size());
            values.emplace(own, Good(*amount, Good::HOURS).value({"NUMBER_MODE_SMALL", "ALIGN_LEFT"}));
            // The gap shows that an icon belongs to the number after it.
            all += (all.empty() ? "#{" : "   #{") + own + "}";
        }
        // With no amounts, the placeholder is replaced by an empty text.
        text = replaceFirst(text, "#{" + name + "}", all);
    };
    spread("reward", report.log_reward_list);
    spread("lost", report.log_lost_list);
    return {text, values};
}

class LandWarLogContentListUI : public UIViewContainer2D {
public:
    explicit LandWarLogContentListUI(const Report& report) {
        Layout.build(*this);
        const auto [sentence, values] = sentenceOf(report);
        // The text comes first because its height and its number of lines decide the sizes below.
        _text->show(sentence, values);
        _flag->setFileName(std::string("landwar/logs/") + Kinds[report.log_type].flag + "_Flag");
        const bool day = report.log_type == LAND_WAR_LOG_MESSAGE_TYPE::DAY;
        find("day")->setVisible(day);
        find("sheet")->setVisible(!day);
        // A text 60 high gets a background of 58 and a margin of 56, while the row keeps the full
        // 60. The difference separates it from the next row.
        find<UIImage2D>("background")->setXmlHeight(_text->height() - Gap);
        find<UIImage2D>("margin")->setXmlHeight(_text->height() - Gap - 2);
        if (day) _text->setAlignPointY((DayHeight - _text->height()) / 2);
        // The height of one line, so that the flag is centred on the first line and not on the
        // whole text: 48 for two lines is 24, which puts the flag at (24 - 16) / 2 = 4. The lower
        // limit of 1 prevents a division by zero.
        const double line =
            _text->height() / double(std::max<size_t>(_text->numLines(), 1));  // including the line spacing
        _flag->setAlignPointY(day ? DayFlagTop : (line - FlagHeight) / 2);
        setHeight(day ? DayHeight : _text->height());
    }
    static const ScreenLayout Layout;

private:
    Ref<UIImage2D> _flag;
    Ref<UIText> _text;
};
const ScreenLayout LandWarLogContentListUI::Layout{
    LayoutName{"land_war_log_content_list"},
    {{"flag", &LandWarLogContentListUI::_flag}, {"text", &LandWarLogContentListUI::_text}}};

class LandWarLogContentUI : public UIViewContainer2D {
public:
    explicit LandWarLogContentUI(const LandWarManager::Logs& reports) {
        Layout.build(*this);
        _list->setVisible(!reports.empty());
        find("tips")->setVisible(reports.empty());
        for (const Ref<Report>& report : reports) {
            // Types that Kinds does not cover are dropped here, because the row and sentenceOf use
            // the type as an index without a check.
            if (report->log_type < std::size(Kinds))
                _list->appendList(make<LandWarLogContentListUI>(*report), 0);
        }
    }
    static const ScreenLayout Layout;

private:
    Ref<UIScrollBar2D> _list;
};
const ScreenLayout LandWarLogContentUI::Layout{LayoutName{"land_war_log_content"},
                                               {{"list", &LandWarLogContentUI::_list}}};

}  // namespace

const ScreenLayout LandWarLogUI::Layout{LayoutName{"land_war_log"},
                                        {{"group", &LandWarLogUI::_group},
                                         {"onTapButtonClick", &LandWarLogUI::onTapButtonClick},
                                         {"onCloseButtonClicked", &LandWarLogUI::closeUI}}};

LandWarLogUI::LandWarLogUI(uint32_t log_type) : _type(log_type) { Layout.load(*this); }

void LandWarLogUI::setContent(uint32_t log_type) {
    _type = log_type;
    for (const char* name : {"zone_1", "zone_2", "zone_3", "other"}) {
        const auto tab = find<UIButton2D>(name);
        tab->setEnabled(tab->serialNO != _type);
    }
    // The old list stays up until the answer arrives and showContent replaces it.
    landWar().getLandWarLog(_type, {this, [this](const LandWarManager::Logs& reports) {
                                        showContent(make<LandWarLogContentUI>(reports));
                                    }});
}

void LandWarLogUI::update(double dt) {
    PopUI::update(dt);
    // _content is empty until the first answer has arrived. Before that, a change of legion starts
    // no request and hasChanged is not called.
    if (_content && _legion.hasChanged()) setContent(_type);
}

void LandWarLogUI::showContent(const Ref<UIView>& list) {
    // Stores the new list and hands the old one to removeChild in one step. On the first call the
    // old one is null.
    _group->removeChild(std::exchange(_content, list), true);
    _group->addChild(list);
}

void LandWarLogUI::onTapButtonClick(UIButton2D& tab) { setContent(tab.serialNO); }
