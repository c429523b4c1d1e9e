/*
 * Runs web requests through curl and turns text to and from the form that addresses and forms
 * need. Send() either answers at once from a local file or hands a curl handle to the one shared
 * multi handle. Poll(), called in the REQUESTS phase, moves the transfers on, while curl calls
 * back with headers and pieces of the body, which land in the request. A transfer that ends leaves
 * the shared map, and Finish() settles error, progress and done flag.
 */
#include "runtime/http/Http.h"

#include <curl/curl.h>

#include <algorithm>
#include <map>

#include "runtime/core/Game.h"
#include "runtime/core/Text.h"
#include "runtime/files/Files.h"

namespace {

constexpr float SmallestStep = 0.00002f;  // of the progress, in a frame that brought bytes

}  // namespace

struct HttpRequest::Transfer {
    // The handle leaves the multi handle before it is cleaned up, and the header list goes last,
    // since curl uses it without copying.
    ~Transfer() {
        if (!easy) return;
        curl_multi_remove_handle(Multi(), easy);
        curl_easy_cleanup(easy);
        curl_slist_free_all(headers);
    }
    static CURLM* Multi() {
        static CURLM* const multi = (curl_global_init(CURL_GLOBAL_DEFAULT), curl_multi_init());
        return multi;
    }

    CURL* easy = nullptr;
    curl_slist* headers = nullptr;
    std::shared_ptr<void> realTime = Game::RealTime();  // somebody outside needs real seconds to answer
    size_t seen = 0;                                    // bytes at the last frame
};

// All that are under way.
class HttpTransfers {
public:
    static std::map<CURL*, HttpRequest*>& Running() {
        static auto& running = *new std::map<CURL*, HttpRequest*>();
        return running;
    }

    static size_t OnBody(const char* data, size_t size, size_t count, void* user) {
        auto& request = *static_cast<HttpRequest*>(user);
        // Taking fewer bytes than were offered makes curl end the transfer with an error. A body
        // of exactly the limit is still accepted.
        if (request._body.size() + size * count > request._sizeLimit) return 0;
        request._body.append(data, size * count);
        return size * count;
    }

    static size_t OnHeader(const char* data, size_t size, size_t count, void* user) {
        auto& request = *static_cast<HttpRequest*>(user);
        const std::string_view line = Trim({data, size * count});
        if (line.starts_with("HTTP/")) request._headers.clear();  // of an answer that led on to another one
        // Only the first colon parts name from value, so "X: a:b" gives "a:b". Lines without a
        // colon, such as the blank one at the end, are skipped.
        const size_t colon = line.find(':');
        if (colon != line.npos) request._headers.emplace_back(line.substr(0, colon), Trim(line.substr(colon + 1)));
        return size * count;
    }

    static void Poll() {
        if (Running().empty()) return;
        int count = 0;
        curl_multi_perform(HttpRequest::Transfer::Multi(), &count);
        for (const auto& [easy, request] : Running()) TellProgress(*request);
        while (const CURLMsg* message = curl_multi_info_read(HttpRequest::Transfer::Multi(), &count)) {
            if (message->msg != CURLMSG_DONE) continue;
            const auto found = Running().find(message->easy_handle);
            if (found == Running().end()) continue;
            HttpRequest& request = *found->second;
            // Copied now, because message is no longer valid once the transfer is reset and its
            // handle removed. The response code needs the handle as well.
            const CURLcode result = message->data.result;
            long code = 0;
            curl_easy_getinfo(message->easy_handle, CURLINFO_RESPONSE_CODE, &code);
            request._code = int(code);
            Running().erase(found);
            request._transfer.reset();
            if (result != CURLE_OK) request.Finish(curl_easy_strerror(result));
            else if (code >= 400) request.Finish(Format("The server answered {0}", code));
            else request.Finish(std::nullopt);
        }
    }

