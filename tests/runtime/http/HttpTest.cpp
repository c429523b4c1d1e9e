#include "runtime/http/Http.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <thread>

#include "TestAssets.h"
#include "TestSaves.h"
#include "runtime/core/Game.h"
#include "runtime/core/Text.h"

namespace {

// A small server with bad manners: the address tells which.
class Server {
public:
    Server() : _socket(socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in place{};
        place.sin_family = AF_INET;
        place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof place;
        EXPECT_EQ(bind(_socket, reinterpret_cast<sockaddr*>(&place), size), 0);
        EXPECT_EQ(getsockname(_socket, reinterpret_cast<sockaddr*>(&place), &size), 0);
        address = "http://127.0.0.1:" + std::to_string(ntohs(place.sin_port));
        listen(_socket, 8);
        _thread = std::thread([this] { Serve(); });
    }
    ~Server() {
        _isEnding = true;
        shutdown(_socket, SHUT_RDWR);
        close(_socket);
        _thread.join();
        for (auto& thread : _answers) thread.join();
    }

    std::string address;
    std::atomic<bool> wasCutOff = false;

private:
    void Serve() {
        for (int line; (line = accept(_socket, nullptr, nullptr)) >= 0;)
            _answers.emplace_back([this, line] {
                Answer(line);
                close(line);
            });
    }
    void Answer(int line) {
        std::string asked(4000, '\0');
        const ssize_t length = recv(line, asked.data(), asked.size(), 0);
        asked.resize(size_t(std::max<ssize_t>(length, 0)));
        const auto send = [&](const std::string& text) {
            if (::send(line, text.data(), text.size(), MSG_NOSIGNAL) < 0) wasCutOff = true;
        };
        const auto wait = [&](int milliseconds) {
            for (; milliseconds > 0 && !_isEnding; milliseconds -= 10) usleep(10000);
        };
        const std::string path = asked.substr(asked.find('/'), asked.find(' ', asked.find('/')) - asked.find('/'));
        if (path == "/echo") {
            std::string head = "HTTP/1.1 200 OK\r\nSet-Cookie: a\r\nset-cookie: b\r\nContent-Length: ";
            send(head + std::to_string(asked.size()) + "\r\n\r\n" + asked);
        } else if (path == "/missing") send("HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\n\r\ngone");
        else if (path == "/part") send("HTTP/1.1 206 Partial Content\r\nContent-Length: 4\r\n\r\npart");
        else if (path == "/away")
            send("HTTP/1.1 302 Found\r\nLocation: /echo\r\nX-First: 1\r\nContent-Length: 0\r\n\r\n");
        else if (path == "/file")
            send("HTTP/1.1 302 Found\r\nLocation: file:///etc/hostname\r\nContent-Length: 0\r\n\r\n");
        else if (path == "/round") send("HTTP/1.1 302 Found\r\nLocation: /round\r\nContent-Length: 0\r\n\r\n");
        else if (path == "/short") send("HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nshort");
        else if (path == "/slow") {
            send("HTTP/1.1 200 OK\r\n\r\n");
            for (int i = 0; i < 10; ++i) wait(50), send("x");
        } else if (path == "/silent") wait(5000), send("HTTP/1.1 200 OK\r\n\r\n");
    }

