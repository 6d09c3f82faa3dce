/*
 * Runs a child program whose input and output are pipes held by the test. await() collects
 * everything the child prints and searches it line by line, and end() kills the child if code()
 * has not already waited for it.
 */
#include "tests/app/Process.h"

#include <fcntl.h>
#include <poll.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "runtime/base/Error.h"
#include "runtime/system/Files.h"

Process::Process(std::vector<std::string> command) {
    command[0] = (appFolder().parent_path() / command[0]).string();
    std::vector<char*> arguments;
    for (std::string& word : command) arguments.push_back(word.data());
    arguments.push_back(nullptr);

    int in[2], out[2];
    // Close-on-exec keeps later children from inheriting these ends, which would hold the pipes
    // open. The copies made by dup2 lose the flag and survive execv.
    if (pipe2(in, O_CLOEXEC) != 0 || pipe2(out, O_CLOEXEC) != 0) throw Error("can't create pipes");
    _pid = fork();
    if (_pid == 0) {
        dup2(in[0], STDIN_FILENO);
        for (const int stream : {STDOUT_FILENO, STDERR_FILENO}) dup2(out[1], stream);
        execv(arguments[0], arguments.data());
        _exit(127);
    }
    // The parent must give up the child's ends; otherwise read() would never report that the child
    // has ended.
    close(in[0]);
    close(out[1]);
    _in = in[1];
    _out = out[0];
}

void Process::say(const std::string& line) {
    const std::string text = line + "\n";
    if (write(_in, text.data(), text.size()) < 0)
        throw Error("the program no longer reads its input: " + _said);
}

std::string Process::await(const std::string& text) {
    constexpr int LongSilence = 300'000;  // ms; long enough for a busy machine
    for (;;) {
        for (size_t end; (end = _said.find('\n', _read)) != std::string::npos;) {
            const std::string line = _said.substr(_read, end - _read);
            // Lines that don't match are passed for good, and an unfinished line waits for its
            // newline.
            _read = end + 1;
            if (line.find(text) != std::string::npos) return line;
        }
        char more[4096];
        pollfd ready{_out, POLLIN, 0};
        // Silence and the end of output both become 0, and so both throw.
        const ssize_t size = poll(&ready, 1, LongSilence) == 1 ? read(_out, more, sizeof more) : 0;
        if (size <= 0) throw Error("no line contains \"" + text + "\":\n" + _said);
        _said.append(more, static_cast<size_t>(size));
    }
}

int Process::code() {
    int status = 0;
    // Clearing _pid keeps end() from signalling a process that is already gone.
    waitpid(std::exchange(_pid, 0), &status, 0);
    return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
}

void Process::end() {
    if (_pid) {
        kill(_pid, SIGKILL);
        code();
    }
    for (int* line : {&_in, &_out}) {
        if (*line >= 0) close(std::exchange(*line, -1));
    }
}
