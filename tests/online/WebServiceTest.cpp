/*
 * Sends save data to a test server and reads the answers back, then scrambles and unscrambles
 * texts. The fixture's helpers each store an answer under a path, start one request and step the
 * game until the callback has written a text, so a whole exchange is compared as one string. The
 * server also keeps the requests, which lets a test check what was sent as well as what came back.
 * Each test writes data/OnlineSettings.json before its first call, as that file decides whether
 * there is an address to ask.
 */
#include <gmock/gmock.h>

#include "Messages.h"
#include "TestAssets.h"
#include "TestSaves.h"
#include "TestServer.h"
#include "online/BasicEncryption.h"
#include "online/FormDataEncryption.h"
#include "online/GameDataDatabaseFacade.h"
#include "online/WebRequestQueue.h"
#include "persistence/UserTrackingFacade.h"
#include "runtime/core/Text.h"
#include "runtime/core/Time.h"

using namespace TovakEngine;
using GDDB::GameDataDatabaseFacade;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// The members are built before the constructor's body runs, so the game starts with assets, saves
// and server in place.
struct WebServiceTest : testing::Test {
    WebServiceTest() { Game::Start(); }

    void UseServer() const {
        // The raw text stops right before the address, so the quote that closes the JSON value
        // comes from the last piece.
        assets.Write("data/OnlineSettings.json",
                     R"({ "OnlineSettings": { "_gameDataServer": ")" + server.address + "\" } }");
    }
    // What came back, when the server answers so.
    std::string Upload(const std::string& answer) {
        server.Put("/gamedata.php", answer);
        std::string result;
        // The data holds an equals sign, a space, an ampersand and quotes, because each of them
        // would break the form if it went out unescaped.
        SaveDataServer::Get().UploadSaveData(
            std::nullopt, "coins=1 & \"more\"", 3, "saves", "",
            [&](bool success, int row) { result = ToText(success) + " " + ToText(row); });
        return Await(result);
    }
    std::string Search(const std::string& answer) {
        server.Put("/getGamedata.php", answer);
        std::string result;
        SaveDataServer::Get().SearchSaveData(
            3, "", "anne & bess", "saves", "", 1, 0, [&](const SaveDataServer::Rows& rows, int page, int total) {
                // -1 stands for no rows at all, which is not the same as an empty list: a refused
                // answer gives "-1 -1 -1", an empty result "0 0 0".
                result = Format("{0} {1} {2}", rows ? int(rows->size()) : -1, page, total);
            });
        return Await(result);
    }
    std::string Download(const std::string& answer) {
        server.Put("/getGamedata.php", answer);
        std::string result;
        SaveDataServer::Get().DownloadSaveData(42, [&](bool success, int row, const SaveText& data, int version) {
            result = Format("{0} {1} {2} {3}", success, row, data.value_or("none"), version);
        });
        return Await(result);
    }
    // The text is taken by reference because the callback fills it while the frames run here. If
    // nothing has come after 600 steps the empty text goes back, so a lost answer fails the
    // comparison and does not hang the test.
    static std::string Await(const std::string& result) {
        for (int i = 0; i < 600 && result.empty(); ++i) Game::Step();
        return result;
    }

    TestAssets assets;
    const TestSaves saves;
    TestServer server;
    Messages messages;
};

