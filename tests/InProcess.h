// Runs a part of a test in a process of its own: it begins with fresh statics, and may end badly.
#pragma once

#include <sys/wait.h>
#include <unistd.h>

#include <functional>
#include <iostream>

// The answer is that of waitpid; 0 when the part was right.
inline int InProcess(const std::function<bool()>& run) {
    std::cout.flush();
    const pid_t child = fork();
    if (child == 0) {
        const bool isRight = run();
        std::cout.flush();
        _exit(isRight ? 0 : 1);
    }
    int status = 0;
    waitpid(child, &status, 0);
    return status;
}
