#pragma once
#include "ui/core/UIViewContainer2D.h"

class TechEquipListUI;
class TechInfo;
class TechSlot;
class UIImage2D;
class UIScrollBar2D;
class UIText;

// The loadout's technology tab: the slots of the tank in use, what the selected one holds, and the list of
// what may be fitted. The list keeps the order that it was made with.
class TechEquipUI : public UIViewContainer2D {
public:
    explicit TechEquipUI(const std::string& slotName);  // "active_1", "unactive_2"; else the first empty one
    static const ScreenLayout Layout;

private:
    void addSlots(bool active, int count, double x);
    void addRows(bool active);
    TechSlot* getTechButton(bool active, std::optional<uint32_t> type = {}) const;  // the first; 0: empty
    TechSlot* slotFor(const TechInfo& info) const;
    void select(TechSlot& slot);
    void fillSlots();
    void refresh() override;
    void showDetails();
    void onTechEquipClicked(TechEquipListUI& row);

    std::vector<Ref<TechSlot>> _slots;  // the active ones first
    Ref<TechSlot> _lastSelectButton;    // null on a tank without slots
    std::vector<Ref<TechEquipListUI>> _viewList;
    Ref<UIScrollBar2D> _scrollbar;
    Ref<UIText> _title;
    Ref<UIImage2D> _icon;
    Ref<UIView> _add, _show_1, _show_2;
};
