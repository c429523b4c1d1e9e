/*
 * Exercises a save backend that keeps the signed-in user's entries in a remote store and, when
 * built with `true`, also in a copy on the device. Loads and saves report into one string, so
 * their order and outcome are checked together. With answersAtOnce off a transfer stays open until
 * Answer, which lets a test change entries, users or the store in between. A backend built anew on
 * the same sign-in stands for a later run or another device. The last test replaces the cloud with
 * a server that keeps rows.
 */
#include <gtest/gtest.h>

#include "FakeCloud.h"
#include "TestSaves.h"
#include "persistence/SaveDataBackend_GameDataDatabase.h"

using namespace TovakEngine;
using Result = SaveDataBackend_RemoteSaveSerializedBase::ELoadSaveResult;

namespace {

struct RemoteBackendTest : testing::Test {
    TestSaves saves;
    FakeSignIn signIn;
    FakeCloud cloud{&signIn};
    std::string results;

    // Gives a callback that appends the name and the outcome, such as `a+ ` or `b- `. The
    // std::string is needed, as a char added to a literal would only move a pointer.
    DOnLoadSaveResult Note(char name) {
        return [this, name](bool success) { results += name + std::string(success ? "+ " : "- "); };
    }
};

TEST_F(RemoteBackendTest, OneTransferAtATimeServesAllRequests) {
    signIn.SignIn("anne");
    cloud.answersAtOnce = false;
    cloud.Load(Note('a')), cloud.Load(Note('b'));
    cloud.Answer();
    EXPECT_EQ(results, "a+ b+ ");
    cloud.SetInt("coins", 1);
    cloud.Save(Note('c')), cloud.Save(Note('d')), cloud.Load(Note('f'));
    cloud.SetInt("coins", 2);
    // This ends the first save, but neither c nor d is reported before the second. That makes the
    // four transfers counted below: one load for a and b, two saves, one load for f.
    cloud.Answer();
    EXPECT_EQ(results, "a+ b+ ");
    cloud.Answer();
    EXPECT_EQ(results, "a+ b+ c+ d+ ");
    EXPECT_EQ(cloud.stored["anne"], "SaveDataBuffer:SIMPLE:coins=INT~2");
    cloud.Answer();
    EXPECT_EQ(results, "a+ b+ c+ d+ f+ ");
    EXPECT_EQ(cloud.numLoads + cloud.numSaves, 4);
    // What is saved while the store is read again is newer.
    cloud.Load(Note('g'));
    cloud.SetInt("coins", 3);
    cloud.Save(Note('h'));
    // The first answer ends the read, which found 2 in the store; it must not replace the 3 set
    // meanwhile, which the second answer writes.
    cloud.Answer(), cloud.Answer();
    EXPECT_EQ(results, "a+ b+ c+ d+ f+ g+ h+ ");
    EXPECT_EQ(cloud.stored["anne"], "SaveDataBuffer:SIMPLE:coins=INT~3");
}

TEST_F(RemoteBackendTest, NothingIsSavedOverWhatWasNotRead) {
    signIn.SignIn("anne");
    const std::string text = cloud.stored["anne"] = "SaveDataBuffer:SIMPLE:coins=INT~9000";
    cloud.SetInt("coins", 1);
    cloud.Save(Note('a'));
    cloud.fails = true;
    cloud.Load(Note('b')), cloud.Save(Note('c'));
    cloud.fails = false;
    cloud.stored["anne"] = "damaged";
    // Unreadable text counts as not read, so e fails too and the store keeps what it has.
    cloud.Load(Note('d')), cloud.Save(Note('e'));
    EXPECT_EQ(results, "a- b- c- d- e- ");
    EXPECT_EQ(cloud.stored["anne"], "damaged");
    // The app closes while the save is still being read.
    cloud.stored["anne"] = text;
    cloud.answersAtOnce = false;
    // g is asked before any read has succeeded, so it fails although f succeeds, and the 1 set
    // above gives way to the stored 9000. In the test before, h was accepted during a read because
    // an earlier one had succeeded.
    cloud.Load(Note('f')), cloud.Save(Note('g'));
    cloud.Answer();
    EXPECT_EQ(results, "a- b- c- d- e- f+ g- ");
    EXPECT_EQ(cloud.stored["anne"], text);
    EXPECT_EQ(cloud.GetInt("coins"), 9000);
}

TEST_F(RemoteBackendTest, UsersNeverSeeEachOthersEntries) {
    // Without a user the load waits and starts no transfer; signing in sets it off.
    cloud.Load(Note('a'));
    EXPECT_EQ(cloud.numLoads, 0);
    signIn.SignIn("anne");
    EXPECT_EQ(results, "a+ ");
    cloud.SetInt("coins", 5);
    cloud.answersAtOnce = false;
    cloud.Save(Note('b')), cloud.Save(Note('c'));
    signIn.SignIn("bess");
    EXPECT_EQ(results, "a+ b- c- ");
    EXPECT_FALSE(cloud.HasKey("coins"));
    cloud.Load(Note('d'));
    // The first answer belongs to anne's save that was left open, the second to bess's load.
    cloud.Answer(), cloud.Answer();
    EXPECT_EQ(results, "a+ b- c- d+ ");
    EXPECT_FALSE(cloud.stored.contains("bess"));
    // A load for the one does not fill the other's buffer.
    cloud.Load(Note('e'));
    signIn.SignIn("anne");
    EXPECT_EQ(results, "a+ b- c- d+ e- ");
    cloud.Load(Note('f'));
    cloud.Answer(), cloud.Answer();
    // The 5 comes back although b and c were told of a failure, so a false result does not prove
    // that nothing was stored.
    EXPECT_EQ(cloud.GetInt("coins"), 5);
}

TEST_F(RemoteBackendTest, ASaveThatReachedOnlyTheDeviceComesBack) {
    signIn.SignIn("anne");
    {
        FakeCloud first(&signIn, true);
        first.Load(Note('a'));
        first.SetInt("coins", 5);
        first.Save(Note('b'));
        first.fails = true;
        first.SetInt("coins", 6);
        // c succeeds while the cloud fails, because the copy on the device is enough here.
        first.Save(Note('c'));
    }
    for (const char* user : {"", "anne"}) {  // the next run begins before anybody has signed in
        signIn.user = user;
        FakeCloud next(&signIn, true);
        next.stored["anne"] = "SaveDataBuffer:SIMPLE:coins=INT~5";
        next.HasKey("coins");
        signIn.SignIn("anne");
        // True for the empty name: the first round loads from the device alone, the second against
        // a cloud with the older 5. Both must find 6, and the second writes it back.
        next.fails = *user == 0;
        next.Load(Note('d'));
        EXPECT_EQ(next.GetInt("coins"), 6);
        if (next.fails) continue;
        next.Save(Note('e'));
        EXPECT_EQ(next.stored["anne"], "SaveDataBuffer:SIMPLE:coins=INT~6");
    }
    EXPECT_EQ(results, "a+ b+ c+ d+ d+ e+ ");
    signIn.SignIn("bess");
    FakeCloud other(&signIn, true);
    other.fails = true;
    other.Load(Note('f'));
    EXPECT_EQ(results, "a+ b+ c+ d+ d+ e+ f- ");
    EXPECT_FALSE(other.HasKey("coins"));
    signIn.SignIn("anne");  // they take turns, far from any cloud
    other.Load(Note('g'));
    EXPECT_EQ(other.GetInt("coins"), 6);
}

TEST_F(RemoteBackendTest, WhatWaitsForASlowTransferIsOnTheDeviceAlready) {
    signIn.SignIn("anne");
    {
        FakeCloud first(&signIn, true);
        first.Load(Note('a'));
        first.answersAtOnce = false;
        for (const int coins : {5, 6}) {
            first.SetInt("coins", coins);
            // The 5 is on its way and the 6 waits when `first` is destroyed without an answer; the
            // copy must hold the 6 by then.
            first.Save(Note('b'));
        }
    }
    FakeCloud next(&signIn, true);
    next.stored["anne"] = "SaveDataBuffer:SIMPLE:coins=INT~5";
    next.Load(Note('c')), next.Save(Note('d'));
    EXPECT_EQ(next.stored["anne"], "SaveDataBuffer:SIMPLE:coins=INT~6");
}

TEST_F(RemoteBackendTest, UsersLeaveAndComeBackDuringASave) {
    for (const char* other : {"", "bess"}) {
        FakeCloud cloud(&signIn, true);
        signIn.SignIn("anne");
        cloud.Load(Note('a'));
        cloud.answersAtOnce = false;
        for (const int coins : {5, 6}) {
            cloud.SetInt("coins", coins);
            cloud.Save(Note('b'));
        }
        signIn.SignIn(other), signIn.SignIn("anne");
        // Only the save of the 5 is answered here, so the store may lag behind the copy, and the
        // load must still give 6.
        cloud.Answer();
        cloud.answersAtOnce = true;
        cloud.Load(Note('c'));
        EXPECT_EQ(cloud.GetInt("coins"), 6);

        cloud.answersAtOnce = false;
        cloud.Save(Note('d'));
        signIn.SignIn(other);
        // The answer for d arrives when anne has left. It must still mark her copy as stored, or
        // its 6 would win over the 90.
        cloud.Answer();
        cloud.answersAtOnce = true;
        cloud.stored["anne"] = "SaveDataBuffer:SIMPLE:coins=INT~90";  // she played on elsewhere
        signIn.SignIn("anne");
        cloud.Load(Note('e'));
        EXPECT_EQ(cloud.GetInt("coins"), 90);
    }
}

TEST_F(RemoteBackendTest, ASaveThatChangesNothingIsNoNewerThanWhatWasPlayedElsewhere) {
    signIn.SignIn("anne");
    FakeCloud cloud(&signIn, true);
    cloud.stored["anne"] = "SaveDataBuffer:SIMPLE:coins=INT~5";
    cloud.Load(Note('a'));
    cloud.fails = true;
    // Nothing was set since the load, so this failed transfer must not make the copy count as
    // newer; its 5 would hide the 90.
    cloud.Save(Note('b'));
    cloud.fails = false;
    cloud.stored["anne"] = "SaveDataBuffer:SIMPLE:coins=INT~90";
    cloud.Load(Note('c'));
    EXPECT_EQ(cloud.GetInt("coins"), 90);
    EXPECT_EQ(results, "a+ b+ c+ ");
}

TEST_F(RemoteBackendTest, AnEmptyOrDamagedStoreGetsTheCopyOfTheDevice) {
    signIn.SignIn("anne");
    const std::string good = "SaveDataBuffer:SIMPLE:coins=INT~5&name=STRING~Anne";
    const std::string cutOff = good.substr(0, good.size() - 2), zeros = cutOff + std::string(2, '\0');
    // The order matters: the whole text comes first and gives the device its copy. `cutOff` ends
    // in `An`, which still reads as a name, and `zeros` has the full length again.
    for (const std::string& text : {good, std::string(), std::string("damaged"), cutOff, zeros}) {
        FakeCloud cloud(&signIn, true);
        cloud.stored["anne"] = text;
        cloud.Load(Note('a'));
        EXPECT_EQ(cloud.GetInt("coins"), 5) << text;
        EXPECT_EQ(cloud.GetString("name"), "Anne") << text;
        cloud.Save(Note('b'));
        EXPECT_EQ(cloud.stored["anne"], good);
    }
    FakeCloud emptied(&signIn, true);  // on another device
    // A valid text without entries is a state of its own, unlike the empty text above, so the copy
    // must not bring the coins back.
    emptied.stored["anne"] = SaveDataBuffer("none").Serialize();
    emptied.Load(Note('c'));
    EXPECT_FALSE(emptied.HasKey("coins"));
}

// What can still be read may be newer than the copy.
TEST_F(RemoteBackendTest, BrokenEntriesOfTheStoreComeFromTheCopyOfTheDevice) {
    signIn.SignIn("anne");
    const std::string header = "SaveDataBuffer:SIMPLE:";
    using namespace std::string_literals;
    // The coins are spoilt in value, type, key or separator, or are listed but missing; the last
    // text spoils the cards instead. The `s` suffix keeps a literal from ending at its zero byte.
    for (const std::string& damaged :
         std::vector<std::string>{"coins=INT~x&name=STRING~Bess", "coins=IMT~6&name=STRING~Bess",
                                  "coins=INT~\0&name=STRING~Bess"s, "coin\0=INT~6&name=STRING~Bess"s,
                                  "coins<INT~6&name=STRING~Bess", "coins=INT~6'name=STRING~Bess&name=STRING~Bess",
                                  "coinc=INT~6&name=STRING~Bess&SDGKLK=STRING~cards%3aSTRING%3bcoins%3aINT",
                                  "coins=INT~5&name=STRING~Bess&cards=STRING~%7b%22Kate%22%3a7%7c"}) {
        // Loading the whole text first renews the copy, whose name could otherwise be the Bess of
        // the round before.
        FakeCloud cloud(&signIn, true);
        cloud.stored["anne"] = header + "cards=STRING~%7b%22Kate%22%3a7%7d&coins=INT~5&name=STRING~Anne";
        cloud.Load(Note('a'));
        // The second start meets the same text and shows that mending it once did not spoil the
        // copy.
        for (int start = 0; start < 2; ++start) {
            FakeCloud next(&signIn, true);
            next.stored["anne"] = header + damaged;
            next.Load(Note('b'));
            EXPECT_EQ(next.GetInt("coins"), 5) << damaged;
            EXPECT_EQ(next.GetString("name"), "Bess") << damaged;
            EXPECT_EQ(next.GetString("cards"), "{\"Kate\":7}") << damaged;
        }
    }
    FakeCloud next(&signIn, true);  // nothing is broken: the cards were given away, and a name may be anything
    next.stored["anne"] = header + "name=STRING~%7bBess&SDGKLK=STRING~name%3aSTRING";
    next.Load(Note('c'));
    EXPECT_FALSE(next.HasKey("cards"));
    EXPECT_EQ(next.GetString("name"), "{Bess");
}

TEST_F(RemoteBackendTest, WhatIsLeftOfATextCountsUntilADeviceHasItsCopy) {
    signIn.SignIn("anne");
    const std::string good = "SaveDataBuffer:SIMPLE:learnt=STRING~sail%2cfire%2cland";
    FakeCloud first(&signIn, true), second(&signIn), next(&signIn, true);
    first.stored["anne"] = good;
    first.Load(Note('a'));
    // Leaves `sail,fire,l` and three zero bytes. `second` has no copy to mend this from, so it
    // keeps what is readable.
    second.stored["anne"] = good.substr(0, good.size() - 3) + std::string(3, '\0');
    second.Load(Note('b'));
    EXPECT_TRUE(second.GetString("learnt").value_or("").starts_with("sail,fire,"));
    second.SetInt("coins", 5);
    second.Save(Note('c'));
    // What `second` saved must still be known as damaged, so that `next` takes learnt from its
    // copy and the coins from the store.
    next.stored = second.stored;
    next.Load(Note('d'));
    EXPECT_EQ(next.GetString("learnt"), "sail,fire,land");
    EXPECT_EQ(next.GetInt("coins"), 5);
}

TEST_F(RemoteBackendTest, ACopyThatHasLostTheSameIsNoBetter) {
    signIn.SignIn("anne");
    FakeCloud cloud(&signIn, true);
    std::string& stored = cloud.stored["anne"] = "SaveDataBuffer:SIMPLE:learnt=STRING~sail" + std::string(4, '\0');
    cloud.Load(Note('a'));
    // `stored` refers to the entry in the cloud, so this lengthens the text in place. Copy and
    // store share the same zeros, and the store's longer text must win.
    stored += "%2cland";  // on another device
    cloud.Load(Note('b'));
    EXPECT_TRUE(cloud.GetString("learnt").value_or("").ends_with(",land"));
}

// Calls each callback before returning, so the test needs no step that answers.
struct FakeServer : SaveDataServer {
    std::map<int, std::pair<std::string, std::string>> rows;  // user and text
    int numSearches = 0;

