/*
 * Turns button presses in a debug scene into calls to the streaming service and shows what comes
 * back. At the first frame the buttons are looked up by name and bound to the coroutines in
 * ACTIONS; a press goes through Run, which starts the coroutine. Those that ask about slots or
 * several players wait for the answer, then write its status to one label, where a new text
 * replaces the old, while the log keeps the steps. The slot actions work on the same slot id, so
 * what a read returns depends on the buttons pressed before it.
 */
#include "debug/streaming/SdkTester.h"

#include <fmt/format.h>

#include "platform/streaming/sdk/VistrelPlayerIdentity.h"
#include "platform/streaming/sdk/VistrelSdk.h"
#include "platform/streaming/sdk/VslLog.h"
#include "runtime/core/DateTime.h"
#include "runtime/core/Random.h"
#include "runtime/interface/Button.h"
#include "runtime/interface/Label.h"

using namespace Vistrel;
using Status = VistrelCloudSave::CloudSaveStatus;
using SlotInfo = VistrelCloudSave::SlotInfo;

// ShowLeaderboard and GetSdkVersion return no Routine, so they cannot stand in ACTIONS and are
// named here instead.
DESCRIBE(SdkTester, Component, leaderboardsPanel, ShowLeaderboard, GetSdkVersion)

const SdkTester::NamedAction SdkTester::ACTIONS[] = {{"showVistrelUi", &SdkTester::ShowVistrelUi},
                                                     {"hideVistrelUi", &SdkTester::HideVistrelUi},
                                                     {"setLocale", &SdkTester::SetLocale},
                                                     {"saveSlot", &SdkTester::SaveSlot},
                                                     {"readSlot", &SdkTester::ReadSlot},
                                                     {"deleteSlot", &SdkTester::DeleteSlot},
                                                     {"getSlotIds", &SdkTester::GetSlotIds},
                                                     {"resolveConflict", &SdkTester::ResolveConflict},
                                                     {"saveReadLoop", &SdkTester::SaveReadLoopTest},
                                                     {"getCurrentPlayer", &SdkTester::GetCurrentPlayer},
                                                     {"getPlayerIdentities", &SdkTester::CallGetPlayerIdentities}};

namespace {

// The letters are single-byte ASCII, so the length asked for is also the size of the payload in
// bytes.
std::string RandomStringGenerator(size_t length) {
    constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZ123456789";
    std::string text(length, ' ');
    for (char& c : text) c = letters[size_t(LooksRandom::Int(0, int(letters.size())))];
    return text;
}

// The lowest byte first.
std::string BytesOf(int64_t score) {
    // The result has eight bytes whatever the score: 20 becomes 14-00-00-00-00-00-00-00. The cast
    // to unsigned keeps the shift free of the sign, and the cast to char keeps the lowest eight
    // bits of what is left.
    std::string bytes;
    for (int i = 0; i < 8; ++i) bytes += char(uint64_t(score) >> (8 * i));
    return bytes;
}
int32_t ScoreOf(const std::string& bytes) {
    // Four of the eight bytes are enough for a score that fits into 32 bits. Missing bytes count
    // as zero, so empty data gives 0. Without the cast to uint8_t a byte of 80 or above could be
    // widened as a negative number and spoil the higher bits.
    uint32_t score = 0;
    for (size_t i = 0; i < 4 && i < bytes.size(); ++i) score |= uint32_t(uint8_t(bytes[i])) << (8 * i);
    return int32_t(score);
}
// The dash goes before each byte but the first, so 14 and 00 become "14-00", and empty data gives
// an empty text.
std::string Hexadecimal(const std::string& bytes) {
    std::string text;
    for (const char c : bytes) text += (text.empty() ? "" : "-") + fmt::format("{:02X}", uint8_t(c));
    return text;
}

// The status comes first, because an identity is expected only with Ok. An Ok without one gets its
// own text instead of being dereferenced.
std::string Describe(const std::string& id, const PlayerIdentityResult& result) {
    if (result.status != PlayerIdentityStatus::Ok) return id + ": error=" + ToText(result.status) + "\n";
    if (!result.playerIdentity) return id + ": UNEXPECTED null playerIdentity\n";
    return id + ": playerId=" + result.playerIdentity->playerId + ", handle=" + result.playerIdentity->handle + "\n";
}

}  // namespace

void SdkTester::BeforeFirstFrame() {
    VslLog::Log("SdkTester start found " + Object().Name);
    // A name that the scene lacks is passed over, so a scene may offer just some of the actions.
    // An object that is found must carry a Button. The action is bound along with the handler,
    // which lets one Run serve the whole table.
    for (const auto& [name, action] : ACTIONS)
        if (SceneObject* const button = SceneObject::FindByName(name))
            button->Get<Button>()->_onClick.Add(this, &SdkTester::Run, action);
}

