/*
 * Carries out the SDK calls on Android through one Java bridge object, which vslgSdk() makes and
 * initializes at first use. A request creates a Pending, gives the library a Java callback that
 * holds a copy of it, and returns it at once; the callback later converts the Java answer and
 * completes it. Events that the service sends by itself take another path, through EventCallback
 * into the queue of VistrelEventSenderImpl. The stats and leaderboard classes at the end work the
 * same way on the same bridge object.
 */
#include "platform/streaming/sdk/VistrelSdkAndroidImpl.h"

#include "platform/streaming/sdk/VistrelAndroidCloudSave.h"
#include "platform/streaming/sdk/VistrelEventSenderImpl.h"
#include "platform/streaming/sdk/VistrelJavaConverter.h"
#include "platform/streaming/sdk/VslLog.h"
#include "runtime/data/Bytes.h"

namespace Vistrel {
namespace {

// An object whose one operation gets the answer to a request.
template <class Result>
JavaRef CallbackOf(const std::string& interfaceName, const std::string& operation, const Pending<Result>& pending,
                   Result (*convert)(const JavaRef&)) {
    // Makes a Java object for the named interface that knows a single operation. The lambda holds
    // its own copies of pending and convert, since it may run long after the request has returned.
    return JavaProxy(VistrelSdkAndroidImpl::PACKAGE + interfaceName,
                     {{operation, [=](const JavaArguments& arguments) {
                           // A null answer arrives in convert as a null reference, so each
                           // converter given here has to turn that into a result; otherwise the
                           // caller would not get one. The empty JavaValue below is the return
                           // value for Java.
                           pending.Complete(convert(VistrelJavaConverter::ObjectOrNull(arguments.at(0))));
                           return JavaValue();
                       }}});
}

// What the service tells by itself.
JavaRef EventCallback() {
    return JavaProxy(VistrelSdkAndroidImpl::PACKAGE + std::string("VistrelPluginCallback"),
                     {{"onVslEvent", [](const JavaArguments& arguments) {
                           const auto message = VistrelJavaConverter::TextOrNull(arguments.at(0)).value_or("");
                           // The text of a user state can contain the access token, so only the
                           // log gets the shortened form; the queue needs the full message.
                           VslLog::Log("VistrelAndroidCallback onVslEvent " + VslLog::WithoutToken(message));
                           // Only queues the event. One that comes while vslgSdk() is still
                           // registering this callback therefore does not call back into the
                           // unfinished bridge.
                           VistrelEventSenderImpl::AddVistrelEvent(message);
                           return JavaValue();
                       }}});
}

}  // namespace

JavaObject& VistrelSdkAndroidImpl::vslgSdk() {
    // A static local is initialized once, and other threads that come meanwhile wait for it. If a
    // step throws, nothing is kept and the next call starts over.
    static const JavaRef library = [] {
        const JavaRef made = Java::New(BRIDGE_CLASS);
        // The application context lives as long as the process, unlike an activity, which Android
        // may replace.
        const auto context = Java::Activity()->Call<JavaRef>("getApplicationContext");
        VslLog::Log("SdkBridge calling init");
        made->Call("init", context);
        // Comes after init, so the library is set up before it is given the callback.
        made->Call("registerVistrelCallback", EventCallback());
        VslLog::Log("SdkBridge init called");
        return made;
    }();
    // The static reference keeps the bridge alive, which is why the stats and leaderboard objects
    // may hold a plain reference to it.
    return *library;
}

// ---- the service's menu, and who uses it ----

void VistrelSdkAndroidImpl::ShowVistrelMenu(int location) {
    VslLog::Log("VistrelSdkAndroidImpl ShowVistrelMenu");
    // The activity is fetched for each call rather than kept, because Android can recreate it.
    vslgSdk().Call("showVistrelMenu", Java::Activity(), int32_t(location));
}
void VistrelSdkAndroidImpl::HideVistrelMenu() {
    VslLog::Log("VistrelSdkAndroidImpl HideVistrelMenu");
    vslgSdk().Call("hideVistrelMenu", Java::Activity());
}
void VistrelSdkAndroidImpl::ShowVistrelAccessButton() {
    VslLog::Log("VistrelSdkAndroidImpl ShowVistrelAccessButton");
    vslgSdk().Call("showVistrelAccessButton", Java::Activity());
}
void VistrelSdkAndroidImpl::HideVistrelAccessButton() {
    VslLog::Log("VistrelSdkAndroidImpl HideVistrelAccessButton");
    vslgSdk().Call("hideVistrelAccessButton", Java::Activity());
}
void VistrelSdkAndroidImpl::SetLocale(const VistrelSdk::Locale& locale) {
    VslLog::Log("VistrelSdkAndroidImpl SetLocale");
    vslgSdk().Call("setLocale", locale.language, locale.country, locale.variant);
}

std::optional<PlayerIdentity> VistrelSdkAndroidImpl::GetCurrentPlayer() {
    VslLog::Log("GetCurrentPlayer");
    const JavaRef player = VistrelJavaConverter::ObjectOrNull(vslgSdk().Call("getCurrentPlayer"));
    // No player is nullopt. A player without a handle is still returned, with empty text in its
    // place.
    if (!player) return std::nullopt;
    const auto text = [&](const char* method) {
        return VistrelJavaConverter::TextOrNull(player->Call(method)).value_or("");
    };
    return PlayerIdentity{text("getPlayerId"), text("getHandle")};
}

Pending<GetPlayerIdentitiesResult> VistrelSdkAndroidImpl::GetPlayerIdentities(
    const std::vector<std::string>& playerIds) {
    // This joined text is for the log only, such as "a, b" for two ids; the library gets the list
    // itself.
    std::string ids;
    for (const std::string& id : playerIds) ids += (ids.empty() ? "" : ", ") + id;
    VslLog::Log("calling GetPlayerIdentities " + ids);
    // Made before the call, so that a callback which runs at once already has something to
    // complete.
    const Pending<GetPlayerIdentitiesResult> pending;
    // ToGetPlayerIdentitiesResult needs an object, so null is caught here and becomes the default
    // result with ErrorUnknown. The lambda must capture nothing, or it would no longer convert to
    // the function pointer that CallbackOf takes.
    const auto convert = [](const JavaRef& result) {
        return result ? VistrelJavaConverter::ToGetPlayerIdentitiesResult(*result) : GetPlayerIdentitiesResult();
    };
    // Result is named here because it cannot be deduced from a lambda.
    vslgSdk().Call("getPlayerIdentities", playerIds,
                   CallbackOf<GetPlayerIdentitiesResult>("player.GetPlayerIdentitiesCallback", "onGetPlayerIdentities",
                                                         pending, convert));
    return pending;
}

// ---- what the service is told ----

SdkApi::CrashReporterConfig VistrelSdkAndroidImpl::GetCrashReporterConfig() {
    VslLog::Log("GetCrashReporterConfig");
    // The temporary reference lives until the end of this statement, so the object stays valid
    // during the conversion. Unlike the answers to requests, this one must not be null.
    auto config = VistrelJavaConverter::ToCrashReporterConfig(*vslgSdk().Call<JavaRef>("getCrashReporterConfig"));
    VslLog::Log("guid=" + config.guid);
    return config;
}
std::string VistrelSdkAndroidImpl::GetNativeSdkVersion() { return vslgSdk().Call<std::string>("getVslgSdkVersion"); }
std::string VistrelSdkAndroidImpl::GetWrapperSdkVersion() {
    return vslgSdk().Call<std::string>("getWrapperSdkVersion");
}

void VistrelSdkAndroidImpl::OnPushToken(const std::string& token) {
    VslLog::Log(std::string("Android OnPushToken:") + VslLog::Hidden);
    vslgSdk().Call("onPushToken", token);
}
void VistrelSdkAndroidImpl::OnMessagingEvent(VistrelMessaging::MessagingEventType type, const std::string& json) {
    // Logs the name and the number, as the library gets only the number.
    VslLog::Log(Format("Android OnMessagingEvent: {0} intVal={1}", ToText(type), int(type)));
    vslgSdk().Call("onMessagingEvent", int32_t(type), json);
}
void VistrelSdkAndroidImpl::OnDeeplinkReceived(const std::string& url, bool processedByGame) {
    VslLog::Log("Android OnDeeplinkReceived:" + url + " processedByGame:" + ToText(processedByGame));
    vslgSdk().Call("onDeeplinkReceived", url, processedByGame);
}
void VistrelSdkAndroidImpl::SendCLEvent(const std::string& clTypeName, const std::string& eventDataJson) {
    VslLog::Log("VistrelSdkAndroidImpl SendInGameEvent");
    vslgSdk().Call("sendCLEvent", clTypeName, eventDataJson);
}
void VistrelSdkAndroidImpl::PublishToEventSink(const std::string& name, const std::string& data) {
    VslLog::Log("LogToEventSink(" + name + ", " + data + ")");
    vslgSdk().Call("logToEventSink", name, data);
}

// ---- slots ----

Pending<VistrelCloudSave::GetSlotIdsResult> VistrelSdkAndroidImpl::GetSlotIds() {
    VslLog::Log("GetSlotIds:");
    const Pending<VistrelCloudSave::GetSlotIdsResult> pending;
    vslgSdk().Call("getSlotIds", VistrelAndroidCloudSave::GetSlotIdsCallback(pending));
    return pending;
}
Pending<VistrelCloudSave::SaveSlotResult> VistrelSdkAndroidImpl::SaveSlot(const std::string& slotId,
                                                                          const VistrelCloudSave::SlotInfo& slotInfo) {
    VslLog::Log("SaveSlot id: " + slotId);
    JavaValue data;  // null: there is none
    // No bytes and zero bytes differ: the first stays null, the second is sent as an empty text.
    if (const auto& bytes = slotInfo.GetDataBytes()) {
        VslLog::Log("  base64String :" + ToBase64(*bytes));
        // The bytes can have any value, which a Java string would not keep, so they travel as
        // Base64: "abc" becomes "YWJj".
        data = ToBase64(*bytes);
    }
    const Pending<VistrelCloudSave::SaveSlotResult> pending;
    vslgSdk().Call("saveSlot", slotId, data, VistrelAndroidCloudSave::SaveSlotCallback(pending));
    return pending;
}
Pending<VistrelCloudSave::ReadSlotResult> VistrelSdkAndroidImpl::ReadSlot(const std::string& slotId) {
    VslLog::Log("ReadSlot id: " + slotId);
    const Pending<VistrelCloudSave::ReadSlotResult> pending;
    vslgSdk().Call("readSlot", slotId, VistrelAndroidCloudSave::ReadSlotCallback(pending));
    return pending;
}
Pending<VistrelCloudSave::DeleteSlotResult> VistrelSdkAndroidImpl::DeleteSlot(const std::string& slotId) {
    VslLog::Log("DeleteSlot id: " + slotId);
    const Pending<VistrelCloudSave::DeleteSlotResult> pending;
    // A deletion uses the callback for saving, which fits because both result types are the same.
    vslgSdk().Call("deleteSlot", slotId, VistrelAndroidCloudSave::SaveSlotCallback(pending));
    return pending;
}
Pending<VistrelCloudSave::ResolveConflictResult> VistrelSdkAndroidImpl::ResolveConflict(
    const std::string& slotId, VistrelCloudSave::CloudSaveResolution resolution) {
    VslLog::Log("ResolveConflict id: " + slotId + ", resolution: " + ToText(resolution));
    const Pending<VistrelCloudSave::ResolveConflictResult> pending;
    // Sent as a number, 0 for KeepLocal and 1 for KeepRemote, so the enum must keep these values.
    vslgSdk().Call("resolveConflict", slotId, int32_t(resolution),
                   VistrelAndroidCloudSave::ResolveConflictCallback(pending));
    return pending;
}

// ---- stats and leaderboards ----

namespace {

// Has no state besides the bridge. The callbacks hold the Pending and not this object, so it may
// be destroyed while a request is still open.
class VistrelAndroidStats : public SdkApi::Stats {
public:
    explicit VistrelAndroidStats(JavaObject& library) : _library(library) {}