    void UploadSaveData(std::optional<int> row, const std::string& text, int, const std::string&, const std::string&,
                        const DOnUploadResult& onResult) override {
        // No row is removed, so the size plus one is a free id; the first is 1.
        const int id = row.value_or(int(rows.size()) + 1);
        rows[id] = {"anne", text};
        onResult(true, id);
    }
    void SearchSaveData(int, const std::string&, const std::string& user, const std::string&, const std::string&, int,
                        int, const DOnSearchResult& onResult) override {
        ++numSearches;
        // std::in_place makes a list that is present but empty, so a user without rows gets an
        // answer with no rows rather than no list.
        Rows found(std::in_place);
        for (const auto& [id, row] : rows)
            if (row.first == user) found->push_back(id);
        onResult(found, 0, 1);
    }
    void DownloadSaveData(int row, const DOnDownloadResult& onResult) override {
        onResult(true, row, rows[row].second, 1);
    }
};

TEST_F(RemoteBackendTest, TheWebServiceKeepsOneRowForEachUser) {
    signIn.SignIn("anne");
    SaveDataBackend_GameDataDatabase without(&signIn);
    without.Load(Note('a'));  // the service is not there
    FakeServer server;
    SaveDataServer::Set(&server);
    for (int run = 0; run < 2; ++run) {
        SaveDataBackend_GameDataDatabase backend(&signIn);
        backend.Load(Note('b'));
        // Unset coins read as 0, so the first run stores 1. The second finds that row and stores 2
        // in it.
        backend.SetInt("coins", backend.GetInt("coins") + 1);
        backend.Save(Note('c')), backend.Save(Note('d'));
    }
    EXPECT_EQ(results, "a- b+ c+ d+ b+ c+ d+ ");
    ASSERT_EQ(server.rows.size(), 1u);
    EXPECT_EQ(server.rows[1].second, "SaveDataBuffer:SIMPLE:coins=INT~2");
    SaveDataServer::Set(nullptr);
}

}  // namespace
