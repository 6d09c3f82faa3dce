#pragma once
#include "ui/widgets/Scroller.h"
#include "ui/widgets/native/UIButton2D.h"

struct SaleInfo;

// One card of a CardStrip. A subclass builds itself from a template whose root is a <stripcard>.
class StripCard : public UIButton2D {
public:
    explicit StripCard(uint32_t id) : id(id) {}
    const uint32_t id;  // a model or a type

    // Only for cards with <partmarks>.
    enum class Mark { NONE, AFFORDABLE, READY };
    void showMark(Mark mark);
    void showSale(const SaleInfo* sale);                     // needs a <salebadge>; null hides it
    const UIView* face() const override { return nullptr; }  // a tap only scrolls the strip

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
    void setTo(uint32_t id);                       // the same, without animation or onChosen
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

std::string discountText(const SaleInfo& sale);  // "30% OFF"; with the currency for composed patterns
void showSaleBadge(UIView& badge, const SaleInfo* sale);  // for a <salebadge> outside a card

// On phones with a notch, moves the views at the page's bottom edge above the system's home bar.
void liftOverHomeBar(const UIView& page);
// On phones with a notch, the lobby moves the statistics up to the place of a page's title or tabs. Moves
// these (`head`) to the side, and `below`, the view under the statistics, up.
void placeBesideStatistics(UIView& head, UIView* below = nullptr);