void SdkTester::ShowDebugText(const std::string& text) {
    // An empty text leaves the label as it was. A text of exactly 200 bytes is shown whole; a
    // longer one is cut there and followed by its full size, as in "...(50040)".
    if (text.empty()) return;
    const bool isLong = text.size() > TEST_SHOW_PAYLOAD_LEN;
    SceneObject::FindByName("debugText")
        ->Get<Label>()
        ->SetText(isLong ? Format("{0} ...({1})", text.substr(0, TEST_SHOW_PAYLOAD_LEN), text.size()) : text);
}

void SdkTester::GetSdkVersion() { ShowDebugText("SDK version is " + VistrelSdk::GetSdkVersion()); }

// ---- the service's own interface ----

Routine SdkTester::ShowVistrelUi() {
    // Nothing is awaited here. The co_return makes this a coroutine, which it must be to have the
    // type that ACTIONS holds.
    VistrelSdk::ShowVistrelAccessButton();
    co_return;
}
Routine SdkTester::HideVistrelUi() {
    ShowDebugText("calling VistrelSdk.HideVistrelAccessButton");
    VistrelSdk::HideVistrelAccessButton();
    co_return;
}
Routine SdkTester::SetLocale() {
    ShowDebugText("calling VistrelSdk.SetLocale");
    VistrelSdk::SetLocale({"en", "US", ""});
    co_return;
}

// ---- slots ----

Routine SdkTester::SaveSlot() {
    ShowDebugText("calling VistrelSdk.SaveSlot");
    // The time makes successive saves differ, and it stands before the random part so that the cut
    // in ShowDebugText is less likely to hide it when the slot is read back.
    const SlotInfo slot("Hello world! Now " + ToText(DateTime::Now()) + " - " +
                        RandomStringGenerator(TEST_RANDOM_PAYLOAD_LEN));
    const auto result = co_await VistrelCloudSave::SaveSlot(TEST_SLOT_ID, slot);
    ShowDebugText("SaveSlot status: " + ToText(result.status) + " errorDecription: " + result.errorDescription);
    // The resolution runs as a routine of its own: this one neither waits for it nor saves again
    // afterwards, and its messages replace the status just shown.
    if (result.status == Status::SlotConflict) Start(ResolveConflict());
}

Routine SdkTester::ReadSlot() {
    ShowDebugText("calling VistrelSdk.ReadSlot");
    const auto result = co_await VistrelCloudSave::ReadSlot(TEST_SLOT_ID);
    // The slot is optional. Below, "null" means that no slot came, while a slot without data shows
    // as empty text. The bytes are cleaned before display because SaveReadLoopTest stores binary
    // numbers under the same id.
    const auto& slot = result.slotInfo;
    ShowDebugText("ReadSlot status: " + ToText(result.status) + " errorDesc: " + result.errorDescription +
                  " timestamp: " + (slot ? slot->GetServerSyncTimestamp() : "null") +
                  " data: " + (slot ? CleanUtf8(slot->GetDataBytes().value_or("")) : "null"));
    // With a conflict this text replaces the one above, to set the local timestamp beside the
    // remote one. Nothing is resolved here; that takes ResolveConflict.
    if (const auto& both = result.conflictResolution)
        ShowDebugText("read status: " + ToText(result.status) + ", " + both->local.GetServerSyncTimestamp() +
                      ", remote.timestamp: " + both->remote.GetServerSyncTimestamp());
}

Routine SdkTester::DeleteSlot() {
    ShowDebugText("calling VistrelSdk.DeleteSlot");
    const auto result = co_await VistrelCloudSave::DeleteSlot(TEST_SLOT_ID);
    ShowDebugText("DeleteSlot status: " + ToText(result.status) + " errorDesc: " + result.errorDescription);
}

Routine SdkTester::GetSlotIds() {
    ShowDebugText("calling VistrelSdk.GetSlotIds");
    const auto result = co_await VistrelCloudSave::GetSlotIds();
    std::string ids;
    // The ids are gathered whatever the status, but shown only with Ok, so an empty pair of
    // brackets means a successful answer without slots.
    for (const std::string& id : result.slotIds) ids += id + ", ";
    ShowDebugText("GetSlotIds status: " + ToText(result.status) + (result.status == Status::Ok ? "[" + ids + "]" : ""));
}

