#pragma once
#include "ui/widgets/Scroller.h"
#include "ui/widgets/native/UIButton2D.h"

struct SaleInfo;

// One card of a CardStrip. A subclass builds itself from a template whose root is a <stripcard>.
class StripCard : public UIButton2D {
public:
    explicit StripCard(uint32_t id) : id(id) {}
    const uint32_t id;  // what it stands for: a model or a type

    // For a card with <partmarks>.
    enum class Mark { NONE, AFFORDABLE, READY };
    void showMark(Mark mark);
    void showSale(const SaleInfo* sale);                     // for one with a <salebadge>; null hides it
    const UIView* face() const override { return nullptr; }  // a tap only turns the strip, as a drag does

protected:
    void touchEnded() override;
};

// The cards along the foot of the garage's pages: four in sight, five in a wide window. A drag or a tap
// brings one under the frame in the middle, and when it rests there it is chosen.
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
    void choose(uint32_t id, bool rolls = false);  // one that it has not stands for the first
    void setTo(uint32_t id);                       // the same at once, and nobody is told
    bool isAtRest() const { return isStopped() && !_scroller.isPressed(); }

    Callback<> onChosen;  // also when the chosen card is tapped again

    void update(double dt) override;
    void screenAdapt(double ws, double hs) override;
    void dispose() override;

private:
    friend StripCard;
    void onTap(size_t index);
    size_t placeOf(uint32_t id) const;
    void setToPage(size_t index);
    void tellChosen();
    void fit(StripCard& card) const;
    void fitCards() const;
    void placeCards();
    double interval() const;

    std::vector<Ref<StripCard>> _cards;
    size_t _chosen = 0;
};

std::string discountText(const SaleInfo& sale);  // "30% OFF"; a composed pattern's names the currency
void showSaleBadge(UIView& badge, const SaleInfo* sale);  // a <salebadge> that lies on no card

// On a phone with a notch, lifts what is tied to the foot of a page over the system's own bar.
void liftOverHomeBar(const UIView& page);
// A page's title or tabs stand above the statistics, but on such a phone the lobby lifts those into their
// place. What stands below them follows.
void placeBesideStatistics(UIView& head, UIView* below = nullptr);
