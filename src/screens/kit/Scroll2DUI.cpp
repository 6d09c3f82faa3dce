/*
 * Shows a long list in a scrollbar while creating row views just for the part in sight and a
 * buffer around it. initList() and showList() set the number of entries, the content's height and
 * the position; buildRowsInSight() then creates missing rows and removes distant ones, again in
 * each frame. The rows in _list must stay sorted by index, since the building relies on it. Sizes
 * are kept in layout units and converted where the scroller or a view needs them. An optional
 * pinned row for the player's own entry shortens the visible height while it is shown.
 */
#include "screens/kit/Scroll2DUI.h"

#include "runtime/base/Error.h"
#include "screens/kit/ScrollTo.h"
#include "ui/widgets/native/UIScrollBar2D.h"

Scroll2DUI::Scroll2DUI(uint32_t heightTemp, uint32_t widthTemp, uint32_t lineCount, uint32_t maskWidth,
                       uint32_t maskHeight, std::optional<PrevScrollStatus> prevScrollStatus) {
    reSetScroll(heightTemp, widthTemp, lineCount, maskWidth, maskHeight, prevScrollStatus);
}

void Scroll2DUI::reSetScroll(uint32_t heightTemp, uint32_t widthTemp, uint32_t lineCount, uint32_t maskWidth,
                             uint32_t maskHeight, std::optional<PrevScrollStatus> prevScrollStatus) {
    // Both values are used as divisors later. The check comes before any field is changed.
    if (!heightTemp || !lineCount)
        throw Error("[Scroll2DUI] the row height and the number of columns must not be 0");
    _heightTemp = heightTemp;
    _widthTemp = widthTemp;
    _lineCount = lineCount;
    _maskWidth = maskWidth;
    _maskHeight = maskHeight;
    _prevScrollStatus = prevScrollStatus;
    // Before the scrollbar has been looked up there is nothing to resize: scrollbar() applies the
    // stored size on first use.
    if (_scrollbar) setSeenHeight(maskHeight);
}

UIScrollBar2D& Scroll2DUI::scrollbar() {
    if (_scrollbar) return *_scrollbar;
    _scrollbar = find<UIScrollBar2D>("list");
    if (!_scrollbar) throw Error("[Scroll2DUI] " + name() + " has no child named list");
    _scrollbar->init(_maskWidth, _seenHeight = _maskHeight);
    return *_scrollbar;
}

void Scroll2DUI::dispose() {
    _list.clear();
    UISprite::dispose();
}

// --- Rows ---

uint32_t Scroll2DUI::showCount() const {
    // Rounds up to whole lines: a height of 500 with rows of 120 needs 5 lines, plus the buffer,
    // times the number of columns.
    return ((_maskHeight + _heightTemp - 1) / _heightTemp + BUFFER_COUNT) * _lineCount;
}

void Scroll2DUI::initList(uint32_t start_index, size_t date_length, double y_start) {
    // Also forgets the ids, so a later showList() opens its list afresh instead of comparing it
    // with this one.
    removeAllList();
    _y_start = y_start;
    openList(start_index, date_length);
}

void Scroll2DUI::openList(uint32_t start_index, size_t date_length) {
    _datalength = static_cast<uint32_t>(date_length);
    fitContent();
    if (!_mylist || !_mylist->visible()) setSeenHeight(_maskHeight);
    const auto saved = _prevScrollStatus ? _prevScrollStatus->scroller_position : std::nullopt;
    // The flag is cleared when it is used, so it applies to one opening. This has to precede the
    // scrolling, because the pinned row reduces _seenHeight.
    if (_prevScrollStatus && std::exchange(_prevScrollStatus->myList, false)) setMyListVisible(true);
    const double foot =
        _scrollbar->content()->getAntiAdaptY(_scrollbar->content()->height()) - _openingMargin;
    scrollTo(saved ? std::trunc(*saved)
                   : std::min(double(start_index / _lineCount) * _heightTemp, foot - _seenHeight));
    buildRowsInSight();
}

void Scroll2DUI::removeAllList() {
    dropRows();
    _ids.reset();
    _datalength = 0;
    scrollbar().moveToHead();
    fitContent();
}

