#pragma once
#include <optional>

#include "game/requests/Request.h"
#include "shell/FrameClock.h"

// The end of something that the hall has to be asked for again when it comes: a season, a day's quests.
//
//     void onInfo(const XMO_Info& info) { _season.start(info.left_sec); }
//     void update() { if (_season.due<ops::SeasonGet>()) getSeason(); }
class Renewal {
public:
    void start(int64_t seconds) { startMs(seconds * 1000); }
    void startMs(int64_t ms) { _end = frameClock() + ms; }
    void stop() { _end.reset(); }

    bool started() const { return _end.has_value(); }
    int64_t leftMs() const { return _end ? std::max<int64_t>(0, *_end - frameClock()) : 0; }
    bool over() const { return _end && *_end <= frameClock(); }

    // It is over, the hall is online, and the request `T` is not on its way.
    template <class T>
    bool due() const {
        return over() && ops::mayAsk<T>();
    }

private:
    std::optional<int64_t> _end;
};
