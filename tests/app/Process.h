#pragma once
#include <string>
#include <vector>

// A program of this build, run beside the test, which talks to it line by line.
class Process {
public:
    explicit Process(std::vector<std::string> command);  // its path lies below build/PRESET/
    ~Process() { end(); }                                // whether it wants to or not
    Process(const Process&) = delete;

    void say(const std::string& line);
    // The next line that holds the text; an Error with all that it has said when it ends or falls silent.
    std::string await(const std::string& text);
    int code();  // once it has ended by itself
    void end();
    int pid() const { return _pid; }

private:
    int _pid = 0, _in = -1, _out = -1;
    std::string _said;
    size_t _read = 0;
};
