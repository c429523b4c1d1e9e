/*
 * Checks how files are fetched, kept and given up, in what order queued requests go out, and how
 * addresses are put together. The download tests fill a server of their own, and Fetch leads a
 * request through GlobalDownloadQueue, stepping the game until the queue is empty. It returns the
 * body or the final status as one string, so success and failure are compared alike. What the
 * server was asked is counted with Asked, which starts from nothing after each call, so the order
 * of those calls matters. The queue tests need no server, as their requests only note that they
 * were sent.
 */
#include <gmock/gmock.h>

#include "Messages.h"
#include "TestSaves.h"
#include "TestServer.h"
#include "online/UrlBuilder.h"
#include "online/WebRequestQueue.h"
#include "runtime/core/Text.h"
#include "runtime/core/Time.h"

using namespace TovakEngine;
using testing::ElementsAre;

namespace {

// The saves and the server are members, so they exist before the body of the constructor starts
// the game. Each test gets new ones, and no copy of a file outlives its test.
struct DownloadTest : testing::Test {
    DownloadTest() { Game::Start(); }

    // Its text, or how it failed.
    template <class Request = DownloadRequest>
    std::string Fetch(const std::string& path, const std::function<void(DownloadRequest&)>& prepare = nullptr) {
        auto request = std::make_shared<Request>();
        // The address is set first, so that prepare may change whatever it likes before the
        // request is queued.
        request->requestUrl(server.address + path);
        if (prepare) prepare(*request);
        // Both callbacks write into one list: a request has to end exactly once, either way. The
        // loop stops after 3000 steps, so one that never ends fails the test and does not block
        // it.
        std::vector<std::string> ends;
        request->onSuccessCallBack.Add([&](DownloadRequest& r) { ends.push_back(*r._pResponseString()); });
        request->onFailCallback.Add([&](DownloadRequest& r) { ends.push_back(ToText(r._pCurrentStatus())); });
        GlobalDownloadQueue::Download(request);
        for (int i = 0; i < 3000 && !GlobalDownloadQueue::IsAllDownloadsEnded(); ++i) Game::Step();
        EXPECT_EQ(ends.size(), 1u);
        return ends.empty() ? "" : ends.front();
    }
    // Where the copy of a file lies, for tests that look for it or stand in its way.
    std::string CopyOf(const std::string& path) const {
        return saves.folder / DownloadRequest::GenerateFileNameFromURL(server.address + path);
    }

