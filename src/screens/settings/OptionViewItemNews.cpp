/*
 * Lists the server's update notes as rows that open and close, with a download link or an "up to
 * date" tip beside the first title. setDefault builds the rows closed and then opens the first one
 * through the same handler that presses use. That handler toggles a row and calls placeRows,
 * because a change in one row's height moves the rows below it.
 */
#include "screens/settings/OptionViewItemNews.h"

#include "game/player/ServerNews.h"
#include "net/messages/NoticeMessages.h"
#include "screens/kit/Kit.h"
#include "shell/Configuration.h"

static constexpr double FirstRowY = 12;

class NewsRow : public UIViewContainer2D {
public:
    static constexpr double TitleHeight = 32;

    explicit NewsRow(const XMO_Update_Info_infos_info& note)
        : _caption(LTString("VERSION_TEXT") + LTString("COLON") + "v" + note.ver) {
        Layout.build(*this);
        const LTOptions look{"COLOR_LIGHTKHAKI", "ALIGN_LEFT"};
        _content->setText(joined({LT(LTString("NEWS_CONTENT_TITLE") + "\n", "T22", look),
                                  LT(LTString(note.description), "T20", look)}));
        _line->setY(_content->y() + _content->textHeight() + 9);
        // Comes last, because it derives the row's height from the text set above.
        setOpen(false);
    }

    bool isOpen() const { return _content->visible(); }
    // Changes this row alone, so the caller must run placeRows afterwards.
    void setOpen(bool open) {
        // The conversion gives the braced list a single element type, since _content is a UIText
        // and the others are plain views.
        for (const auto& part : {Ref<UIView>(_content), _line, _opened}) part->setVisible(open);
        _closed->setVisible(!open);
        _title->showIn(open ? "COLOR_APRICOT" : "COLOR_595d4a", literal(_caption));
        // With a text 100 high, the height before scaling is 32 when closed and 32 + 100 + 20 =
        // 152 when open.
        setHeight(getAdaptY(TitleHeight + (open ? _content->textHeight() + 20 : 0)));
    }
    double titleEnd() const { return getAntiAdaptX(_title->x()) + _title->textWidth(); }

    static const ScreenLayout Layout;

private:
    const std::string _caption;
    Ref<UIText> _title, _content;
    Ref<UIView> _line, _opened, _closed;
};
const ScreenLayout NewsRow::Layout{LayoutName{"option_view_item"}.row("news_text_button"),
                                   {{"title_text", &NewsRow::_title},
                                    {"content_text", &NewsRow::_content},
                                    {"bottom_line", &NewsRow::_line},
                                    {"opened", &NewsRow::_opened},
                                    {"closed", &NewsRow::_closed}}};

// Shown beside the first title: a link to the newer version, or a note that there is none.
static const ScreenLayout NewsDownload{LayoutName{"option_view_item"}.row("news_download_button"), {}};

const ScreenLayout OptionViewItemNews::Layout{
    LayoutName{"option_view_item"}.row("news_item"),
    {{"content_group", &OptionViewItemNews::_list},
     {"poster", &OptionViewItemNews::_poster},
     {"onNewsTextClicked", &OptionViewItemNews::onNewsTextClicked},
     {"onDownloadButtonClicked", [] { ServerNews::updateGameInAppStore(); }}}};

OptionViewItemNews::OptionViewItemNews() { Layout.build(*this); }

// Appends to _rows without clearing it, so a second call would add the notes again.
void OptionViewItemNews::setDefault() {
    const auto& notes = serverNews().updateInfos;
    for (const auto& note : notes) {
        const auto& row = _rows.emplace_back(make<NewsRow>(*note));
        row->setName("news_btn_" + std::to_string(_rows.size() - 1));
        _list->addList(row);
    }
    // Only the first note is compared. Without notes this is false, and the link is offered.
    const bool isNewest = !notes.empty() && notes.front()->ver == Configuration::clientVersion();
    const auto download = NewsDownload.make();
    download->find("download_btn")->setVisible(!isNewest);
    download->find("tips")->setVisible(isNewest);
    // Without its link, `download` must not block presses on the title that it covers.
    download->setTouchable(!isNewest);
    // Without rows the link keeps the position from its layout.
    if (!_rows.empty()) download->setAlignPointPosition({_rows.front()->titleEnd() + 20, FirstRowY});
    _list->addList(download);
    // Besides opening the first note, this gives the rows their first positions.
    if (!_rows.empty()) onNewsTextClicked(*_rows.front());
}

void OptionViewItemNews::onNewsTextClicked(NewsRow& row) {
    row.setOpen(!row.isOpen());
    placeRows();
}

void OptionViewItemNews::placeRows() {
    // At scale 1, two closed rows stand at 12 and 12 + 32 + 4 = 48, and y ends at 84.
    double y = getAdaptY(FirstRowY);
    for (const auto& row : _rows) {
        row->setY(y);
        y += row->height() + getAdaptY(4);
    }
    _poster->setVisible(_list->y() + y <= _poster->y());  // only if the rows leave room for it
    _list->content()->reCalcRect();
    _list->initListRect();
}
