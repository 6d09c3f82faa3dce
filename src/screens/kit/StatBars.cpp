/*
 * Turns the attributes of two tanks into bar widths, numbers and arrows. process() fixes the
 * maximum of each attribute once, and infoCompare() then divides by it through setbar(), so
 * process() has to run first. Attributes, TankStats and the maxima share one order and are read
 * with the same index.
 */
#include "screens/kit/StatBars.h"

#include "data/TankCodes.h"
#include "data/rows/TankRows.h"
#include "game/player/GameTables.h"
#include "game/player/Labels.h"
#include "game/player/OwnedTanks.h"
#include "screens/kit/Kit.h"
#include "screens/kit/Needed.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "ui/core/UIViewFactory.h"

namespace {

const ViewType<StatBars> statbars2d{"statbars2d"};

struct Attribute {
    const char* row;
    std::string_view unit;  // text key; attributes with a unit are stored in tenths
    std::optional<double> ServerSetting::MaxProperty::* max;

    // Rounds tenths before they are compared, so that the bars agree with the printed digits:
    // 122.6 and 123.4 both become 123 and show no difference.
    double whole(double stored) const { return unit.empty() ? stored : std::round(stored); }
    std::string text(double stored) const {
        if (unit.empty()) return LTNumber(stored);
        // For example, 123 tenths are printed as 12.3.
        const int64_t tenths = std::llround(stored);
        return LTNumber(std::to_string(tenths / 10) + "." + std::to_string(std::abs(tenths % 10)));
    }
};
using Max = ServerSetting::MaxProperty;
constexpr Attribute Attributes[]{{"armor", "", &Max::max_armor},
                                 {"attack", "", &Max::max_attack},
                                 {"movement", "UNIT_KMH", &Max::max_movement},
                                 {"firespeed", "UNIT_RPM", &Max::max_firespeed}};

}  // namespace

TankStats statsOf(const DB_TANK_MODEL& tank) { return Labels::bonuses(tank); }

TankStats totalStats(int32_t id, int32_t position) {
    TankStats stats;
    // The index is both the kind asked for and the place in the result, so the two orders must
    // match.
    for (int32_t kind = 0; kind < std::ssize(stats); ++kind)
        stats[kind] = OwnedTanks::getRoughTotalAttribute(kind, num(TOTAL_ATTR_TYPE::DEFAULT), id, position);
    return stats;
}

void StatBars::process() {
    UIViewContainer2D::process();
    const auto& tanks = GameTables::TANK_MODEL();
    const TankStats last = tanks.empty() ? TankStats{} : statsOf(*tanks[tanks.size() - 1]);
    // In Korean on Android, the tank's values are wider, so the gains and losses beside them are moved to the
    // left.
    const bool wide =
        Configuration::isAndroidDevice() && LTOption::getCurrentLanguageCode() == LTOption::CODE_KO;
    for (size_t i = 0; i < _max.size(); ++i) {
        // The server's value wins. Otherwise, a last tank with 200 gives a maximum of 600. If the
        // table is empty too, the maximum is 0 and setbar() returns full bars.
        const auto told = Configuration::serverSetting.max_property.*Attributes[i].max;
        _max[i] = Attributes[i].whole(told.value_or(GENERAL_MAX_RATIO * last[i]));
        if (!wide) continue;
        const auto sub = needed(*this, Attributes[i].row + std::string("/sub"));
        sub->setX(sub->x() - getAdaptX(10));
    }
}

StatBars::Widths StatBars::setbar(double selected, double baseline, double maximum) {
    // Keeps a width at 0.001 or more, so even a value of 0 leaves a sliver.
    const auto share = [](double width, double most = 1) { return std::clamp(width, 0.001, most); };
    if (maximum <= 0) return {1, 1};
    const double s = selected / maximum, d = baseline / maximum;
    if (selected == baseline) return {share(d), 0};
    constexpr double MaxBase = 1 - MIN_DIFFERENCE;  // leaves room for the change at the end of the bar
    // With a maximum of 100, going from 40 to 50 gives 0.4 and 0.5. From 40 to 41 the gain is too
    // small to see, so the change is drawn to 0.44.
    if (selected > baseline)
        return {share(d, MaxBase), share(s - d >= MIN_DIFFERENCE ? s : s + MIN_DIFFERENCE)};
    // A loss shortens the base instead: from 41 to 40 gives 0.37 and 0.41. Near zero the base
    // stays at 0.03 and the change is pushed out: from 2 to 1 gives 0.03 and 0.06.
    const double base = d - s >= MIN_DIFFERENCE ? s : std::max(s - MIN_DIFFERENCE, MIN_DIFFERENCE);
    return {share(base, MaxBase), share(std::max(d, base + MIN_DIFFERENCE))};
}

void StatBars::infoCompare(const TankStats& selectedInfos, const TankStats& defaultInfos) {
    for (size_t i = 0; i < _max.size(); ++i) {
        const Attribute& attribute = Attributes[i];
        const UIView& row = *find(attribute.row);
        const double selected = attribute.whole(selectedInfos[i]),
                     baseline = attribute.whole(defaultInfos[i]), difference = selected - baseline;

        const Widths widths = setbar(selected, baseline, _max[i]);
        row.find<UIMask2D>("bar_blue/mask")->setValue(widths.base);
        // Both bars get the same width, and the sign of the difference decides which is visible.
        // If it is 0, both are hidden.
        for (const auto& [name, shown] :
             {std::pair{"bar_green", difference > 0}, {"bar_red", difference < 0}}) {
            const auto bar = row.find(name);
            bar->setVisible(shown);
            bar->find<UIMask2D>("mask")->setValue(widths.change);
        }

        row.find<UIText>("total")->show(
            attribute.text(selected) + (attribute.unit.empty() ? "" : "#{unit}"),
            {{"unit",
              {LTString(std::string(attribute.unit)), "T18", LTOptions{"COLOR_LIGHTKHAKI", "FONT_EN"}}}});
        UIText& sub = *row.find<UIText>("sub");
        sub.setVisible(difference != 0);
        sub.showIn(difference > 0 ? "COLOR_GREEN" : "COLOR_ORANGE", attribute.text(std::abs(difference)));
        for (const auto& [name, shown] : {std::pair{"up", difference > 0}, {"down", difference < 0}}) {
            UIView& arrow = *row.find(name);
            arrow.setVisible(shown);
            // Needs the new text, whose width it measures. For text that ends at the right edge of
            // `sub`, the arrow ends 3 layout units past the start of the text.
            arrow.setX(sub.x() + sub.width() - getAdaptX(sub.textWidth() - 3) - arrow.width());
        }
    }
}
