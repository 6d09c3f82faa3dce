#pragma once
#include <string>
#include <vector>

// A program of this build that runs beside the test and exchanges lines of text with it.
class Process {
public:
    explicit Process(std::vector<std::string> command);  // the program's path is relative to build/PRESET/
    ~Process() { end(); }                                // kills it if necessary
    Process(const Process&) = delete;

    void say(const std::string& line);
    // Returns the next line that contains the text. Throws an Error with all its output if the program ends
    // or falls silent.
    std::string await(const std::string& text);
    int code();  // waits until the program has ended, and returns its exit code
    void end();
    int pid() const { return _pid; }

private:
    int _pid = 0, _in = -1, _out = -1;
    std::string _said;
    size_t _read = 0;
};