    int _socket;
    std::thread _thread;
    std::vector<std::thread> _answers;
    std::atomic<bool> _isEnding = false;
};

struct HttpTest : testing::Test {
    HttpTest() { Game::Start(); }
    ~HttpTest() override { Game::Stop(); }
    static HttpRequest& Finish(HttpRequest& request) {
        request.Send();
        for (int i = 0; i < 600 && !request.IsDone(); ++i) Game::Step();
        EXPECT_TRUE(request.IsDone());
        return request;
    }
    Server server;
};

TEST_F(HttpTest, AskingAndPosting) {
    auto get = Http::Get(server.address + "/echo");
    get->SetHeader("X-Ship", "Bess\r\nX-Forged: 1");
    get->Send();
    EXPECT_FALSE(get->IsDone());
    Finish(*get);
    EXPECT_EQ(get->Error(), std::nullopt);
    EXPECT_EQ(get->Code(), 200);
    EXPECT_NE(get->Text().find("X-Ship: BessX-Forged: 1\r\n"), std::string::npos);
    EXPECT_EQ(get->Header("SET-COOKIE"), "a");
    EXPECT_EQ(get->Headers().size(), 3u);
    auto post = Http::PostForm(server.address + "/echo", {{"b", "1 & 2"}, {"a", "ü~"}});
    EXPECT_TRUE(Finish(*post).Text().ends_with("\r\n\r\nb=1+%26+2&a=%c3%bc~"));
    EXPECT_EQ(Http::Unescape("1+%26+2%C3%BC%zz%4"), "1 & 2ü?%4");
}

TEST_F(HttpTest, Failures) {
    const auto error = [&](const std::string& address) {
        auto request = Http::Get(address);
        return Finish(*request).Error().has_value();
    };
    EXPECT_TRUE(error(server.address + "/missing"));
    EXPECT_FALSE(error(server.address + "/part"));
    EXPECT_TRUE(error(server.address + "/round"));
    EXPECT_TRUE(error(server.address + "/file"));  // does not lead into the own machine
    EXPECT_TRUE(error(server.address + "/short"));
    EXPECT_TRUE(error("http://127.0.0.1:1/"));
    EXPECT_TRUE(error("ftp://127.0.0.1/"));
    EXPECT_TRUE(error(""));
}

TEST_F(HttpTest, ASlowServerShowsProgressAndASilentOneTimesOut) {
    auto slow = Http::Get(server.address + "/slow");
    slow->Send();
    int steps = 0;
    float last = 0;
    for (int i = 0; i < 600 && !slow->IsDone(); ++i) {
        Game::Step();
        steps += std::exchange(last, slow->Progress()) != slow->Progress();
    }
    EXPECT_EQ(slow->Bytes(), "xxxxxxxxxx");
    EXPECT_GE(steps, 8);
    EXPECT_EQ(slow->Progress(), 1);
    auto silent = Http::Get(server.address + "/silent");
    silent->SetTimeLimit(0.3f);
    EXPECT_TRUE(Finish(*silent).Error());
}

TEST_F(HttpTest, ADroppedRequestClosesItsLine) {
    auto slow = Http::Get(server.address + "/slow");
    slow->Send();
    Game::RunFor(0.2f);
    slow->Dispose();
    const std::string bytes = slow->Bytes();
    usleep(300000);
    Game::RunFor(0.1f);
    EXPECT_EQ(slow->Bytes(), bytes);
    EXPECT_FALSE(slow->IsDone());
    EXPECT_TRUE(server.wasCutOff);
}

TEST_F(HttpTest, FilesAreFoundByTheirAddress) {
    TestAssets assets;
    const TestSaves saves;
    Files::WriteText(saves.folder / "a%20b", "cached");
    assets.Write("streaming/x.json", "packaged");
    auto cached = Http::Get("file://" + (saves.folder / "a%20b").string());
    EXPECT_EQ(Finish(*cached).Text(), "cached");
    EXPECT_EQ(cached->Code(), 200);
    auto packaged = Http::Get("jar:file://" + Files::Package().string() + "!/assets/x.json");
    EXPECT_EQ(Finish(*packaged).Text(), "packaged");
    auto missing = Http::Get("file:///missing");
    EXPECT_TRUE(Finish(*missing).Error());
    EXPECT_EQ(missing->GetTexture()->Width(), 8);
    EXPECT_EQ(ToText(*Http::ParseDate("Sun, 06 Nov 1994 08:49:37 GMT")), "11/06/1994 08:49:37");
    EXPECT_FALSE(Http::ParseDate("yesterday"));
}

}  // namespace
