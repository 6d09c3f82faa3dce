#pragma once
#include <deque>
#include <functional>
#include <string>

#include "runtime/display/Stage.h"

// Plays the game as a player does: finds things on the screen, and sends input events to the stage. Orders
// are executed one after the other, one step per frame. An order waits until it is possible.
//
// A sign is the name of a view or node, a displayed text, or the key of that text. "~word" is any text that
// contains the word, "row[2]" the third match, and "row[2]/buy" searches below that.
// An amount that is drawn as pictures is a node with a name like "=1,250".
class Hands {
public:
    void see(const std::string& sign);
    void waitUntilGone(const std::string& sign);  // "miss SIGN" as a line
    void press(const std::string& sign);          // waits until it stands still and nothing covers it
    void reach(const std::string& sign);          // closes the windows that lie over it, and presses it
    void pressAt(glm::dvec2 pixel);
    void drag(const std::string& sign, glm::dvec2 pixels, int64_t holdMs = 0);
    void wheel(const std::string& sign, int notches);  // positive away from the player
    void type(const std::string& text);
    void hold(uint32_t key, int64_t ms);
    void wait(int64_t ms);
    void then(std::function<void()> act);
    // Executes one of the above, given as a line: "press SIGN", "pressAt X Y", "drag DX DY SIGN",
    // "wheel N SIGN", "hold KEY MS".
    void execute(const std::string& line);

    void step();
    bool busy() const { return !_steps.empty(); }
    const std::string& hindrance() const { return _hindrance; }  // what the current order waits for
    void giveUp() { _steps.clear(); }

    static bool sees(const std::string& sign);
    static class UIView* view(const std::string& sign);  // the first visible one, or null

private:
    void aim(const std::string& sign, bool uncovered);
    void pointer(PointerEvent::Phase phase, glm::dvec2 by = {});

    std::deque<std::function<bool()>> _steps;  // each returns whether it is done
    std::string _hindrance;
    glm::dvec2 _at{-1};
};