TEST_F(WebServiceTest, RowsGoThereAndComeBack) {
    UseServer();
    UserTrackingFacade::SetAppSpecificUserID("anne");
    EXPECT_EQ(Upload(R"({ "id": 42 })"), "True 42");
    const std::string form = server.Asked().at(0);
    EXPECT_TRUE(form.starts_with("POST "));
    EXPECT_THAT(form, HasSubstr("platform=Android&editor=0&deviceID="));
    EXPECT_TRUE(
        form.ends_with("&userID=anne&gameSystemID=saves&tag=&save_data_version=3&json=coins%3d1+%26+%22more%22"));
    // The id counts as a number or as text. An answer without an id is still a success, with -1
    // for the row.
    EXPECT_EQ(Upload(R"({ "id": "42" })"), "True 42");
    EXPECT_EQ(Upload("{}"), "True -1");

    // Asking empties the list, so at(0) below is the search and not one of the uploads.
    server.Asked();
    EXPECT_EQ(Search(R"({ "totalResultCount": 0 })"), "0 0 0");
    EXPECT_THAT(server.Asked().at(0), HasSubstr("?projectID=KOLVEN&userID=anne+%26+bess&gameSystemID=saves&"
                                                "save_data_version=3&resultsPerPage=1&pageIdx=0 "));
    // Two of the four entries count: 5 is no object and the third reports an error. The total
    // stays the 9 that the server gave.
    EXPECT_EQ(Search(R"({ "totalResultCount": 9, "gamedata": [ { "id": 1 }, 5, { "error": "x" }, { "id": 2 } ] })"),
              "2 0 9");

    // What was saved comes back letter for letter.
    EXPECT_EQ(
        Download(
            R"({ "id": 42, "save_data_version": "3", "json": "{\"a\":\"x\\ny\"}", "dateCreated": "2024-03-05 10:00:00" })"),
        R"(True 42 {"a":"x\ny"} 3)");
    // The second search is still in the list, so the download is the last request and not the
    // first.
    EXPECT_THAT(server.Asked().back(), HasSubstr("/getGamedata.php?id=42 "));
}

TEST_F(WebServiceTest, ABadAnswerIsAFailure) {
    UseServer();
    // The answers fail at different depths: no JSON, JSON that is no object, and an object that
    // reports an error. The callback has to come in each case, or Await would return an empty
    // text.
    for (const char* answer : {"<html>", "[]", R"({ "error": "closed" })"}) {
        EXPECT_EQ(Upload(answer), "False -1");
        EXPECT_EQ(Search(answer), "-1 -1 -1");
        EXPECT_EQ(Download(answer), "False -1 none -1");
    }
}

TEST_F(WebServiceTest, WithoutAnAddressNobodyIsAsked) {
    assets.Write("data/OnlineSettings.json", R"({ "OnlineSettings": {} })");
    // The three results stand here without a gap: "False -1", "-1 -1 -1" and "False -1 none -1".
    // The callbacks come although no request goes out.
    EXPECT_EQ(Upload("{}") + Search("{}") + Download("{}"), "False -1-1 -1 -1False -1 none -1");
    EXPECT_TRUE(server.Asked().empty());
}

// ---- scrambling ----

TEST_F(WebServiceTest, ScrambledTextsComeBack) {
    assets.Write("data/OnlineSettings.json", R"({ "OnlineSettings": {} })");
    // The size is no fixed multiple of the length: three letters take 16 and not 15, so the length
    // of a text cannot be had by dividing.
    EXPECT_EQ(BasicEncryption::EncryptImmediateFast("a").size(), 5u);
    EXPECT_EQ(BasicEncryption::EncryptImmediateFast("ab").size(), 10u);
    EXPECT_EQ(BasicEncryption::EncryptImmediateFast("abc").size(), 16u);
    std::string longText;
    // U+FF5E is 65374, and with a place above 161 added the sum passes 65535, the most that four
    // hexadecimal digits hold.
    for (int i = 0; i < 9000; ++i) longText += "\uFF5E";  // its number and place together need a fifth digit
    for (const std::string& text : {std::string(), std::string("Ahoy, 船長 🏴"), longText}) {
        const std::string scrambled = BasicEncryption::EncryptImmediateFast(text);
        // These are sixteen different letters, and a scrambled text may hold nothing else.
        EXPECT_EQ(scrambled.find_first_not_of("qwmzxnvbkdhgjfly"), std::string::npos);
        EXPECT_TRUE(BasicEncryption::DecryptImmediateFast(scrambled) == text);
    }
    // The same text comes out differently each time, so scrambled texts cannot be compared with
    // each other; unscramble them first.
    EXPECT_NE(BasicEncryption::EncryptImmediateFast("a longer text"),
              BasicEncryption::EncryptImmediateFast("a longer text"));
    constexpr const char* Other = "abcdefghijklmnop";
    // Another key has to be given in both directions.
    EXPECT_EQ(BasicEncryption::DecryptImmediateFast(BasicEncryption::EncryptImmediateFast("x", Other), Other), "x");
    // A text that was not scrambled gives an empty one. An empty text comes back empty too, so the
    // result alone does not tell the two apart.
    EXPECT_EQ(BasicEncryption::DecryptImmediateFast("no such text!"), "");
    // Fifteen letters are too few and seventeen too many; sixteen are refused as well if one is a
    // capital or occurs twice.
    for (const char* key : {"", "abcdefghijklmno", "abcdefghijklmnopq", "Abcdefghijklmnop", "aacdefghijklmnop"})
        EXPECT_FALSE(BasicEncryption::IsEncryptionKeyValid(key)) << key;
}

