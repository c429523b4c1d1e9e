// Groups that move between backends, whatever fails on the way.
#include <gtest/gtest.h>

#include "FakeCloud.h"
#include "Messages.h"
#include "TestSaves.h"
#include "persistence/SaveDataBackend_PlayerPrefs.h"
#include "persistence/UserTrackingFacade.h"

using namespace TovakEngine;
using BackendParams = SaveDataGroup::BackendParams;

namespace {

// The group starts on the device, where its keys carry the prefix `slot0_`; in the cloud they go
// without. Backends are declared before the parameters and the group that refer to them. The
// constructor subscribes after filling the group, so numLoaded counts later events only.
struct SwitchingTest : testing::Test {
    TestSaves saves;
    SaveDataBackend_PlayerPrefs device;
    FakeCloud cloud;
    BackendParams onDevice = BackendParams::NonDefaultBackend(device, true);
    BackendParams inCloud = BackendParams::NonDefaultBackend(cloud, false);
    SaveDataGroup group{"slot0", onDevice};
    int numLoaded = 0;

    SwitchingTest() {
        group.SetInt("coins", 250);
        group.SetString("name", "Bess\nthe Black");
        group._OnLoaded.Add([this] { ++numLoaded; });
    }
    std::string& Text() { return cloud.stored[UserTrackingFacade::_pUserID().value_or("")]; }
};

TEST_F(SwitchingTest, EntriesMoveIntoAnEmptyBackend) {
    EXPECT_TRUE(group._pHasLoaded());
    // Switching to the backend already in use is no switch and raises no event.
    group.SetBackend(onDevice);
    EXPECT_EQ(numLoaded, 0);
    cloud.answersAtOnce = false;
    group.SetBackend(inCloud);
    EXPECT_FALSE(group._pHasLoaded());
    group.SetInt("coins", 251);  // while the cloud is still being read
    cloud.Answer();
    // The first answer ended the read and the entries are now being written to the cloud. The
    // device must keep its own until the second answer confirms that, or a failure would lose
    // them.
    EXPECT_TRUE(device.HasKey("slot0_coins"));
    cloud.Answer();
    EXPECT_EQ(numLoaded, 1);
    EXPECT_EQ(Text(),
              "SaveDataBuffer:SIMPLE:SDGKLK=STRING~coins%3aINT%3bname%3aSTRING&coins=INT~251&"
              "name=STRING~Bess%0athe+Black");
    for (const char* key : {"slot0_coins", "slot0_name", "slot0_SDGKLK"}) EXPECT_FALSE(device.HasKey(key)) << key;
    EXPECT_EQ(group.GetInt("coins"), 251);
}

TEST_F(SwitchingTest, ABackendThatHasEntriesKeepsThem) {
    for (const char* text : {"SaveDataBuffer:SIMPLE:SDGKLK=STRING~coins%3aINT&coins=INT~9000",
                             "SaveDataBuffer:SIMPLE:coins=INT~9000"}) {  // the list was lost
        Text() = text;
        group.SetBackend(inCloud);
        EXPECT_EQ(group.GetInt("coins"), 9000);
        EXPECT_EQ(device.GetInt("slot0_coins"), 250);
        // The device still has its entries because nothing was moved, so going back finds 250 and
        // leaves the 9000 in the cloud.
        group.SetBackend(onDevice);
        EXPECT_EQ(group.GetInt("coins"), 250);
    }
}

TEST_F(SwitchingTest, AFailedSwitchLeavesEverythingAsItWas) {
    cloud.fails = true;
    group.SetBackend(inCloud);  // cannot be read
    // The event comes after a failed switch too, so it says that waiting is over, not that the
    // backend changed.
    EXPECT_EQ(numLoaded, 1);
    EXPECT_EQ(group.GetInt("coins"), 250);
    cloud.fails = false;
    Text() = "damaged";
    group.SetBackend(inCloud);
    EXPECT_EQ(numLoaded, 2);
    EXPECT_EQ(Text(), "damaged");
    Text().clear();
    cloud.answersAtOnce = false;
    group.SetBackend(inCloud);
    cloud.Answer();
    // Set while the entries are being written to the cloud; when that fails, the value must be on
    // the device and the cloud's buffer empty again.
    group.SetInt("coins", 300);
    cloud.fails = true;
    cloud.Answer();  // cannot be written
    EXPECT_EQ(numLoaded, 3);
    EXPECT_EQ(group.GetInt("coins"), 300);
    EXPECT_EQ(device.GetInt("slot0_coins"), 300);
    EXPECT_FALSE(cloud.HasKey("coins"));
}

TEST_F(SwitchingTest, RequestsWaitForEachOther) {
    cloud.answersAtOnce = false;
    group.SetBackend(inCloud);
    group.SetBackend(BackendParams::NO_BACKEND);
    group.SetBackend(inCloud);
    group.SetBackend(BackendParams::NO_BACKEND);
    while (cloud.IsBusy()) cloud.Answer();
    // Four requests end in one event. The 250 found in the cloud below shows that the first move
    // was finished before the group left.
    EXPECT_EQ(numLoaded, 1);
    EXPECT_FALSE(group._pBackend());
    EXPECT_EQ(group.GetInt("coins", -1), -1);
    EXPECT_NE(Text().find("coins=INT~250"), std::string::npos);
    // Also for a plain load.
    SaveDataGroup other("other", inCloud);
    // Ends the read that began with the group, so the next answer belongs to the plain load, which
    // the switch has to wait for.
    cloud.Answer();
    other.Load();
    other.SetBackend(onDevice);
    cloud.Answer();
    EXPECT_TRUE(other._pBackend() == &device);
}

TEST_F(SwitchingTest, ASaveTellsItsOrder) {
    std::string order;
    group._OnSave.Add([&] { order += "save "; });
    group._OnSaveResult.Add([&](bool success) { order += success ? "event" : "failed"; });
    group.Save([&](bool) { order += "result "; });
    // The caller's own callback runs before the event. Without a backend `save ` is missing, but
    // both still hear of the failure.
    EXPECT_EQ(order, "save result event");
    order.clear();
    group.SetBackend(BackendParams::NO_BACKEND);
    group.Save([&](bool success) { order += success ? "?" : "none "; });
    EXPECT_EQ(order, "none failed");
}

}  // namespace
