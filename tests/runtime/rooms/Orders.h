// What the test tells a player's program in lines of text.
#pragma once

#include <fcntl.h>
#include <unistd.h>

#include <functional>
#include <string>

class Orders {
public:
    Orders() { fcntl(STDIN_FILENO, F_SETFL, O_NONBLOCK); }

    // Carries out those that have come. False when whoever gave them is gone.
    bool Obey(const std::function<void(const std::string&)>& carryOut) {
        char bytes[256];
        const ssize_t count = read(STDIN_FILENO, bytes, sizeof bytes);
        if (count > 0) _read.append(bytes, size_t(count));
        for (size_t end; (end = _read.find('\n')) != _read.npos; _read.erase(0, end + 1))
            carryOut(_read.substr(0, end));
        return count != 0;
    }

private:
    std::string _read;
};
