// Another program, started by a test and told what to do in lines of text.
#pragma once

#include <fcntl.h>
#include <poll.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
#include <string>
#include <utility>
#include <vector>

class Process {
public:
    explicit Process(std::vector<std::string> command) {
        int in[2], out[2];
        if (pipe2(in, O_CLOEXEC) || pipe2(out, O_CLOEXEC)) return;
        _id = fork();
        if (_id == 0) {
            prctl(PR_SET_PDEATHSIG, SIGKILL);
            dup2(in[0], STDIN_FILENO);
            dup2(out[1], STDOUT_FILENO);
            std::vector<char*> arguments;
            for (auto& argument : command) arguments.push_back(argument.data());
            arguments.push_back(nullptr);
            execv(arguments[0], arguments.data());
            _exit(127);
        }
        close(in[0]);
        close(out[1]);
        _in = in[1];
        _out = out[0];
    }
    ~Process() { End(); }
    Process(const Process&) = delete;
    Process& operator=(const Process&) = delete;

    void Say(const std::string& line) {
        const std::string text = line + "\n";
        if (write(_in, text.data(), text.size()) < 0) _read.clear();
    }
    // The next line of its output; empty when none comes within some seconds.
    std::string Hear() {
        for (size_t end; (end = _read.find('\n')) == _read.npos;) {
            pollfd waiting{_out, POLLIN, 0};
            char bytes[4096];
            const ssize_t count = poll(&waiting, 1, 60000) > 0 ? read(_out, bytes, sizeof bytes) : 0;
            if (count <= 0) return "";
            _read.append(bytes, size_t(count));
        }
        const size_t end = _read.find('\n');
        const std::string line = _read.substr(0, end);
        _read.erase(0, end + 1);
        return line;
    }
    pid_t Id() const { return _id; }
    // For its turn of the processor, so far.
    double SecondsWaited() const {
        double running = 0, waiting = 0;  // nanoseconds
        std::ifstream("/proc/" + std::to_string(_id) + "/schedstat") >> running >> waiting;
        return waiting / 1e9;
    }
    bool IsRunning() {
        if (_id > 0 && waitpid(_id, nullptr, WNOHANG) == 0) return true;
        _id = 0;
        return false;
    }
    void Signal(int signal) const { kill(_id, signal); }
    // Its answer to being ended, or what a signal made of it.
    int End(int signal = SIGKILL) {
        if (_id <= 0) return 0;
        kill(_id, signal);
        int status = 0;
        waitpid(std::exchange(_id, 0), &status, 0);
        close(_in);
        close(_out);
        return status;
    }

private:
    pid_t _id = 0;
    int _in = -1, _out = -1;
    std::string _read;
};
