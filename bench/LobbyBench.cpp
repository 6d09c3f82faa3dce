/*
 * Times the lobby's pages, the card game and a long list inside a running Game. Each case first
 * brings the game to the state it needs, and most then let it settle, so that loading and opening
 * are not measured. The baselines are either the least work on the same data, such as a walk over
 * the views or a copy of the XML, or the same frame without the part in question. Cases that open
 * pages leave the game as they found it, so that rounds can repeat.
 */
#include "bench/Bench.h"
#include "content/XMLResources.h"
#include "game/matching/BattleActivityManager.h"
#include "lobby/ExhibitionUI.h"
#include "screens/kit/Kit.h"
#include "screens/kit/Scroll2DUI.h"
#include "tests/Game.h"
#include "tests/fixture/BattlePage.h"
#include "tests/fixture/TimedEvents.h"
#include "ui/animation/Juggler.h"
#include "ui/core/UIViewFactory.h"
#include "ui/core/UIWindow.h"

namespace {

// Counts the view itself and everything below it; a view without children gives 1.
size_t countViews(const UIView& view) {
    size_t count = 1;
    for (const auto& child : view.children()) count += countViews(*child);
    return count;
}

// Called when a case has set up its pages or lists, right before it measures.
void calm(Game& game) {
    game.settle();
    views().clear();
}

// Baseline: one walk over the page's views.
const Bench idle("an idle frame of the main page", [](const Compare& compare) {
    Game game;
    calm(game);
    compare([] { doNotOptimize(countViews(lobby())); }, [] { uiWindow().update(1.0 / 30); });
});

// Baseline: copying the XML documents of both pages' layouts.
const Bench pages("to the show room and back to the main page, their pictures at hand",
                  [](const Compare& compare) {
                      Game game;
                      // Starts in the show room because a measured round begins by leaving it. The
                      // round also ends there, so the next one finds the same state.
                      lobby().enterMyShowRoomUI(0);
                      calm(game);
                      compare(
                          [] {
                              for (const auto layout : {LayoutName{"main"}, LayoutName{"my_show_room"}})
                                  doNotOptimize(XMLResources::getXMLByName(layout));
                          },
                          [] {
                              lobby().backUI();
                              lobby().enterMyShowRoomUI(0);
                              // One update of the UI belongs to the round, so that work put off
                              // until the next frame is measured too.
                              uiWindow().update(1.0 / 30);
                          });
                  });

// Baseline: copying the template of a card once for each event.
const Bench battles("the battle page opened on its events, their pictures at hand",
                    [](const Compare& compare) {
                        Game game;
                        openBattlePage(game, BATTLE_PLAY_MODE::EVENT);
                        calm(game);
                        compare(
                            [] {
                                // Looked up once per round; the loop then copies it for each
                                // event.
                                const auto card = findTemplate(
                                    XMLResources::document(LayoutName{"battle_list_item"}), "EVENT");
                                for (size_t i = 0;
                                     i < BattleActivityManager::instance()->battleActivitys().size(); ++i)
                                    doNotOptimize(XmlDocument().append_copy(card).empty());
                            },
                            [] {
                                // The page is already open from the setup, so a round opens it
                                // anew.
                                lobby().enterBattleUI();
                                uiWindow().update(1.0 / 30);
                                // Frees the views that were removed in this round, so that they do
                                // not pile up from one round to the next.
                                views().freeRemovedViews();
                            });
                    });

// Each frame is drawn by this machine's OpenGL driver and read back. Baseline: the same frame without the
// turning card.
const Bench flip("a frame of the card game while a card turns", [](const Compare& compare) {
    Game game({.drawn = true});
    events::openCardGame(game);
    events::takeAway(game, 3);
    game.press(events::card(6));
    // Removes the delayed call that would end the turning, so that the card's animation repeats.
    uiWindow().juggler().purge();
    const auto table = Hands::view("bg_sprite")->group2D();
    const auto draw = [&](bool turning) {
        // Relies on the turning card being the last child of the table. Both sides draw the same
        // scene and differ in this flag alone.
        table->children().back()->visible = turning;
        doNotOptimize(game.image());
    };
    compare([&] { draw(false); }, [&] { draw(true); });
});

struct LongList : Scroll2DUI {
    explicit LongList(size_t rows) : Scroll2DUI(56, 476, 1, 476, 348) {
        // Static, so the layout is made for the first list and shared by later ones.
        static const ScreenLayout layout{LayoutName{"kit_gallery"}, {}};
        layout.build(*this);
        // Called from this constructor and not from the base's, where creatListItem() would not
        // yet reach the override below.
        initList(0, rows);
    }
    Ref<Scroll2DListUI> creatListItem(uint32_t index) override {
        static const ScreenLayout layout{LayoutName{"kit_gallery"}.row("letter"), {}};
        const auto row = make<Scroll2DListUI>(index, index);
        layout.build(*row);
        return row;
    }
    // Makes 81 updates: the position goes from 0 at step -40 in strides of 16 to 640 at step 0,
    // and back to 0. Ending where it began, it can be repeated. Both lists travel the same way, so
    // that their number of rows is what differs.
    void scrollDownAndUp() {
        for (int step = -40; step <= 40; ++step) {
            scrollbar().scroller().setVerticalScrollPosition(16 * (40 - std::abs(step)));
            update(1.0 / 30);
        }
        views().freeRemovedViews();
    }
};

// Baseline: a list of 20 rows.
const Bench list("a list of 1,000 rows, scrolled", [](const Compare& compare) {
    Game game;
    const auto few = make<LongList>(20), many = make<LongList>(1000);
    calm(game);
    compare([&] { few->scrollDownAndUp(); }, [&] { many->scrollDownAndUp(); });
});

}  // namespace