    static void TellProgress(HttpRequest& request) {
        const size_t now = request._body.size();
        if (std::exchange(request._transfer->seen, now) == now) return;
        // curl gives -1 for an unknown length. Then 65536 bytes make 0.5, and 196608 make 0.75.
        curl_off_t total = 0;
        curl_easy_getinfo(request._transfer->easy, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &total);
        // Without a length it creeps towards the end.
        const float share = total > 0 ? float(double(now) / double(total)) : 1 - 1 / (1 + float(now) / 65536);
        // 1 is left to Finish(), so a transfer never looks complete before its result is known.
        const float next = std::min(share, 0.99f);
        // A frame that brought bytes has to show a change. At 0.99 with next 0.99 the progress
        // goes to 0.98996, and in the following frame back to 0.99. Close to 0 it steps up
        // instead: from 0 with next 0.00001 to 0.00004.
        const bool isTooClose = std::abs(next - request._progress) < SmallestStep;
        request._progress = !isTooClose               ? next
                            : next > 2 * SmallestStep ? request._progress - 2 * SmallestStep
                                                      : request._progress + 2 * SmallestStep;
    }
};
static const int polling = (Game::InPhase(Phase::REQUESTS, &HttpTransfers::Poll), 0);

HttpRequest::HttpRequest(std::string address) : _address(std::move(address)) {}
HttpRequest::~HttpRequest() { Dispose(); }
// curl holds a pointer to this request, so the transfer must not outlive it. The map entry goes
// first, as its key is the handle that reset() frees.
void HttpRequest::Dispose() {
    if (!_transfer) return;
    HttpTransfers::Running().erase(_transfer->easy);
    _transfer.reset();
}

void HttpRequest::SetHeader(const std::string& name, const std::string& value) {
    std::erase_if(_sentHeaders, [&](const auto& header) { return SameIgnoringCase(header.first, name); });
    _sentHeaders.emplace_back(name, value);
}

void HttpRequest::Finish(std::optional<std::string> error) {
    _error = std::move(error);
    _progress = 1;
    _isDone = true;
}

void HttpRequest::ReadFile(const std::string& path) {
    auto bytes = Files::ReadBytes(path);
    // A local file gives the code of a web answer, 200, when it was read, and 0 with an error when
    // not. The request is done before Send() returns.
    _code = bytes ? 200 : 0;
    const std::optional<std::string> error = bytes ? std::nullopt : std::optional("There is no file " + path);
    if (bytes) _body = std::move(*bytes);
    Finish(error);
}

void HttpRequest::Send() {
    // A request can be sent again: what still runs is given up, and the results of the last time
    // are cleared.
    Dispose();
    _isDone = false;
    _error.reset();
    _body.clear(), _headers.clear(), _texture.reset();
    _progress = 0, _code = 0;
    // Paths are taken as they stand.
    const std::string packaged = "jar:file://" + Files::Package().string() + "!/assets/";
    if (_address.starts_with(packaged)) return ReadFile(Files::StreamingAssets() / _address.substr(packaged.size()));
    if (_address.starts_with("file://")) return ReadFile(_address.substr(7));
    if (_address.starts_with("jar:")) return Finish("There is no file " + _address);

    _transfer = std::make_unique<Transfer>();
    CURL* const easy = _transfer->easy = curl_easy_init();
    curl_easy_setopt(easy, CURLOPT_URL, _address.c_str());
    // Redirects are held to the same two protocols, so no answer can lead curl to a local file.
    curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(easy, CURLOPT_MAXREDIRS, 5L);
    // Without this, curl may use signals for the time limits of name look-ups, which does not go
    // well with several threads.
    curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(easy, CURLOPT_QUICK_EXIT, 1L);  // or whoever gives up would wait for a name server that is silent
    curl_easy_setopt(easy, CURLOPT_ACCEPT_ENCODING, "");
    curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, &HttpTransfers::OnBody);
    curl_easy_setopt(easy, CURLOPT_WRITEDATA, this);
    curl_easy_setopt(easy, CURLOPT_HEADERFUNCTION, &HttpTransfers::OnHeader);
    curl_easy_setopt(easy, CURLOPT_HEADERDATA, this);
    if (_timeLimit > 0) curl_easy_setopt(easy, CURLOPT_TIMEOUT_MS, long(_timeLimit * 1000));
    if (_post) {
        // The size is given because the bytes may contain zeros. curl does not copy them, so _post
        // has to stay unchanged while the transfer runs.
        curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(_post->size()));
        curl_easy_setopt(easy, CURLOPT_POSTFIELDS, _post->c_str());
        SetHeader("Content-Type", _contentType);
        SetHeader("Expect", "");
    }
    for (const auto& [name, value] : _sentHeaders) {
        // A line that ends at the colon makes curl leave out that header, even one it would add by
        // itself.
        std::string line = name + (value.empty() ? ":" : ": " + value);
        std::erase_if(line, [](char c) { return c == '\r' || c == '\n'; });  // a value adds no headers of its own
        _transfer->headers = curl_slist_append(_transfer->headers, line.c_str());
    }
    curl_easy_setopt(easy, CURLOPT_HTTPHEADER, _transfer->headers);
    curl_multi_add_handle(Transfer::Multi(), easy);
    HttpTransfers::Running()[easy] = this;
}

