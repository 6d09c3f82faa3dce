#pragma once
#include <deque>
#include <functional>
#include <string>

#include "runtime/display/Stage.h"

// Plays the game as a player does: by what is on the screen, through the stage's own input. Orders are
// carried out in turn, a step a frame; one that cannot be carried out yet waits.
//
// A sign is the name of a view or of a node, what a text says, or the key of that text. "~word" is any text
// that holds the word, "row[2]" the third of its kind, and "row[2]/buy" looks below that.
// An amount that is drawn as pictures is a node with a name like "=1,250".
class Hands {
public:
    void see(const std::string& sign);
    void miss(const std::string& sign);   // until it has gone
    void press(const std::string& sign);  // once it stands still and nothing covers it
    void reach(const std::string& sign);  // closes the windows that lie over it, and presses it
    void pressAt(glm::dvec2 pixel);
    void drag(const std::string& sign, glm::dvec2 pixels, int64_t holdMs = 0);
    void wheel(const std::string& sign, int notches);  // positive away from the player
    void type(const std::string& text);
    void hold(uint32_t key, int64_t ms);
    void wait(int64_t ms);
    void then(std::function<void()> act);
    // One of the above as a line: "press SIGN", "pressAt X Y", "drag DX DY SIGN", "wheel N SIGN",
    // "hold KEY MS".
    void obey(const std::string& line);

    void step();
    bool busy() const { return !_steps.empty(); }
    const std::string& hindrance() const { return _hindrance; }  // what the present order waits for
    void giveUp() { _steps.clear(); }

    static bool sees(const std::string& sign);
    static class UIView* view(const std::string& sign);  // the first in sight, or null

private:
    void aim(const std::string& sign, bool uncovered);
    void pointer(PointerEvent::Phase phase, glm::dvec2 by = {});

    std::deque<std::function<bool()>> _steps;  // each says whether it is done
    std::string _hindrance;
    glm::dvec2 _at{-1};
};
