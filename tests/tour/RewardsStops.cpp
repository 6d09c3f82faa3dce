/*
 * Shows rewards in two ways: as the highlight that announces one prize, and as a sheet of cards
 * with one card for each type. The highlight stops pass a bonus type, a number and a model to the
 * view manager. The card stops build their sheet by hand on top of the lobby, so the lobby must be
 * open first.
 */
#include "data/Named.h"
#include "game/goods/GoodKind.h"
#include "lobby/ExhibitionUI.h"
#include "runtime/display/Shape.h"
#include "screens/kit/Kit.h"
#include "screens/kit/Reward.h"
#include "tests/fixture/Tour.h"

namespace {

void highlight(Game& game, const char* bonusType, uint32_t number, uint32_t model) {
    views().createHighLight(bonusType, number, model);
    game.see("highlight");
    game.wait(400);
}

// Shows a card for each type from `first` on, as many as fit in the window.
void cards(REWARD_TYPE first) {
    const auto sheet = make<UIViewContainer2D>();
    sheet->setName("cards");
    lobby().addChild(sheet);
    const auto place = make<UIImage2D>();
    place->setName("place");
    place->setXmlWidth(1480);
    place->setXmlHeight(800);
    place->setFileName("scene/Depot");
    place->setAlignPointPosition({-228, -80});  // as on a page, its centre is the window's centre
    const auto belowTheBar = make<Shape>();
    // Hides the background above y = 152, so that it does not cover the bar at the top.
    belowTheBar->beginFill(0);
    belowTheBar->rect(0, 80 + 72, 1480, 800);
    place->sprite()->setMask(belowTheBar);
    sheet->addChild(place);
    for (uint32_t count = 0; const REWARD_TYPE type : Named<REWARD_TYPE>) {
        const Good reward(type, 2, type == REWARD_TYPE::FUND ? 12500 : 72, Good::HOURS);
        // Skipped types do not raise the count, so the cards leave no gaps between them.
        if (type < first || !GoodKind::of(type)) continue;
        // 24 cards make three full rows of eight. Later types need another stop with a higher
        // `first`.
        if (count == 24) break;
        const auto card = make<RewardCard>(reward);
        // The count gives column and row: card 10 has 10 % 8 = 2 and 10 / 8 = 1, so it is the
        // third card of the second row.
        card->setPosition({count % 8 * RewardCard::Width, 80 + count / 8 * RewardCard::Height});
        sheet->addChild(card);
        ++count;
    }
}

}  // namespace

STOP(highlight_diamonds, .toLobby = true) { highlight(game, "number.diamond", 250, 0); }
STOP(highlight_tank, .toLobby = true) { highlight(game, "tank", 0, 5); }
STOP(highlight_shards, .toLobby = true) { highlight(game, "number.tank_element", 12, 3); }
STOP(highlight_technology, .toLobby = true) { highlight(game, "tech", 1, 3); }
STOP(highlight_pattern, .toLobby = true) { highlight(game, "pattern", 1, 3); }
STOP(highlight_item, .toLobby = true) { highlight(game, "item", 1, 1); }
STOP(highlight_elite_time, .toLobby = true) { highlight(game, "number.vip_day", 48, 0); }
STOP(reward_cards, .toLobby = true) { cards(REWARD_TYPE::DIAMOND); }
STOP(reward_cards_more, .toLobby = true) { cards(REWARD_TYPE::COMPOSED_PATTERN); }
