#pragma once
#include "data/BackInfo.h"
#include "ui/core/UISprite.h"
#include "ui/core/UIViewContainer2D.h"

class UIScrollBar2D;

// A row of a long list. It builds itself in its constructor; the list places it.
class Scroll2DListUI : public UIViewContainer2D {
public:
    Scroll2DListUI(uint32_t id, uint32_t index) : data_id(id), index(index) {}
    virtual bool isMyList() const { return false; }  // true for the player's own entry

    uint32_t data_id, index;
};

// A screen with a long list, of which only the rows in and near the visible part are built. Its layout
// contains a <list name="list">. Lengths are in layout units.
//
//     void onBuilt() override { initList(0, _members.size()); }
//     Ref<Scroll2DListUI> creatListItem(uint32_t index) override {
//         return make<MemberRow>(_members[index], index);
//     }
class Scroll2DUI : public UISprite {
public:
    static constexpr uint32_t BUFFER_COUNT = 5;  // lines that are built beyond the visible ones

    // `heightTemp` and `widthTemp` are the distances from line to line and from column to column, `lineCount`
    // is the number of columns, and the mask is the visible part.
    Scroll2DUI(uint32_t heightTemp, uint32_t widthTemp, uint32_t lineCount, uint32_t maskWidth,
               uint32_t maskHeight, std::optional<PrevScrollStatus> prevScrollStatus = {});
    void reSetScroll(uint32_t heightTemp, uint32_t widthTemp, uint32_t lineCount, uint32_t maskWidth,
                     uint32_t maskHeight, std::optional<PrevScrollStatus> prevScrollStatus = {});

    // Replaces all rows by `date_length` new ones. Scrolls to the saved position if there is one, else to the
    // row `start_index`.
    void initList(uint32_t start_index, size_t date_length, double y_start = 0);
    void removeAllList();
    // Like initList(), with an id for each row. To be called in refresh(): does nothing if the ids are
    // unchanged. Otherwise it keeps the rows whose ids remain. The visible rows don't move, unless the list
    // is scrolled to its top. Rows must look up their record by its id, since a reply may have replaced the
    // record.
    void showList(std::vector<uint32_t> ids, uint32_t start_index = 0);

    const std::vector<Ref<Scroll2DListUI>>& list() const { return _list; }  // the built rows, in order
    UIScrollBar2D& scrollbar();
    uint32_t heightTemp() const { return _heightTemp; }
    uint32_t showCount() const;  // the maximum number of rows that exist at a time
    PrevScrollStatus getCurrentScrollStatus() const;

    void update(double dt) override;
    void dispose() override;

protected:
    virtual Ref<Scroll2DListUI> creatListItem(uint32_t index) = 0;

    // The id that showList() received for this row.
    uint32_t idAt(uint32_t index) const { return _ids->at(index); }
    bool needShowMyList(uint32_t rank) const { return _maskHeight <= uint64_t{rank} * _heightTemp; }
    void setMyListVisible(bool visible);
    // If the list opens at its end, this many layout units at the end stay hidden.
    double _openingMargin = 0;
    // The player's own entry, pinned at the bottom of the list while its row is out of sight. May be null.
    Ref<UIView> _mylist;

private:
    void openList(uint32_t start_index, size_t date_length);
    void setSeenHeight(double height);
    void fitContent();
    void scrollTo(double y);
    void buildRowsInSight();
    void place(Scroll2DListUI& row) const;
    void dropRows();
    void updateMyList();

    uint32_t _heightTemp, _widthTemp, _lineCount, _maskWidth, _maskHeight;
    uint32_t _datalength = 0;
    std::optional<std::vector<uint32_t>> _ids;  // as passed to showList()
    double _y_start = 0, _seenHeight = 0;
    std::optional<PrevScrollStatus> _prevScrollStatus;
    Ref<UIScrollBar2D> _scrollbar;
    std::vector<Ref<Scroll2DListUI>> _list;
};
