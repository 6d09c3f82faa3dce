#include "screens/kit/Reward.h"

#include "screens/kit/Kit.h"
#include "ui/core/UIViewFactory.h"

static const ViewType<RewardView> rewardView{"reward"};

void RewardView::show(const Good& good) {
    const auto field = find("field");
    const auto picture = find<UIImage2D>("picture"), mark = find<UIImage2D>("mark");
    const double height =
        std::min(getAntiAdaptY(field->height()), getAntiAdaptX(field->width()) / good.aspect());
    picture->setXmlWidth(height * good.aspect());
    picture->setXmlHeight(height);
    // Sets the final size at once, even before the file is loaded.
    picture->setWidth(getAdaptX(height * good.aspect()));
    picture->setHeight(getAdaptY(height));
    picture->setFileName(good.picture());
    picture->setCenterPos({field->width() / 2, field->height() / 2});

    mark->setVisible(!good.mark().empty());
    if (mark->visible()) mark->setFileName(good.mark());
    if (const auto frame = find<UIImage2D>("frame")) frame->setFileName(good.frame());
    if (const auto stand = find<UIImage2D>("stand")) stand->setFileName(good.stand());
    if (const auto caption = find<UIText>("caption")) {
        // If the name is too long, only the amount is shown: the picture already tells what it is.
        caption->show(good.caption());
        if (caption->textWidth() > caption->composeWidth()) caption->show(good.amountText());
    }
}

const ScreenLayout RewardCard::Layout{LayoutName{"reward_card"},
                                      {{"tile", &RewardCard::_tile}, {"name", &RewardCard::_name}}};

RewardCard::RewardCard(const Good& good) {
    Layout.build(*this);
    _tile->show(good);
    _tile->find<UIText>("caption")->show(good.amountText());
    // Without an amount, the tile's band would be empty. Hides the band and centres the picture.
    if (good.amountText().empty()) {
        _tile->find("band")->setVisible(false);
        _tile->find("field")->setCenterY(_tile->height() / 2);
    }
    _name->show(good.name());
}