void Scroll2DUI::dropRows() {
    for (const auto& row : std::exchange(_list, {})) row->removeFromParent(true);
}

// Updates the list without a jump: rows whose id is still present are moved and kept, the others
// are removed, and the gaps are filled at the end. The first call, or one after removeAllList(),
// opens the list at `start_index`, which is otherwise ignored.
void Scroll2DUI::showList(std::vector<uint32_t> ids, uint32_t start_index) {
    if (_ids == ids) return;
    if (!_ids) {
        removeAllList();
        _ids = std::move(ids);
        return openList(start_index, _ids->size());
    }
    _ids = std::move(ids);
    Scroller& scroller = _scrollbar->scroller();
    const double position = scroller.verticalScrollPosition(), pitch = getAdaptY(_heightTemp),
                 end = position + getAdaptY(_seenHeight);
    // At the head of the list the position isn't corrected, so that entries added there come into
    // view.
    const bool isScrolled = position > getAdaptY(_y_start);
    // How far the visible rows have moved. The list scrolls by the same distance, so the rows seem to stay in
    // place. Uses the row that has moved least, since a single row may have moved to a distant place.
    std::optional<double> moved;
    std::vector<Ref<Scroll2DListUI>> rows;
    for (auto& row : std::exchange(_list, {})) {
        const auto place = std::ranges::find(*_ids, row->data_id);
        const auto index = static_cast<uint32_t>(place - _ids->begin());
        // The search finds the first place of an id. If an id occurs twice, two rows would get the
        // same index, so the second one is removed and built anew.
        if (place == _ids->end() ||
            std::ranges::count(rows, index, [](const auto& other) { return other->index; })) {
            row->removeFromParent(true);
            continue;
        }
        const double way = (double(index / _lineCount) - double(row->index / _lineCount)) * pitch;
        // Uses the row's old position, so it must be evaluated before place() moves the row.
        const bool seen = isScrolled && row->y() + pitch > position && row->y() < end;
        if (seen && (!moved || std::abs(way) < std::abs(*moved))) moved = way;
        row->index = index;
        this->place(*row);
        rows.push_back(std::move(row));
    }
    // The new order may differ from the old one, and buildRowsInSight() takes the first and last
    // row as the limits of the range.
    std::ranges::sort(rows, {}, [](const auto& row) { return row->index; });
    _list = std::move(rows);
    _datalength = static_cast<uint32_t>(_ids->size());
    fitContent();
    const double foot = std::max(0.0, scroller.maxVerticalScrollPosition());
    scroller.changeVerticalScrollPosition(std::min(position + moved.value_or(0), foot) - position);
    buildRowsInSight();
}

void Scroll2DUI::place(Scroll2DListUI& row) const {
    if (_lineCount > 1) row.setAlignPointX(row.getAdaptX(row.index % _lineCount * _widthTemp));
    row.setAlignPointY(row.getAdaptY(_y_start + double(row.index / _lineCount) * _heightTemp));
}

void Scroll2DUI::buildRowsInSight() {
    UIViewContainer2D& content = *_scrollbar->content();
    const int64_t lines = (int64_t{_datalength} + _lineCount - 1) / _lineCount,
                  built = showCount() / _lineCount;
    // The content's y becomes negative as the list scrolls down, so its negation is the distance
    // scrolled.
    const auto top = static_cast<int64_t>((-content.getAntiAdaptY(content.y()) - _y_start) / _heightTemp);
    // Starts half a buffer above the top line, but not so late that fewer lines than planned
    // remain: of 100 lines with 8 built, the first is at most 92. A short list would give a
    // negative line, hence the limit of 0.
    const int64_t firstLine = std::max<int64_t>(0, std::min(top - BUFFER_COUNT / 2, lines - built));
    auto first = static_cast<uint32_t>(firstLine * _lineCount);
    uint32_t end = std::min(_datalength, first + showCount());
    // Keeps the row on which the touch began: without it the list would not notice the end of the touch.
    if (_scrollbar->scroller().isPressed() && !_list.empty()) {
        first = std::min(first, _list.front()->index);
        end = std::max(end, _list.back()->index + 1);
    }

    std::erase_if(_list, [&](const Ref<Scroll2DListUI>& row) {
        const bool far = row->index < first || row->index >= end;
        if (far) row->removeFromParent(true);
        return far;
    });
    // After the removal, _list is a sorted part of this range. A row that is missing at its place
    // is therefore inserted exactly there, and the order is kept.
    for (uint32_t index = first; index < end; ++index) {
        const size_t at = index - first;
        if (at < _list.size() && _list[at]->index == index) continue;
        const auto row = creatListItem(index);
        row->index = index;
        row->rectContribute = false;
        place(*row);
        content.addChild(row);
        _list.insert(_list.begin() + static_cast<ptrdiff_t>(at), row);
    }
}