std::string HttpRequest::Header(const std::string& name) const {
    for (const auto& [known, value] : _headers)
        if (SameIgnoringCase(known, name)) return value;
    return "";
}
std::string_view HttpRequest::Text() const { return WithoutByteOrderMark(_body); }
Texture* HttpRequest::GetTexture() {
    // Made at the first call and kept until the next Send(); the request owns it. Without a usable
    // picture it is one of 8 by 8, so the result is never null.
    if (!_texture && _isDone && !_error) _texture = Texture::FromBytes(_body);
    if (!_texture) _texture = std::make_unique<Texture>(8, 8);
    return _texture.get();
}
std::shared_ptr<AssetBundle> HttpRequest::Bundle() { return _isDone && !_error ? AssetBundle::Open(_body) : nullptr; }

// ---- requests ----

std::unique_ptr<HttpRequest> Http::Get(const std::string& address) {
    return std::unique_ptr<HttpRequest>(new HttpRequest(address));
}
std::unique_ptr<HttpRequest> Http::Post(const std::string& address, std::string bytes, const std::string& contentType) {
    auto request = Get(address);
    // Send() asks whether there is a body, not how long it is, so an empty one is posted, too.
    request->_post = std::move(bytes);
    request->_contentType = contentType;
    return request;
}
std::unique_ptr<HttpRequest> Http::PostForm(const std::string& address, const HttpRequest::Fields& fields) {
    std::string form;
    for (const auto& [name, value] : fields) form += (form.empty() ? "" : "&") + Escape(name) + "=" + Escape(value);
    return Post(address, form, "application/x-www-form-urlencoded");
}

std::string Http::Escape(std::string_view text) {
    static constexpr std::string_view special = "!\"#$%&'+,/:;<=>?@[\\]^`{|}";
    std::string escaped;
    for (const char c : text) {
        // Unsigned, as a char from 0x80 on may be negative and would index outside the digits.
        // Letters beyond ASCII go byte by byte: é becomes %c3%a9.
        const auto byte = uint8_t(c);
        if (c == ' ') escaped += '+';
        else if (byte < 0x20 || byte > 0x7e || special.find(c) != special.npos) {
            escaped += '%';
            escaped += "0123456789abcdef"[byte >> 4];
            escaped += "0123456789abcdef"[byte & 15];
        } else escaped += c;
    }
    return escaped;
}

std::string Http::Unescape(std::string_view text) {
    if (text.find_first_of("%+") == text.npos) return std::string(text);
    const auto digit = [](char c) {
        return c >= '0' && c <= '9'   ? c - '0'
               : c >= 'a' && c <= 'f' ? c - 'a' + 10
               : c >= 'A' && c <= 'F' ? c - 'A' + 10
                                      : -1;
    };
    std::string bytes;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '+') bytes += ' ';
        else if (text[i] == '%' && i + 2 < text.size()) {
            // %41 gives 4 * 16 + 1 = 65, an A. A wrong digit turns all three characters into one
            // question mark, while a % with fewer than two characters after it is kept as it
            // stands.
            const int high = digit(text[i + 1]), low = digit(text[i + 2]);
            bytes += high < 0 || low < 0 ? '?' : char(high * 16 + low);
            i += 2;
        } else bytes += text[i];
    }
    // Done at the end, since a letter beyond ASCII comes as several escapes, whose bytes are not
    // valid one by one.
    return CleanUtf8(bytes);
}

std::optional<DateTime> Http::ParseDate(const std::string& text) {
    return ParseDateTime(text, "ddd, dd MMM yyyy HH:mm:ss 'GMT'");
}
