// The copies on the device. Beside each lie the headers that came with it:
//
//     {
//     	"Date":"Sun, 06 Nov 1994 08:49:37 GMT",
//     	"Cache-Control":"max-age=300"
//     }
#include "online/DownloadRequest.h"
#include "runtime/core/Log.h"
#include "runtime/core/Text.h"

namespace TovakEngine {
namespace {

constexpr std::string_view DATE_KEY = "DATE", CACHE_CONTROL_KEY = "CACHE-CONTROL", MAX_AGE_KEY = "max-age";
constexpr std::string_view NEW_LINE = "\r\n";

std::string WriteHeaders(const HttpRequest::Fields& headers) {
    std::string text = "{";
    for (const auto& [name, value] : headers)
        text.append(text.size() == 1 ? "" : ",").append(NEW_LINE).append("\t\"" + name + "\":\"" + value + "\"");
    return text.append(NEW_LINE).append("}");
}

}  // namespace

// What came from a server. A copy is replaced as a whole, so that none is ever half of one.
bool DownloadRequest::Keep() {
    if (_downloadLocation != DownloadLocation::REMOTE) return true;
    const bool isKept = !doCacheDownload || KeepIn(localFilePath, _webRequest->Bytes(),
                                                   "Failed to write download [" + requestName + "] to file!");
    return isKept && (!doCacheHeaderInfo || KeepIn(localFilePath + HEADER_INFO, WriteHeaders(_responseHeaders),
                                                   "Failed to write header info to file!"));
}

bool DownloadRequest::KeepIn(const std::string& path, std::string_view bytes, const std::string& problem) {
    if (const auto error = Files::MakeFolder(_dataPath)) {
        Log::Error("Failed to Create directory, EXEPTION: " + *error);
        return false;
    }
    const auto error = Files::WriteBytes(path, bytes);
    if (error) Log::Error(problem + " Error [" + *error + "]");
    return !error;
}

// A value may hold anything but the end of a line: it goes up to the last quote.
void DownloadRequest::ReadHeaderInfo() {
    const bool isCopy = _downloadLocation == DownloadLocation::LOCAL_PERSISTANT;
    const auto file = Http::Get((isCopy ? "file://" + localFilePath : "jar:file://" + streamingFilePath) + HEADER_INFO);
    file->Send();
    for (const std::string& line : Split(file->Text(), '\n')) {
        constexpr std::string_view between = "\":\"";
        const size_t begin = line.find('"'), middle = line.find(between), end = line.rfind('"');
        if (middle == line.npos || begin >= middle || end < middle + between.size()) continue;
        const std::string name = line.substr(begin + 1, middle - begin - 1);
        const size_t value = middle + between.size();
        if (!FindHeader(name)) _responseHeaders.emplace_back(name, line.substr(value, end - value));
    }
}

std::optional<std::string> DownloadRequest::FindHeader(std::string_view name) const {
    for (const auto& [known, value] : _responseHeaders)
        if (SameIgnoringCase(known, name)) return value;
    return std::nullopt;
}

// Seconds; none when the server said nothing of it.
std::optional<int> DownloadRequest::FindLifetime() const {
    const auto control = FindHeader(CACHE_CONTROL_KEY);
    if (!control) return std::nullopt;
    int lifetime = -1;
    for (const std::string& directive : Split(*control, ',')) {
        if (directive.find(MAX_AGE_KEY) != directive.npos) {
            const std::vector<std::string> parts = Split(directive, '=');
            if (parts.size() == 2) lifetime = TryParse<int>(parts[1]).value_or(0);
        } else if (directive.find("no-cache") != directive.npos || directive.find("no-store") != directive.npos)
            lifetime = -1;
    }
    return lifetime;
}

bool DownloadRequest::_pIsCacheInDate() const {
    const std::optional<int> lifetime = FindLifetime();
    if (!lifetime) return true;
    const DateTime now = DateTime::UtcNow();
    const DateTime answered = Http::ParseDate(FindHeader(DATE_KEY).value_or("")).value_or(now);
    return *lifetime > 0 && now < answered + TimeSpan::FromSeconds(*lifetime);
}

}  // namespace TovakEngine
