/*
 * Makes the Java callback objects for cloud saves; when Java calls one, its answer is read, logged
 * and used to complete the caller's Pending, in the thread of that call. Saving, reading and
 * resolving share one path: Callback wraps the Java object in an Answer, which reads one Side for
 * the device and one for the service, and a small function picks the result out of it. Slot ids
 * come in another shape and have a callback of their own.
 */
#include "platform/streaming/sdk/VistrelAndroidCloudSave.h"

#include <fmt/format.h>

#include "platform/streaming/sdk/VistrelJavaConverter.h"
#include "platform/streaming/sdk/VistrelSdkAndroidImpl.h"
#include "platform/streaming/sdk/VslLog.h"
#include "runtime/data/Bytes.h"

namespace Vistrel::VistrelAndroidCloudSave {
namespace {

using CloudSaveStatus = VistrelCloudSave::CloudSaveStatus;
using SlotInfo = VistrelCloudSave::SlotInfo;
using VistrelJavaConverter::TextOrNull;

constexpr size_t TEST_LOG_PAYLOAD_LEN = 100;  // letters of the data that a log shows

// What the device has of a slot, or the service.
struct Side {
    std::string base64, timestamp;
    // Empty means that no data came, which is not the same as data of no bytes.
    std::optional<std::string> bytes;

    // The timestamp is read before the data, so a side without data still has its time. A null
    // side leaves everything empty.
    explicit Side(const JavaRef& side) {
        if (!side) return;
        timestamp = TextOrNull(side->Field<JavaValue>("serverTimestamp")).value_or("");
        const auto data = TextOrNull(side->Field<JavaValue>("data"));
        if (!data) return;
        base64 = *data;
        bytes = FromBase64(base64);
        if (bytes->empty()) bytes = base64;  // damaged: an empty slot would be written over
    }
    SlotInfo Info() const {
        SlotInfo info(bytes);
        info.SetServerSyncTimestamp(timestamp);
        return info;
    }
    std::string Sent() const {
        // The number is the full length: a text of 250 letters shows as (250) and its first 100.
        return base64.empty() ? "" : "(" + ToText(base64.size()) + ") " + std::string(base64, 0, TEST_LOG_PAYLOAD_LEN);
    }
    std::string Decoded() const {
        if (!bytes) return "timestamp: " + timestamp + ", null";
        std::string pairs;  // "01-AB-"
        // 34 bytes are enough: they give 102 letters, cut to 100 below. The cast keeps a negative
        // char to two digits, so -85 becomes AB.
        for (const char byte : bytes->substr(0, TEST_LOG_PAYLOAD_LEN / 3 + 1))
            pairs += fmt::format("{:02X}-", uint8_t(byte));
        // Three letters a byte without the last dash: 2 bytes give 5, as in 01-AB. No bytes are a
        // case apart, since 0 - 1 would wrap round to a huge number.
        const size_t length = bytes->empty() ? 0 : 3 * bytes->size() - 1;
        pairs.resize(std::min(length, TEST_LOG_PAYLOAD_LEN));
        return fmt::format("timestamp: {}, ({}) {}", timestamp, length, pairs);
    }
};

struct Answer {
    VistrelCloudSave::ResolveConflictResult result;
    Side local, remote;

    // A null answer leaves the result at its defaults and both sides empty, and the Pending is
    // still completed with that.
    explicit Answer(const JavaRef& answer) : local(PartOf(answer, "local")), remote(PartOf(answer, "remote")) {
        if (answer)
            result = {CloudSaveStatus(answer->Field<int32_t>("status")),
                      TextOrNull(answer->Field<JavaValue>("description")).value_or("")};
        VslLog::Log(" LogBase64String onResult status : " + ToText(result.status) + "\n data: " + local.Sent() +
                    "\n remoteData: " + remote.Sent());
        VslLog::Log(" LogDecoded onResult status : " + ToText(result.status) + ", errorDescription: " +
                    result.errorDescription + "\n local:: " + local.Decoded() + "\n remote:: " + remote.Decoded());
    }
    // Both sides go along only with SlotConflict; otherwise conflictResolution stays empty, even
    // if the answer had data.
    VistrelCloudSave::SaveSlotResult WithConflict() const {
        VistrelCloudSave::SaveSlotResult whole{result, {}};
        if (result.status == CloudSaveStatus::SlotConflict)
            whole.conflictResolution = VistrelCloudSave::ConflictResolution{local.Info(), remote.Info()};
        return whole;
    }

private:
    static JavaRef PartOf(const JavaRef& answer, const char* name) {
        return answer ? VistrelJavaConverter::ObjectOrNull(answer->Field<JavaValue>(name)) : nullptr;
    }
};

template <class Result, class Read>
JavaRef Callback(const Pending<Result>& pending, Read read) {
    // The lambda copies pending and read, because Java calls it after this function has returned.
    return JavaProxy(VistrelSdkAndroidImpl::PACKAGE + std::string("cloudsave.CloudSaveCallback"),
                     {{"onResult", [=](const JavaArguments& arguments) {
                           pending.Complete(read(Answer(VistrelJavaConverter::ObjectOrNull(arguments.at(0)))));
                           return JavaValue();
                       }}});
}

}  // namespace

JavaRef SaveSlotCallback(const Pending<VistrelCloudSave::SaveSlotResult>& pending) {
    return Callback(pending, [](const Answer& answer) { return answer.WithConflict(); });
}
JavaRef ReadSlotCallback(const Pending<VistrelCloudSave::ReadSlotResult>& pending) {
    return Callback(pending, [](const Answer& answer) {
        // Without a conflict the service's side is what was read, and the device's side is not
        // handed on. With one, neither side is preferred: the info stays blank and both are in the
        // conflict part.
        const bool isConflict = answer.result.status == CloudSaveStatus::SlotConflict;
        return VistrelCloudSave::ReadSlotResult{answer.WithConflict(), isConflict ? SlotInfo() : answer.remote.Info()};
    });
}
JavaRef ResolveConflictCallback(const Pending<VistrelCloudSave::ResolveConflictResult>& pending) {
    // The two sides serve only the log here.
    return Callback(pending, [](const Answer& answer) { return answer.result; });
}

JavaRef GetSlotIdsCallback(const Pending<VistrelCloudSave::GetSlotIdsResult>& pending) {
    const auto onResult = [pending](const JavaArguments& arguments) {
        // The status is a plain number in the first argument, not a field of an answer object, so
        // Answer cannot read it.
        VistrelCloudSave::GetSlotIdsResult result{CloudSaveStatus(std::get<int32_t>(arguments.at(0))), {}};
        std::string ids;
        VistrelJavaConverter::ForEachItem(VistrelJavaConverter::ObjectOrNull(arguments.at(1)),
                                          [&](const JavaValue& item) {
                                              // A null id is kept as empty text and so still
                                              // counts as an item of the list.
                                              result.slotIds.push_back(TextOrNull(item).value_or(""));
                                              ids += result.slotIds.back() + ", ";
                                          });
        VslLog::Log("onResult status : " + ToText(int(result.status)));
        VslLog::Log("         slotIds: " + ids);
        pending.Complete(result);
        return JavaValue();
    };
    return JavaProxy(VistrelSdkAndroidImpl::PACKAGE + std::string("cloudsave.GetSlotIdsCallback"),
                     {{"onResult", onResult}});
}

}  // namespace Vistrel::VistrelAndroidCloudSave
