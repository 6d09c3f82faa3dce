#pragma once
#include <deque>

#include "runtime/base/Ref.h"
#include "shell/Single.h"

struct XMO_GameResult_200;

// Results of battles that ended while the player was disconnected. They are applied in the lobby after the
// next sign-in, one per frame and without the result page.
class MissedBattleResults : public Single<MissedBattleResults> {
public:
    void add(const Ref<XMO_GameResult_200>& result) { _results.push_back(result); }
    void update();

private:
    std::deque<Ref<XMO_GameResult_200>> _results;
};
