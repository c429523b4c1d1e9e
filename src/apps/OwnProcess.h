// Plays in a process of its own, so that it doesn't matter what was played before.
#pragma once

#include <sys/wait.h>
#include <unistd.h>

#include <type_traits>

// Several can be under way; the answer is waited for.
template <class Result>
requires std::is_trivially_copyable_v<Result>
class OwnProcess {
public:
    template <class Play>
    explicit OwnProcess(Play&& play) {
        int line[2];
        if (pipe(line) != 0) return;
        _process = fork();
        if (_process == 0) {
            const Result result = play();
            const char* rest = reinterpret_cast<const char*>(&result);
            for (size_t left = sizeof result; left > 0;) {
                const ssize_t written = write(line[1], rest, left);
                if (written <= 0) _exit(1);
                rest += written, left -= size_t(written);
            }
            _exit(0);
        }
        close(line[1]);
        _line = line[0];
    }
    OwnProcess(const OwnProcess&) = delete;

    // False when the process has come to grief.
    bool Await(Result& result) {
        char* rest = reinterpret_cast<char*>(&result);
        size_t left = sizeof result;
        while (left > 0) {
            const ssize_t got = read(_line, rest, left);
            if (got <= 0) break;
            rest += got, left -= size_t(got);
        }
        close(_line);
        waitpid(_process, nullptr, 0);
        return left == 0;
    }

private:
    int _line = -1;
    pid_t _process = -1;
};
