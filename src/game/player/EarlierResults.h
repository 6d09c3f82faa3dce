#pragma once
#include <deque>

#include "runtime/base/Ref.h"
#include "shell/Single.h"

struct XMO_GameResult_200;

// The results of battles that ended without the player: his line had broken, and he has signed in anew. They
// are applied in the lobby, one a frame and without the result page.
class EarlierResults : public Single<EarlierResults> {
public:
    void add(const Ref<XMO_GameResult_200>& result) { _results.push_back(result); }
    void update();

private:
    std::deque<Ref<XMO_GameResult_200>> _results;
};