    Pending<Vistrel::Stats::SubmitStatResult> SubmitStatNow(const StatItem& stat) override {
        VslLog::Log(Format("VistrelAndroidStats SubmitStatNow: {0}, value: {1}", stat.name, stat.value));
        const Pending<Vistrel::Stats::SubmitStatResult> pending;
        _library.Call(
            "submitStatNow", stat.name, stat.value,
            CallbackOf("stats.StatsCallback", "onResult", pending, &VistrelJavaConverter::ToSubmitStatResult));
        return pending;
    }
    // Gives the library no callback, so the caller does not learn the outcome; SubmitStatNow is
    // the one that reports it.
    void SubmitStat(const StatItem& stat) override {
        VslLog::Log("VistrelAndroidStats SubmitStat: ");
        _library.Call("submitStat", stat.name, stat.value);
    }
    Pending<Vistrel::Stats::AggregatedStatResult> GetAggregatedStat(const std::string& name) override {
        VslLog::Log("VistrelAndroidStats GetAggregatedStat  statName: " + name);
        const Pending<Vistrel::Stats::AggregatedStatResult> pending;
        // The Java interface is the same as for SubmitStatNow, but the converter differs: this one
        // does not read a submitted value.
        _library.Call(
            "getAggregatedStat", name,
            CallbackOf("stats.StatsCallback", "onResult", pending, &VistrelJavaConverter::ToAggregatedStatResult));
        return pending;
    }

private:
    JavaObject& _library;
};

// Like the stats class, it may go away before its answers come.
class VistrelAndroidLeaderboard : public SdkApi::Leaderboards {
public:
    explicit VistrelAndroidLeaderboard(JavaObject& library) : _library(library) {}

