#pragma once
#include "screens/settings/OptionViewItem.h"

class NewsRow;

// The changes of recent versions as collapsible notes, the newest first.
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
