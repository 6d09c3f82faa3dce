#pragma once
#include "screens/settings/OptionViewItem.h"

class NewsRow;

// What is new in the last versions, as notes that open and close; the first is of the newest.
class OptionViewItemNews : public OptionViewItem {
public:
    OptionViewItemNews();
    void setDefault() override;
    static const ScreenLayout Layout;

private:
    void placeRows();
    void onNewsTextClicked(NewsRow& row);

    std::vector<Ref<NewsRow>> _rows;
    Ref<UIScrollBar2D> _list;
    Ref<UIView> _poster;
};