    using Entries = Pending<LeaderboardEntriesResult>;
    Entries GetTopEntries(const std::string& name, int32_t maxEntries) override {
        VslLog::Log(Format("GetTopEntries leaderboardName {0} maxEntries {1}", name, maxEntries));
        const Entries pending;
        _library.Call("getTopEntries", name, maxEntries, EntriesCallback(pending));
        return pending;
    }
    Entries GetMoreEntries(const std::string& name, int32_t maxEntries, const std::string& cursor,
                           FetchDirection direction) override {
        VslLog::Log(Format("GetMoreEntries leaderboardName {0} maxEntries {1} cursor {2}", name, maxEntries, cursor));
        const Entries pending;
        // The library takes the cursor before maxEntries, the other way round from this method's
        // parameters. The direction goes as its number.
        _library.Call("getMoreEntries", name, cursor, maxEntries, int32_t(direction), EntriesCallback(pending));
        return pending;
    }
    Entries GetEntriesAroundCurrentPlayer(const std::string& name, int32_t maxEntries) override {
        VslLog::Log(Format("GetEntriesAroundCurrentPlayer leaderboardName {0} maxEntries {1}", name, maxEntries));
        const Entries pending;
        _library.Call("getEntriesAroundCurrentPlayer", name, maxEntries, EntriesCallback(pending));
        return pending;
    }
    Pending<LeaderboardEntryResult> GetCurrentPlayerEntry(const std::string& name) override {
        VslLog::Log("GetCurrentPlayerEntry leaderboardName " + name);
        const Pending<LeaderboardEntryResult> pending;
        // A single entry has a callback interface and a converter of its own, as its answer is not
        // a page.
        _library.Call("getCurrentPlayerEntry", name,
                      CallbackOf("leaderboards.LeaderboardEntryCallback", "onResult", pending,
                                 &VistrelJavaConverter::ToLeaderboardEntryResult));
        return pending;
    }
    Pending<LeaderboardInfoResult> GetLeaderboardInfo(const std::string& name) override {
        VslLog::Log("GetLeaderboardInfo leaderboardName " + name);
        const Pending<LeaderboardInfoResult> pending;
        _library.Call("getLeaderboardInfo", name,
                      CallbackOf("leaderboards.LeaderboardInfoCallback", "onResult", pending,
                                 &VistrelJavaConverter::ToLeaderboardInfoResult));
        return pending;
    }

private:
    // Shared by the three requests that answer with a page of entries, so these differ only in the
    // Java method and its arguments.
    static JavaRef EntriesCallback(const Entries& pending) {
        return CallbackOf("leaderboards.LeaderboardEntriesCallback", "onResult", pending,
                          &VistrelJavaConverter::ToLeaderboardEntriesResult);
    }

    JavaObject& _library;
};

}  // namespace

// Each call makes a new small object that belongs to the caller; they all use the one bridge. The
// first such call also initializes the library if nothing has done so yet.
std::unique_ptr<SdkApi::Leaderboards> VistrelSdkAndroidImpl::GetLeaderboards() {
    return std::make_unique<VistrelAndroidLeaderboard>(vslgSdk());
}
std::unique_ptr<SdkApi::Stats> VistrelSdkAndroidImpl::GetStats() {
    return std::make_unique<VistrelAndroidStats>(vslgSdk());
}

}  // namespace Vistrel