TEST_F(WebServiceTest, MarkedFieldsArePackedAndUnpacked) {
    assets.Write("data/OnlineSettings.json", R"({ "OnlineSettings": {} })");
    const auto text = [](const FormData& form) {
        std::string all;
        for (const FormDataEntry& entry : form) all += entry.key + "=" + entry.value + ";";
        return all;
    };
    FormData form{{"a", "1 & 2", true}, {"plain", "x"}, {"b", "2", true}};
    // The marked entries leave the form, are joined as key=value& with their values escaped, and
    // come back as one scrambled entry at the end: three entries become two.
    FormDataEncryption::EncryptImmediate(form, "", "data");
    ASSERT_EQ(form.size(), 2u);
    EXPECT_EQ(form[1].key, "data");
    EXPECT_EQ(BasicEncryption::DecryptImmediateFast(form[1].value), "a=1+%26+2&b=2&");
    // Unpacked entries are added at the end, so a, plain, b has become plain, a, b. Nothing may
    // rely on the old order.
    FormDataEncryption::DecryptImmediate(form, "", "data");
    EXPECT_EQ(text(form), "plain=x;a=1 & 2;b=2;");
    FormDataEncryption::EncryptImmediate(form);
    EXPECT_TRUE(text(form).starts_with("plain=x;"));
    FormDataEncryption::DecryptImmediate(form);
    EXPECT_EQ(text(form), "plain=x;a=1 & 2;b=2;");
}

// Two forms at once: the busy scrambler must not hand the plain text of the second one back.
TEST_F(WebServiceTest, LongFieldsAreScrambledOverSeveralFramesOrAtOnce) {
    assets.Write("data/OnlineSettings.json", R"({ "OnlineSettings": {} })");
    const std::string value(401, 'v');
    std::vector<int> frames;
    for (int i = 0; i < 2; ++i) {
        const auto request = std::make_shared<DownloadRequest>();
        request->formData = {{"plain", value}, {"key", value, true}};
        // The frame number is taken when the callback is made, so each form counts from its own
        // start. The rest is captured by reference and has to live until RunFor below is over.
        FormDataEncryption::Encrypt(request, [&, begin = Time::Frame()](const FormDataEncryption::Request& done) {
            frames.push_back(int(Time::Frame() - begin));
            EXPECT_EQ(done->formData[0].value, value);
            // Here the entry keeps its place, and key and value are scrambled one by one, unlike
            // EncryptImmediate, which packs the marked entries into one.
            EXPECT_EQ(BasicEncryption::DecryptImmediateFast(done->formData[1].key), "key");
            EXPECT_EQ(BasicEncryption::DecryptImmediateFast(done->formData[1].value), value);
        });
    }
    Game::RunFor(0.2f);
    // In the order of finishing: one form is ready in the frame it was handed in, the other three
    // frames later.
    EXPECT_THAT(frames, ElementsAre(0, 3));
    std::string answer;
    BasicEncryption::Instance()->decrypt(BasicEncryption::EncryptImmediateFast(value),
                                         [&](const std::string& text) { answer = text; });
    Game::RunFor(0.2f);
    EXPECT_EQ(answer, value);
    EXPECT_THAT(messages.problems, ElementsAre());
}

}  // namespace
