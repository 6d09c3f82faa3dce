#pragma once
#include "ui/widgets/Scroller.h"
#include "ui/widgets/native/UIButton2D.h"

struct SaleInfo;

// One card of a CardStrip. A subclass builds itself from a template whose root is a <stripcard>.
class StripCard : public UIButton2D {
public:
    explicit StripCard(uint32_t id) : id(id) {}
    const uint32_t id;  // the id of the item that the card shows, such as a tank model

    // showMark() needs the piece <partmarks> in the card's layout.
    enum class Mark { NONE, AFFORDABLE, READY };
    void showMark(Mark mark);
    void showSale(const SaleInfo* sale);  // null hides the badge; needs the piece <salebadge>
    // Other controls ignore presses right after their face (the view with the label) has changed. Null
    // switches this off, since a tap on a card only scrolls the strip.
    const UIView* face() const override { return nullptr; }

protected:
    void touchEnded() override;
};

// The row of cards at the bottom of the garage's pages: four are visible, five in a wide window. A drag or a
// tap scrolls a card under the frame in the middle. When the strip stops, that card is chosen.
//
//     <cardstrip name="scrollbar"/>
//     _strip->addCard(make<TankCard>(tank));
//     _strip->onChosen = {this, &GarageUI::onButton_Clicked};
class CardStrip : public UIViewContainer2D, public Scrollable {
public:
    CardStrip();

    void addCard(const Ref<StripCard>& card);
    void removeCards();
    const std::vector<Ref<StripCard>>& cards() const { return _cards; }
    bool has(uint32_t id) const;
    uint32_t chosen() const { return _cards.empty() ? 0 : _cards[_chosen]->id; }
    void choose(uint32_t id, bool rolls = false);  // selects the first card if there is none with this id
    void setTo(uint32_t id);                       // like choose(), without animation or onChosen
    bool isAtRest() const { return isStopped() && !_scroller.isPressed(); }

    Callback<> onChosen;  // also called when the chosen card is tapped again

    void update(double dt) override;
    void screenAdapt(double ws, double hs) override;
    void dispose() override;

private:
    friend StripCard;
    void onTap(size_t index);
    size_t placeOf(uint32_t id) const;
    void setToPage(size_t index);
    void notifyChosen();
    void fit(StripCard& card) const;
    void fitCards() const;
    void placeCards();
    double interval() const;

    std::vector<Ref<StripCard>> _cards;
    size_t _chosen = 0;
};

// Returns a text like "30% OFF". For composed patterns, it also names the currency.
std::string discountText(const SaleInfo& sale);
void showSaleBadge(UIView& badge, const SaleInfo* sale);  // for a <salebadge> that is not on a card

// On phones with a notch, moves the views at the page's bottom edge above the system's home bar.
void liftOverHomeBar(const UIView& page);
// On phones with a notch, the lobby shows the tank's statistics higher up, where a page has its title or
// tabs. This function moves the title or tabs (`head`) to the right of the statistics, and moves up the view
// under the statistics (`below`).
void placeBesideStatistics(UIView& head, UIView* below = nullptr);
