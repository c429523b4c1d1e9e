// Debian's Redis, started for a test: on the loopback address, with a password and only the rights that a fleet needs.
#pragma once

#include <filesystem>
#include <fstream>
#include <memory>

#include "FreePort.h"
#include "Process.h"

// Writes one configuration into a folder of its own and runs the server from it. Port and password
// stay the same over Stop and Start, but snapshots are off, so a restarted server begins empty.
class TestRedis {
public:
    explicit TestRedis(const std::string& settings = "") {
        std::string name = std::filesystem::temp_directory_path() / "redis-XXXXXX";
        // mkdtemp replaces the six X in the string itself, which must therefore be writable.
        _folder = mkdtemp(name.data());
        // The stream is a temporary and closes at the end of the statement, so the file is
        // complete before Start.
        std::ofstream(_folder / "redis.conf")
            << "bind 127.0.0.1\nport " << port << "\ndir " << _folder.string() << "\nlogfile redis.log\nsave \"\"\n"
            << "user default off\nuser rooms on >" << Password << " ~rooms:* +time +xadd +xread +pexpire\n"
            << settings;
        setenv("ROOM_FLEET_USER", "rooms", 1);
        setenv("ROOM_FLEET_PASSWORD", Password, 1);
        Start();
    }
    ~TestRedis() {
        // The server works and logs in the folder, so it is stopped before the folder goes.
        Stop();
        std::filesystem::remove_all(_folder);
    }

    void Start() {
        _process = std::make_unique<Process>(std::vector<std::string>{"/usr/bin/redis-server", _folder / "redis.conf"});
        // Tries up to 1200 times with 50 ms between, about a minute.
        for (int i = 0; i < 1200 && !TakesLines(); ++i) usleep(50000);
    }
    void Stop() { _process.reset(); }
    // Lines stay open, but nothing answers.
    void Freeze() const { _process->Signal(SIGSTOP); }
    void GoOn() const { _process->Signal(SIGCONT); }
    const Process& Server() const { return *_process; }
    std::string Address() const { return "redis://127.0.0.1:" + std::to_string(port); }

    static constexpr const char* Password = "halyard";
    // Initialized before the constructor's body, which writes it into the configuration.
    const int port = FreePort(SOCK_STREAM);

private:
    bool TakesLines() const {
        const int line = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(uint16_t(port));
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        const bool isTaken = connect(line, reinterpret_cast<sockaddr*>(&address), sizeof address) == 0;
        close(line);
        return isTaken;
    }

    std::filesystem::path _folder;
    std::unique_ptr<Process> _process;
};