    const TestSaves saves;
    TestServer server;
};

TEST_F(DownloadTest, ACopyLivesAsLongAsItsHeadersAllow) {
    const auto now = [] { return ToText(DateTime::UtcNow(), "ddd, dd MMM yyyy HH:mm:ss 'GMT'"); };
    // Fetches a file, changes it on the server and fetches it again: "second" means that the
    // server was asked, "first" that the copy served. The running number gives each call a new
    // path, so no copy from an earlier case disturbs.
    const auto isAskedAgain = [&](const std::string& headers) {
        static int number = 0;
        const std::string path = Format("/{0}.txt", ++number);
        server.Put(path, {"first", headers});
        EXPECT_EQ(Fetch(path), "first");
        server.Put(path, "second");
        return Fetch(path) == "second";
    };
    // The odd header with its quotes, comma and colon must not confuse the reading of the others.
    // The text ends within Cache-Control, which each case completes.
    const std::string fresh = "ETag: \"a\"\r\nDate: " + now() + "\r\nX-Odd: \"b\", \"c\":\r\nCache-Control: ";
    // Without a Cache-Control header the copy does not age.
    EXPECT_FALSE(isAskedAgain("ETag: \"a\"\r\n"));
    EXPECT_FALSE(isAskedAgain(fresh + "public, max-age=300, must-revalidate\r\n"));
    // Of no-cache and max-age the later one counts: here the 300 seconds, in the next case
    // no-cache.
    EXPECT_FALSE(isAskedAgain(fresh + "no-cache, max-age=300\r\n"));
    EXPECT_TRUE(isAskedAgain(fresh + "max-age=300, no-cache\r\n"));
    // An age that is no number gives the copy no time at all.
    EXPECT_TRUE(isAskedAgain(fresh + "max-age=soon\r\n"));
    // The 300 seconds run from the server's Date and not from the moment of writing, so this copy
    // is too old at once.
    EXPECT_TRUE(isAskedAgain("Date: Tue, 05 Mar 2024 10:00:00 GMT\r\nCache-Control: max-age=300\r\n"));
    // Signs other than letters and digits become an underscore, and a run of them only one: "://"
    // gives a single "_".
    EXPECT_EQ(DownloadRequest::GenerateFileNameFromURL("http://server/dir/file.json?v=2&w=3"),
              "http_server_dir_file_json_v_2_w_3");
}

TEST_F(DownloadTest, ACutLineIsTriedAgain) {
    // The 3 is the number of answers that are cut. The first request and two more fail, the fourth
    // brings all of it. With 4 cuts the tries are used up.
    server.Put("/a.txt", {"all of it", "", 3});
    EXPECT_EQ(Fetch("/a.txt"), "all of it");
    EXPECT_EQ(server.Asked().size(), 4u);
    server.Put("/b.txt", {"all of it", "", 4});
    EXPECT_EQ(Fetch("/b.txt"), "FAILED");
}

// A copy is good for ever when the server says nothing else: what is not whole or not good must never become one.
TEST_F(DownloadTest, OnlyAGoodFileReplacesTheCopy) {
    // Passes over the copy, so that the server is asked although one may exist.
    const auto fromServer = [](DownloadRequest& r) { r.doLocalDownload = false; };
    EXPECT_EQ(Fetch("/part", fromServer), "FAILED");
    EXPECT_EQ(Fetch("/missing", fromServer), "FAILED");
    EXPECT_FALSE(Files::ReadBytes(CopyOf("/part")) || Files::ReadBytes(CopyOf("/missing")));
    server.Put("/a.txt", "good");
    EXPECT_EQ(Fetch("/a.txt"), "good");
    server.Put("/a.txt", "bad");
    EXPECT_EQ(Fetch("/a.txt",
                    [](DownloadRequest& r) {
                        r.doLocalDownload = false;
                        r._pIsGoodBody = [](std::string_view body) { return body == "good"; };
                    }),
              "FAILED");
    // One byte more than the limit of 99999 set below.
    server.Put("/a.txt", std::string(100000, 'x'));
    EXPECT_EQ(Fetch("/a.txt",
                    [](DownloadRequest& r) {
                        r.doLocalDownload = false;
                        r._largestBody = 99999;
                    }),
              "FAILED");
    // Neither the refused body nor the one that was too large has touched the copy.
    EXPECT_EQ(Fetch<DownloadRequest_LocalOnly>("/a.txt"), "good");

    std::filesystem::create_directory(CopyOf("/b.txt"));  // nothing can be written there
    server.Put("/b.txt", "good");
    // Empties the list, so that the count below is of /b.txt alone.
    server.Asked();
    const Messages messages;
    // A copy that can't be written ends as ERROR, not FAILED. Another try would not help, hence
    // one request and one message.
    EXPECT_EQ(Fetch("/b.txt"), "ERROR");
    EXPECT_EQ(server.Asked().size(), 1u);
    EXPECT_EQ(messages.problems.size(), 1u);
}

TEST_F(DownloadTest, EachKindKeepsToItsPlaces) {
    server.Put("/a.txt", "news");
    EXPECT_EQ(Fetch<DownloadRequest_LocalOnly>("/a.txt"), "FAILED");
    EXPECT_TRUE(server.Asked().empty());
    EXPECT_EQ(Fetch<DownloadRequest_RemoteOnly>("/a.txt"), "news");
    // RemoteOnly has left no copy behind; only the kind with caching in the next line does.
    EXPECT_EQ(Fetch<DownloadRequest_LocalOnly>("/a.txt"), "FAILED");
    EXPECT_EQ(Fetch<DownloadRequest_RemoteWCaching>("/a.txt"), "news");
    EXPECT_EQ(Fetch<DownloadRequest_LocalOnly>("/a.txt"), "news");
    // /echo answers with the request itself, so what follows the empty line is the body that was
    // sent.
    const auto post = [](DownloadRequest& r) { r._postData = "{\"a\":1}"; };
    EXPECT_TRUE(Fetch<DownloadRequest_RemoteOnly>("/echo", post).ends_with("\r\n\r\n{\"a\":1}"));
    EXPECT_TRUE(Fetch<DownloadRequest_RemoteOnly>("/echo", [&](DownloadRequest& r) {
                    post(r);
                    // Form data goes before _postData when both are set. Spaces become "+", "&"
                    // becomes "%26", and an empty value keeps its "b=".
                    r.formData = {{"a", "1 & 2"}, {"b", ""}};
                }).ends_with("\r\n\r\na=1+%26+2&b="));
}

TEST_F(DownloadTest, OneThatIsCancelledOnItsWayStillAnswers) {
    server.Put("/a.txt", "news");
    std::string answer;
    auto request = std::make_shared<DownloadRequest_RemoteOnly>();
    request->requestUrl(server.address + "/a.txt");
    request->onSuccessCallBack.Add([&](DownloadRequest& r) { answer = *r._pResponseString(); });
    const int id = GlobalDownloadQueue::DownloadNow(request);
    // The test gives up its own hold, so the request has to be kept alive elsewhere until the
    // answer comes.
    request.reset();
    GlobalDownloadQueue::CancelDownload(id);
    // The queue no longer counts it right after the cancelling, yet the answer on its way is still
    // delivered.
    EXPECT_TRUE(GlobalDownloadQueue::IsAllDownloadsEnded());
    for (int i = 0; i < 600 && answer.empty(); ++i) Game::Step();
    EXPECT_EQ(answer, "news");
}

TEST_F(DownloadTest, ASilentServerIsGivenUp) {
    const double start = Time::RealNow();
    const auto hurry = [](DownloadRequest& r) {
        // This limit holds for each try: four tries of 0.2 seconds make the 0.8 that are measured
        // below.
        r._requestTimeout = 0.2f;
        r.onFailCallback.Add([](DownloadRequest& r) { EXPECT_EQ(r._pErrorString(), "Download request timed out"); });
    };
    EXPECT_EQ(Fetch("/silent", hurry), "FAILED");
    server.WaitForRequests(4);
    EXPECT_EQ(server.Asked().size(), 4u);
    EXPECT_GT(Time::RealNow() - start, 0.8);
    // Bytes that trickle in for ever are given up, too, where somebody waits.
    EXPECT_EQ(Fetch("/endless", [](DownloadRequest& r) { r._totalTimeout = 0.2f; }), "FAILED");
    // When the total time is over there is no other try.
    EXPECT_EQ(server.Asked().size(), 1u);
}

// ---- the queue ----

struct Asked : IWebRequest {
    Asked(std::string name, std::vector<std::string>& sent) : name(std::move(name)), sent(sent) {}
    // Nothing goes out. The request counts as under way until the test calls End, which plays the
    // answer.
    void Send() override { sent.push_back(name); }
    std::string Kind() const override { return "Asked"; }
    void End() { _pOnResult.Take()(); }
    std::string name;
    std::vector<std::string>& sent;
};

TEST(WebRequestQueueTest, OneAfterAnotherInTheOrderWanted) {
    std::vector<std::string> sent;
    const auto make = [&](const std::string& name) { return std::make_shared<Asked>(name, sent); };
    const auto a = make("a"), b = make("b"), c = make("c"), d = make("d");
    WebRequestQueue queue("test");
    queue.SendRequest(a, "group");
    queue.SendRequest(b, "group");
    queue.Pump();
    // c goes ahead of the waiting b, but still waits for a. d is sent at once, beside a.
    queue.SendRequestNext(c);
    queue.SendRequestNow(d);
    EXPECT_THAT(sent, ElementsAre("a", "d"));
    EXPECT_FALSE(queue.IsAllResponsesReceived("group"));
    d->End();
    // d has ended, but a is still under way, so nothing new may go.
    queue.Pump();
    a->End();
    BooleanStateRequests::Context first, second;
    queue.PauseRequests(true, first);
    queue.PauseRequests(true, second);
    // Each context holds its own pause. With the first one lifted the second still stops the
    // queue, though a has ended and c could go.
    queue.PauseRequests(false, first);
    queue.Pump();
    EXPECT_THAT(sent, ElementsAre("a", "d"));
    queue.PauseRequests(false, second);
    queue.Pump();
    EXPECT_THAT(sent, ElementsAre("a", "d", "c"));
    // b was still waiting and is dropped, so the last Pump finds nothing to send.
    queue.CancelRequests("group");
    EXPECT_TRUE(queue.IsAllResponsesReceived("group"));
    c->End();
    queue.Pump();
    EXPECT_THAT(sent, ElementsAre("a", "d", "c"));
    EXPECT_TRUE(queue.IsAllResponsesReceived());
}

TEST(UrlBuilderTest, PartsStandInTheirOrder) {
    UrlBuilder url;
    url.AppendScheme("http").AppendAuthority("server", "u", 8080).AppendPath("a/b").AppendPath("/c");
    // The slash between "a/b" and "/c" is not doubled. The last argument decides whether a value
    // is escaped: "a&b" becomes "a%26b".
    EXPECT_EQ(url.AppendQuery("x", "1", false).AppendQuery("y", "a&b", true).ToString(),
              "http://u@server:8080/a/b/c?x=1&y=a%26b");
    // After the query no path can follow.
    EXPECT_THROW(url.AppendPath("d"), std::logic_error);
    EXPECT_EQ(UrlBuilder(url.ToString()).AppendQuery("z", "", false).ToString(), url.ToString() + "&z=");
    EXPECT_EQ(UrlBuilder("http://server").AppendPath("p").ToString(), "http://server/p");
    EXPECT_THROW(UrlBuilder("/a"), std::logic_error);
}

}  // namespace
