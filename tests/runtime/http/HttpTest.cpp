/*
 * Sends requests to a server of the fixture's own and to files, and checks answers, errors and
 * progress. The fixture starts the game before a test and stops it afterwards, since stepping the
 * game is what carries a request forward. Finish is the usual path: it sends, steps until the
 * request is done and returns the same request for the checks. Tests about the time in between
 * send and step by themselves.
 */
#include "runtime/http/Http.h"

#include <gtest/gtest.h>

#include "TestAssets.h"
#include "TestSaves.h"
#include "TestServer.h"
#include "runtime/core/Game.h"
#include "runtime/core/Text.h"

namespace {

struct HttpTest : testing::Test {
    HttpTest() { Game::Start(); }
    ~HttpTest() override { Game::Stop(); }
    // Gives up after 600 steps, so a request that hangs fails the test instead of blocking it. It
    // also takes a request that was sent before, as AskingAndPosting does.
    static HttpRequest& Finish(HttpRequest& request) {
        request.Send();
        for (int i = 0; i < 600 && !request.IsDone(); ++i) Game::Step();
        EXPECT_TRUE(request.IsDone());
        return request;
    }
    TestServer server;
};

TEST_F(HttpTest, AskingAndPosting) {
    auto get = Http::Get(server.address + "/echo");
    // The line break is dropped from the value, so both halves must arrive as one header line.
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
    // Pairs keep their order, b before a. A space becomes +, & becomes %26, ü its two UTF-8 bytes
    // in small hex digits, and ~ stays.
    EXPECT_TRUE(Finish(*post).Text().ends_with("\r\n\r\nb=1+%26+2&a=%c3%bc~"));
    // An escape with wrong digits, %zz, turns into a question mark, and one that is cut short, %4,
    // stays as written.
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
    auto endless = Http::Get(server.address + "/endless");
    endless->Send();
    // Counts the steps in which the progress changed, not the steps themselves, as many may pass
    // without new bytes.
    for (int steps = 0; steps < 3;) {
        const float last = endless->Progress();
        Game::Step();
        steps += endless->Progress() != last;
    }
    EXPECT_LT(endless->Progress(), 1);
    endless->Dispose();
    auto slow = Http::Get(server.address + "/slow");
    EXPECT_EQ(Finish(*slow).Bytes(), "xxxxxxxxxx");
    EXPECT_EQ(slow->Progress(), 1);
    auto silent = Http::Get(server.address + "/silent");
    silent->SetTimeLimit(0.3f);
    EXPECT_TRUE(Finish(*silent).Error());
}

TEST_F(HttpTest, ADroppedRequestClosesItsLine) {
    auto endless = Http::Get(server.address + "/endless");
    endless->Send();
    while (endless->Bytes().empty()) Game::Step();
    endless->Dispose();
    // Copied after Dispose, to show that nothing more is added while the server notices the closed
    // line.
    const std::string bytes = endless->Bytes();
    while (!server.wasCutOff) Game::Step();
    EXPECT_EQ(endless->Bytes(), bytes);
    EXPECT_FALSE(endless->IsDone());
}

TEST_F(HttpTest, FilesAreFoundByTheirAddress) {
    TestAssets assets;
    const TestSaves saves;
    // The name really contains %20, so the path of a file address must not be unescaped.
    Files::WriteText(saves.folder / "a%20b", "cached");
    assets.Write("streaming/x.json", "packaged");
    auto cached = Http::Get("file://" + (saves.folder / "a%20b").string());
    EXPECT_EQ(Finish(*cached).Text(), "cached");
    EXPECT_EQ(cached->Code(), 200);
    auto packaged = Http::Get("jar:file://" + Files::Package().string() + "!/assets/x.json");
    EXPECT_EQ(Finish(*packaged).Text(), "packaged");
    auto missing = Http::Get("file:///missing");
    EXPECT_TRUE(Finish(*missing).Error());
    // A failed request still hands out a texture, 8 pixels wide, so callers need no null check
    // here.
    EXPECT_EQ(missing->GetTexture()->Width(), 8);
    EXPECT_EQ(ToText(*Http::ParseDate("Sun, 06 Nov 1994 08:49:37 GMT")), "11/06/1994 08:49:37");
    EXPECT_FALSE(Http::ParseDate("yesterday"));
}

}  // namespace
