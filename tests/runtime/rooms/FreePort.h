// A port that nobody uses at the moment.
#pragma once

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

// Tests run side by side: each looks at its own ones first, below those that the system gives to whoever asks for any.
inline int FreePort(int kind = SOCK_DGRAM) {
    static int next = 10000 + getpid() % 1400 * 16;
    for (;;) {
        const int port = next++, socket = ::socket(AF_INET, kind, 0);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(uint16_t(port));
        const bool isFree = bind(socket, reinterpret_cast<sockaddr*>(&address), sizeof address) == 0;
        close(socket);
        if (isFree) return port;
    }
}
