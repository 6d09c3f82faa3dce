/*
 * Shows the text widgets on one page: a sentence in twelve languages, input fields, a scrolled
 * message area, clocks and fading messages. The layout is loaded first, and the helpers then fill
 * the views that they find in it by name. The frames at the end are timed, because a fade and a
 * blinking caret depend on the moment of saving.
 */
#include "UIHarness.h"
#include "content/LT.h"
#include "runtime/system/Runtime.h"
#include "ui/core/UIViewContainer.h"
#include "ui/widgets/text/UIInputText.h"
#include "ui/widgets/text/UISimpleImageText.h"
#include "ui/widgets/text/UITextArea2D.h"
#include "ui/widgets/text/UITextContainer.h"
#include "ui/widgets/text/UITextFade.h"

namespace {

constexpr const char* Sand = "COLOR_LIGHTKHAKI";

// Adds the same sentence in all languages, one below the other.
void addLanguages(UIView& page) {
    double y = 256;
    for (const char* code :
         {"en", "de", "fr", "es", "it", "pt-br", "tr", "ru", "ko", "ja", "zh-cn", "zh-tw"}) {
        LTOption::setCurrentLanguageCode(code);
        LTOption::setLanguage();
        // Runs the loop for a while after the switch, since the texts of the new language are
        // fetched by the next lines. Each text is made while its language is current.
        rt().loop.runFor(100);
        const auto text = make<UIText>();
        text->setName(code);
        text->setPosition({340, y});
        text->setComposeWidth(300);
        dynamic_cast<UIViewContainer&>(page).addChild(text);
        text->setText(LT(LTString("ENERGY_CLICK_CONTENT"), "T20", {Sand, "ALIGN_LEFT"},
                         {{"diamond", {1250, "number.diamond", "NUMBER_MODE_SMALL"}}}));
        y += 30;
    }
    // Goes back to English, so that the rest of the page does not stay in the last language of the
    // list.
    LTOption::setCurrentLanguageCode("en");
    LTOption::setLanguage();
    rt().loop.runFor(100);
}

void fillInputs(UIView& page) {
    const char* texts[]{"Search a legion", "North W", "An overlong name for this field", "Отряд 김철수"};
    for (int i = 0; i < 4; ++i) {
        const auto input = page.find<UIInputText>("input" + std::to_string(i));
        input->setDefaultTextFormat({.size = 20, .rgb = i == 0 ? 0x87867Du : 0xEAE8D6u});
        input->textField()->setText(texts[i]);
    }
}

Ref<FlowItem> message(const std::string& name, const std::string& text) {
    auto item = make<FlowItem>();
    const auto span = [](const std::string& words, uint32_t rgb) {
        return FlowSpan{words, {.size = 18, .rgb = rgb}};
    };
    auto link = make<FlowLink>();
    link->spans = {span(name + ": ", 0xA3D119)};
    item->spaceBefore = 4;
    item->paragraphs = {{.children = {link, span(text, 0xD0CABD)}}};
    return item;
}

void fillArea(UITextArea2D& area) {
    const auto list = make<FlowList>();
    for (int i = 0; i < 12; ++i) {
        list->add(message("Marta_K", "Who comes along to Quarry Nine? We are two and need a fast scout."));
        list->add(message("Ironfox", "I do."));
    }
    area.init(324, 154, list);
    area.updateText();
    // Scrolls only after the list has been set and its text updated, because the position refers
    // to that content.
    area.scroller().setVerticalScrollPosition(area.getAdaptY(60));
}

void fillQuads(UIView& page) {
    for (const char* name : {"clock", "clock_grey", "nativeclock"}) {
        const auto clock = page.find<UIText>(name);
        clock->setFormat(LTOption::FONT_EN_CFF, 30, "#EAE8D6");
        clock->setOutline(LTOption::GLOW_BLACK);
        // Only the image text needs a pattern, set before the text. It contains every character of
        // "12:05".
        if (dynamic_cast<UISimpleImageText*>(clock.get())) clock->setPattern("0123456789:?-");
        clock->setText("12:05");
    }
    const auto messages = page.find<UITextContainer>("messages"),
               pinned = page.find<UITextContainer>("pinned");
    for (const char* text :
         {"THE FIRST ONE HAS GONE", "THE ENEMY HAS THE FLAG", "NITRO IS LOCKED", "LAST MINUTE"})
        messages->addText(LT(text, "T24", "COLOR_RED"));
    pinned->addText(LT("Wait for your platoon", "T20", "COLOR_WHITE"), "wait");
}

}  // namespace

SHOT(widgets_words) {
    UIHarness ui(shot);
    const auto page = make<UIViewContainer>();
    ui.load(page, readLayout("widgets-words"));
    addLanguages(*page);
    fillInputs(*page);
    fillArea(*page->find<UITextArea2D>("area"));
    fillQuads(*page);
    page->find<UIText>("look0")->setDisable(true);
    page->find<UITextFade>("fading")->showtime = 0.1;
    ui.rest();
    // Longer than the showtime of 0.1, so the picture catches the text after that time has passed.
    ui.frame(0.15);
    ui.input.root->add(shot.root);  // text fields need the stage to get the focus
    ui.frame(0);
    page->find<UIInputText>("input1")->textField()->focus();  // saved at once, since the caret blinks
    shot.save();
    shot.root->clear();
}
