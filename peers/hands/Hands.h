#pragma once
#include <deque>
#include <functional>
#include <string>

#include "runtime/display/Stage.h"

// Plays the game as a player does: finds views on the screen, and sends input events to the stage. The
// functions below queue commands, which are executed one after the other, one step per frame. A command waits
// until it is possible.
//
// A selector is the name of a view or node, a displayed text, or the key of that text. "~word" is any text
// that contains the word, "row[2]" the third match, and "row[2]/buy" searches below that match. An amount
// that is drawn as pictures is a node with a name like "=1,250".
class Hands {
public:
    void see(const std::string& selector);
    void waitUntilGone(const std::string& selector);  // execute() calls this command "miss SELECTOR"
    void press(const std::string& selector);  // waits until the view has stopped moving and nothing covers it
    void reach(const std::string& selector);  // closes the windows that cover the view, and presses it
    void pressAt(glm::dvec2 pixel);
    void drag(const std::string& selector, glm::dvec2 pixels, int64_t holdMs = 0);
    void wheel(const std::string& selector, int notches);  // positive: the wheel turns away from the player
    void type(const std::string& text);
    void hold(uint32_t key, int64_t ms);
    void wait(int64_t ms);
    void then(std::function<void()> act);
    // Executes one of the commands above, given as a line: "press SELECTOR", "pressAt X Y", "drag DX DY
    // SELECTOR", "wheel N SELECTOR", "hold KEY MS".
    void execute(const std::string& line);

    void step();
    bool busy() const { return !_steps.empty(); }
    const std::string& hindrance() const { return _hindrance; }  // what the current command waits for
    void giveUp() { _steps.clear(); }

    static bool sees(const std::string& selector);
    static class UIView* view(const std::string& selector);  // the first visible one, or null

private:
    void aim(const std::string& selector, bool uncovered);
    void pointer(PointerEvent::Phase phase, glm::dvec2 by = {});

    std::deque<std::function<bool()>> _steps;  // each returns whether it is done
    std::string _hindrance;
    glm::dvec2 _at{-1};
};