// --- Scrolling ---

void Scroll2DUI::fitContent() {
    UIViewContainer2D& content = *scrollbar().content();
    const uint32_t lines = (_datalength + _lineCount - 1) / _lineCount;
    content.setWidth(content.getAdaptX(_maskWidth));
    content.setHeight(content.getAdaptY(_y_start + double(lines) * _heightTemp));
    _scrollbar->initListRect();
}

void Scroll2DUI::setSeenHeight(double height) {
    // The mask, the scrollbar's rectangle and the scroller must all get the same height, or the
    // visible area and the scrolling range would differ.
    _seenHeight = height;
    if (const auto trail = _scrollbar->children()["trail"]) trail->setVisible(height == _maskHeight);
    _scrollbar->addMask(_maskWidth, height);
    const glm::dvec2 place = _scrollbar->position(),
                     size{_scrollbar->getAdaptX(_maskWidth), _scrollbar->getAdaptY(height)};
    _scrollbar->initRect({place.x, place.y, size.x, size.y});
    Scroller& scroller = _scrollbar->scroller();
    // Keeps the current scroll position.
    scroller.init(Box{0, scroller.verticalScrollPosition(), size.x, size.y});
    _scrollbar->initListRect();
}

void Scroll2DUI::scrollTo(double y) { scrollListTo(*_scrollbar, _scrollbar->getAdaptY(y)); }

PrevScrollStatus Scroll2DUI::getCurrentScrollStatus() const {
    PrevScrollStatus status;
    if (_scrollbar)
        status.scroller_position = _scrollbar->getAntiAdaptY(_scrollbar->scroller().verticalScrollPosition());
    // Stores the index before the first built row. If that row is the first of the list, the start
    // index keeps its default.
    if (!_list.empty() && _list.front()->index > 0) status.start_index = _list.front()->index - 1;
    status.myList = _mylist && _mylist->visible();
    return status;
}

// --- Each frame ---

void Scroll2DUI::update(double dt) {
    UISprite::update(dt);
    if (disposed() || !_scrollbar || !_scrollbar->visible()) return;
    // Comes before updateMyList(), which looks for the player's own row among the built ones.
    buildRowsInSight();
    updateMyList();
}

void Scroll2DUI::updateMyList() {
    if (!_mylist) return;
    const auto own = std::ranges::find_if(_list, [](const auto& row) { return row->isMyList(); });
    // The pinned row is hidden while the real one is built, lies no lower than the pinned one and
    // hasn't left through the top. A distant own row isn't in _list, so the pinned one is shown.
    const bool inSight = own != _list.end() && _mylist->absY() >= (*own)->absY() &&
                         (*own)->y() + _scrollbar->content()->y() + _mylist->height() >= 0;
    setMyListVisible(!inSight);
}

void Scroll2DUI::setMyListVisible(bool visible) {
    if (!_mylist) return;
    // Makes sure that the scrollbar has been looked up, since setSeenHeight() uses it directly.
    scrollbar();
    _mylist->setVisible(visible);
    // With a mask of 500 and a pinned row of 80, 420 remain for the list. The comparison below
    // avoids setting up the mask and scroller again in each frame.
    const double height = _maskHeight - (visible ? _mylist->getAntiAdaptY(_mylist->height()) : 0);
    if (std::abs(height - _seenHeight) > 0.01) setSeenHeight(height);
}
