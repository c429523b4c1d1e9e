/*
 * Serves HTTP on the loopback address for tests of downloads. One thread accepts connections, and
 * each connection gets a thread of its own that reads one request, answers it and closes. Files
 * that the test has put come first; other paths choose a built-in answer, such as a redirect, a
 * body that is too short or one that never ends. The test's thread and the answering threads share
 * the files and the list of requests under one mutex.
 */
#pragma once

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

// A small server of files, with bad manners where the address tells so.
class TestServer {
public:
    struct File {
        std::string body, headers = {};  // each with its end of line
        int cuts = 0;                    // so many times the line breaks in the middle
        int delay = 0;                   // milliseconds before the answer
    };

    TestServer() : _socket(socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in place{};
        place.sin_family = AF_INET;
        place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof place;
        // The port is still 0 here, so the system picks a free one, and getsockname then tells
        // which.
        EXPECT_EQ(bind(_socket, reinterpret_cast<sockaddr*>(&place), size), 0);
        EXPECT_EQ(getsockname(_socket, reinterpret_cast<sockaddr*>(&place), &size), 0);
        address = "http://127.0.0.1:" + std::to_string(ntohs(place.sin_port));
        listen(_socket, 8);
        // Started last, when the socket listens and all members exist, since the thread uses them
        // at once.
        _thread = std::thread([this] { Serve(); });
    }
    ~TestServer() {
        // The order matters. The flag ends the waits and endless answers, and shutdown wakes the
        // blocked accept. The accepting thread is joined before the others because it alone adds
        // to _answers.
        _isEnding = true;
        shutdown(_socket, SHUT_RDWR);
        close(_socket);
        _thread.join();
        for (auto& thread : _answers) thread.join();
    }

    void Put(const std::string& path, File file) {
        const std::lock_guard lock(_mutex);
        _files[path] = std::move(file);
    }
    void Put(const std::string& path, const std::string& body) { Put(path, File{body}); }
    // What was asked since the last time, with headers and body.
    std::vector<std::string> Asked() {
        const std::lock_guard lock(_mutex);
        return std::exchange(_asked, {});
    }
    // Whoever gave up may have been quicker than the server.
    void WaitForRequests(size_t count) {
        // Counts what has come since the last call of Asked. The lock ends with the loop's body,
        // before the sleep, so answering threads can get in.
        for (size_t asked = 0; asked < count; usleep(1000)) {
            const std::lock_guard lock(_mutex);
            asked = _asked.size();
        }
    }

    std::string address;
    std::atomic<bool> wasCutOff = false;

private:
    // The whole answer, or half of it.
    std::string AnswerWithFile(const std::string& path, const std::string& asked, int& delayOfFile) {
        const std::lock_guard lock(_mutex);
        _asked.push_back(asked);
        const auto exact = _files.find(path);
        // An address with its query is tried first, then without: "/a?x=1" falls back to "/a".
        const auto found = exact == _files.end() ? _files.find(path.substr(0, path.find('?'))) : exact;
        // Empty means no such file; a file that is found has at least its head, even with an empty
        // body.
        if (found == _files.end()) return "";
        // These are references, so counting down cuts changes the stored file.
        auto& [body, headers, cuts, delay] = found->second;
        delayOfFile = delay;
        const std::string head = "HTTP/1.1 200 OK\r\n" + headers + "Content-Length: " + std::to_string(body.size());
        // With cuts at 2 the first two answers carry half the body and the third all of it. The
        // head names the full length each time, which lets the client notice.
        return head + "\r\n\r\n" + body.substr(0, cuts > 0 && cuts-- ? body.size() / 2 : body.npos);
    }
    void Serve() {
        // accept gives a negative number once the destructor has shut the socket, and the loop
        // ends.
        for (int line; (line = accept(_socket, nullptr, nullptr)) >= 0;)
            _answers.emplace_back([this, line] {
                Answer(line);
                close(line);
            });
    }
    void Answer(int line) {
        std::string asked(4000, '\0');
        // What a single recv brings, 4000 bytes at most, is taken as the whole request.
        const ssize_t length = recv(line, asked.data(), asked.size(), 0);
        if (length <= 0) return;  // it was given up
        asked.resize(size_t(length));
        const auto send = [&](const std::string& text) {
            // Without MSG_NOSIGNAL, writing to a client that has gone would raise SIGPIPE and by
            // default end the test program.
            if (::send(line, text.data(), text.size(), MSG_NOSIGNAL) < 0) wasCutOff = true;
        };
        const auto wait = [&](int milliseconds) {
            // Sleeps in slices of 10 ms, so the destructor needn't sit out the minute of
            // "/silent".
            for (; milliseconds > 0 && !_isEnding; milliseconds -= 10) usleep(10000);
        };
        // From the first slash to the next space: "GET /echo HTTP/1.1" gives "/echo".
        const std::string path = asked.substr(asked.find('/'), asked.find(' ', asked.find('/')) - asked.find('/'));
        int delay = 0;
        if (const std::string file = AnswerWithFile(path, asked, delay); !file.empty()) wait(delay), send(file);
        else if (path == "/echo") {
            std::string head = "HTTP/1.1 200 OK\r\nSet-Cookie: a\r\nset-cookie: b\r\nContent-Length: ";
            // The body is the request itself, so a test can see what was sent.
            send(head + std::to_string(asked.size()) + "\r\n\r\n" + asked);
        } else if (path == "/missing") send("HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\n\r\ngone");
        else if (path == "/date")
            send("HTTP/1.1 200 OK\r\nDate: Tue, 05 Mar 2024 10:00:00 GMT\r\nContent-Length: 0\r\n\r\n");
        else if (path == "/part") send("HTTP/1.1 206 Partial Content\r\nContent-Length: 4\r\n\r\npart");
        else if (path == "/away")
            send("HTTP/1.1 302 Found\r\nLocation: /echo\r\nX-First: 1\r\nContent-Length: 0\r\n\r\n");
        else if (path == "/file")
            send("HTTP/1.1 302 Found\r\nLocation: file:///etc/hostname\r\nContent-Length: 0\r\n\r\n");
        else if (path == "/round") send("HTTP/1.1 302 Found\r\nLocation: /round\r\nContent-Length: 0\r\n\r\n");
        else if (path == "/short") send("HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nshort");
        else if (path == "/slow") {
            // No length is given, so the body ends only when the connection closes, after ten
            // letters in about half a second.
            send("HTTP/1.1 200 OK\r\n\r\n");
            for (int i = 0; i < 10; ++i) wait(50), send("x");
        } else if (path == "/endless") {
            send("HTTP/1.1 200 OK\r\n\r\n");
            while (!wasCutOff && !_isEnding) wait(10), send("x");
        } else if (path == "/silent") wait(60000), send("HTTP/1.1 200 OK\r\n\r\n");
        else send("HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\n\r\n");
    }

    std::mutex _mutex;  // of what follows
    std::map<std::string, File> _files;
    std::vector<std::string> _asked;

    int _socket;
    std::thread _thread;
    std::vector<std::thread> _answers;
    // Atomic because the destructor sets it while answering threads read it without the mutex.
    std::atomic<bool> _isEnding = false;
};