Routine SdkTester::ResolveConflict() {
    ShowDebugText("calling VistrelSdk.ResolveConflict");
    // The choice is fixed to the local side. To compare the two timestamps, read the slot before
    // this is called.
    const auto result =
        co_await VistrelCloudSave::ResolveConflict(TEST_SLOT_ID, VistrelCloudSave::CloudSaveResolution::KeepLocal);
    ShowDebugText("ResolveConflict status: " + ToText(result.status));
}

Routine SdkTester::SaveReadLoopTest() {
    ShowDebugText("start SaveReadLoopTest");
    // Both begin equal so that the loop is entered. It ends after 20 rounds or at the first score
    // that does not come back.
    int32_t score = 10, read = score;
    for (int i = 0; i < 20 && read == score; ++i) {
        ShowDebugText(Format("SaveReadLoopTest Loop {0}", i));
        // The score changes in each round, so a stale answer from the round before is noticed. It
        // runs 20, 41, 84 and so on up to 11534315, which still fits into 32 bits.
        score = score * 2 + i;
        VslLog::Log(Format("calling VistrelSdk.SaveSlot(highscores, {0})", score));
        VslLog::Log("   bytes: " + Hexadecimal(BytesOf(score)));
        // The statuses of saving and reading are just logged. What decides is whether the number
        // comes back.
        const auto saved = co_await VistrelCloudSave::SaveSlot(TEST_SLOT_ID, SlotInfo(BytesOf(score)));
        VslLog::Log("SaveSlot status: " + ToText(saved.status));
        VslLog::Log("calling VistrelSdk.ReadSlot(highscores)");
        const auto result = co_await VistrelCloudSave::ReadSlot(TEST_SLOT_ID);
        VslLog::Log("ReadSlot status: " + ToText(result.status));
        // A failed read may bring no slot, and an empty one stands in for it. Missing data then
        // reads as 0, which none of the scores equals, so the loop stops.
        const SlotInfo slot = result.slotInfo.value_or(SlotInfo());
        VslLog::Log("ReadSlot serverSyncTimestamp: " + slot.GetServerSyncTimestamp());
        read = ScoreOf(slot.GetDataBytes().value_or(""));
        VslLog::Log("ReadSlot data bytes: " + (slot.GetDataBytes() ? Hexadecimal(*slot.GetDataBytes()) : "null"));
        if (slot.GetDataBytes()) VslLog::Log(Format("ReadSlot data int  : {0}", read));
    }
    // A mismatch leaves the loop before the score changes again, so both numbers come from the
    // round that failed.
    ShowDebugText(read == score ? "SaveReadLoopTest result :passed"
                                : Format("SaveReadLoopTest result :fail\n Saved : {0}\n Read  : {1}", score, read));
}

// ---- players ----

Routine SdkTester::GetCurrentPlayer() {
    VslLog::Log("calling GetCurrentPlayer");
    // This answer is there at once, without waiting, and may be null when no player is known.
    const auto player = VistrelPlayerIdentity::GetCurrentPlayer();
    const std::string text =
        "Current player: " + (player ? "playerId=" + player->playerId + ", handle=" + player->handle : "null");
    ShowDebugText(text);
    VslLog::Log(text);
    co_return;
}

Routine SdkTester::CallGetPlayerIdentities() {
    // The log line below takes these by index from 0 to 3, so a shorter list would be read past
    // its end.
    const std::vector<std::string> ids{"PIRATEBESSPIRATEBESSPIRATE", "CAPTAINDRAKECAPTAINDRAKECA",
                                       "ANNEBONNYANNEBONNYANNEBONN", "notfound"};
    VslLog::Log(Format("calling GetPlayerIdentities {0}, {1}, {2}, {3}", ids[0], ids[1], ids[2], ids[3]));
    const auto result = co_await VistrelPlayerIdentity::GetPlayerIdentities(ids);
    if (result.status != RequestStatus::Ok) {
        VslLog::Log("Status: " + ToText(result.status));
        ShowDebugText("GetPlayerIdentities() returned status=" + ToText(result.status) +
                      (result.description.empty() ? "" : ", description=" + result.description));
        co_return;
    }
    // The status alone does not prove that the map is there, and the lookups below dereference it.
    if (!result.identities) {
        VslLog::Log("Bug! result.identities is null when status is Ok");
        ShowDebugText("Unexpected! result.identities is null when status is Ok");
        co_return;
    }
    VslLog::Log("Got result.identities");
    std::string text = "GetPlayerIdentities() returned [ ";
    // Going through the ids that were asked for, not those that were answered, keeps their order
    // and gives a line also to an id missing from the map, described from a default result.
    for (const std::string& id : ids) {
        const auto found = result.identities->find(id);
        text += Describe(id, found == result.identities->end() ? PlayerIdentityResult() : found->second);
    }
    ShowDebugText(text + " ]");
}
