#pragma once
#include "screens/kit/PopUI.h"

class UIText;
struct XMO_Challenge_Quest_Box;
struct XMO_Daily_Quest_Active;
struct XMO_Reward;

// Shows the contents of a reward box that the player can't open yet, and the points that it needs.
class BoxDialogUI : public PopUI {
public:
    static const ScreenLayout Layout;

protected:
    struct Wording {
        const char *title, *titleColor, *needs;
        bool byChance;  // the box has random contents; the dialog shows examples and a question mark
    };
    BoxDialogUI(Wording wording, uint32_t target, std::vector<Ref<XMO_Reward>> rewards);

private:
    void onBuilt() override;
    void fill(UIView& slot, const XMO_Reward& reward) const;

    const Wording _wording;
    const uint32_t _target;
    const std::vector<Ref<XMO_Reward>> _rewards;
    Ref<UIText> _title, _text;
};

struct ActiveDialogUI : BoxDialogUI, SingleView<ActiveDialogUI> {
    explicit ActiveDialogUI(const Ref<XMO_Daily_Quest_Active>& box);
};

struct ActiveChallengeDialogUI : BoxDialogUI, SingleView<ActiveChallengeDialogUI> {
    explicit ActiveChallengeDialogUI(const Ref<XMO_Challenge_Quest_Box>& box);
};
