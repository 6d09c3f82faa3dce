#pragma once
#include "ui/core/UIViewContainer2D.h"

class TechEquipListUI;
class TechInfo;
class TechSlot;
class UIImage2D;
class UIScrollBar2D;
class UIText;

// The loadout's technology tab: the slots of the tank in use, the technology in the selected slot, and the
// list of technologies that can be equipped. The list keeps its initial order.
class TechEquipUI : public UIViewContainer2D {
public:
    // Selects the slot with this name, such as "active_1" or "unactive_2". If there is none, selects the
    // first empty slot.
    explicit TechEquipUI(const std::string& slotName);
    static const ScreenLayout Layout;

private:
    void addSlots(bool active, int count, double x);
    void addRows(bool active);
    // Returns the first active or passive slot that contains the technology `type`, or null. If `type` is 0,
    // returns the first empty slot; if it isn't given, the first slot.
    TechSlot* getTechButton(bool active, std::optional<uint32_t> type = {}) const;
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
