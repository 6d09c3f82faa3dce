/*
 * Shows the rules as pages chosen by a column of buttons. A click disables the chosen button,
 * builds its page from rulesPage() if this is the first visit, and hides the others. Pages are
 * kept in `_pages`, so a page that was opened before returns without being rebuilt. Each page is a
 * scrolling list of BlockView elements.
 */
#include "screens/landwar/LandWarInfoUI.h"

#include "data/LegionCodes.h"
#include "screens/kit/Kit.h"
#include "screens/landwar/LandWarHelpers.h"
#include "screens/landwar/LandWarRules.h"
#include "ui/core/UIWindow.h"

namespace {

constexpr std::string_view Buttons[]{"card", "process", "auction",
                                     "rule", "stage",   "reward"};  // indexed by LAND_WAR_INFO_TYPE - 1
constexpr double Column = 155, PageWidth = 795, PageTop = 88, Gap = 6;

const ScreenLayout PageLayout{LayoutName{"land_war_info"}.row("page"), {}};

// An element of the rules. Its height depends on its text.
class BlockView : public UIViewContainer2D {
public:
    static const ScreenLayout Layouts[];

    explicit BlockView(const RulesBlock& block) {
        // The block's kind picks the layout, so Layouts must follow the order of RulesBlock::Kind.
        Layouts[block.kind].build(*this);
        // Not every layout has each of these parts, so a missing one is null and skipped.
        if (_title) _title->show(LTString(block.title));
        if (_icon) _icon->setFileName(block.icon);
        if (!block.scene.empty()) find<UIImage2D>("painting")->setFileName(block.scene);
        if (!_text) return;
        _text->setText(block.text);
        // The layout's height is a minimum. A text at y 10 that is 50 high needs 66 with the gap,
        // so a block of 40 grows to 66.
        setHeight(std::max(height(), _text->y() + _text->height() + Gap));
        // The background reaches from its own y to the new lower edge, so this must follow
        // setHeight().
        if (const auto ground = find<UIImage2D>("ground")) ground->setXmlHeight(height() - ground->y());
    }

private:
    static ScreenLayout of(const char* name) {
        return {LayoutName{"land_war_info"}.row(name),
                {{"title?", &BlockView::_title}, {"text?", &BlockView::_text}, {"icon?", &BlockView::_icon}}};
    }
    Ref<UIText> _title, _text;
    Ref<UIImage2D> _icon;
};
// Indexed by RulesBlock::Kind.
const ScreenLayout BlockView::Layouts[]{of("title_info"),    of("page_title"), of("section"),
                                        of("scene_section"), of("subtitle"),   of("lead"),
                                        of("bullet"),        of("step")};

}  // namespace

const ScreenLayout LandWarInfoUI::Layout{
    LayoutName{"land_war_info"},
    {{"pages", &LandWarInfoUI::_area}, {"onButtonClicked", &LandWarInfoUI::onButtonClicked}}};

LandWarInfoUI::LandWarInfoUI() { Layout.load(*this); }

// Opens the first page as if its button had been clicked.
void LandWarInfoUI::onBuilt() { onButtonClicked(*find<UIButton2D>(Buttons[0])); }

void LandWarInfoUI::onButtonClicked(UIButton2D& button) {
    selectInGroup(button);
    // The button's name must be in Buttons, since its position there is also the index of the
    // page.
    const auto index = static_cast<uint32_t>(std::ranges::find(Buttons, button.name()) - Buttons);
    Ref<UIScrollBar2D>& page = _pages[index];
    if (!page) {
        const glm::dvec2 window = uiWindow().windowSize();
        page = make<UIScrollBar2D>();
        page->setName("page_" + button.name());
        PageLayout.build(*page);
        page->init(PageWidth, window.y - PageTop);
        for (const RulesBlock& block : rulesPage(LAND_WAR_INFO_TYPE(index + 1)))
            page->appendList(make<BlockView>(block), Gap);
        // Centres the page in the space right of the buttons. For a window 1150 wide, x is 155 +
        // (1150 - 155 - 795) / 2 = 255.
        page->setAlignPointPosition({Column + (window.x - Column - PageWidth) / 2, PageTop});
        _area->addChild(page);
    }
    page->moveToHead();
    for (const auto& other : _pages) {
        // Pages that haven't been opened yet are null.
        if (other) other->setVisible(other == page);
    }
}
