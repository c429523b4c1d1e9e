/*
 * Builds an address by appending text and remembering which part came last. The Append methods for
 * the single parts name the range of parts they may follow, and the private Append checks it, so
 * scheme, authority, path and query can only come in that order. SetUrl takes up an existing
 * address by working out its last part.
 */
#include "online/UrlBuilder.h"

#include <stdexcept>

#include "runtime/core/Text.h"
#include "runtime/http/Http.h"

namespace TovakEngine {

using enum UrlBuilder::EPart;

std::string UrlBuilder::UrlEncode(const std::string& text) { return Http::Escape(text); }

UrlBuilder::EPart UrlBuilder::GetLastPart(const std::string& url) {
    // Comes first, because a query may contain slashes that would mislead the checks below.
    if (url.find('?') != url.npos) return QUERY;
    const size_t slash = url.rfind('/');
    if (slash == url.npos) return url.find(':') == url.npos ? NULL_ : SCHEME;
    if (slash < 2) throw std::logic_error(Format("Invalid slash placement: {0}", slash));
    return url[slash - 1] == '/' ? AUTH : PATH;
}

UrlBuilder& UrlBuilder::Append(EPart earliest, EPart latest, const std::string& text, EPart part) {
    // Relies on the numeric order of EPart. It throws before anything is changed.
    if (_lastPart < earliest || _lastPart > latest)
        throw std::logic_error("Invalid call. _lastPart = " + std::string(EnumEntryName(ToText(_lastPart))));
    _sb += text;
    _lastPart = part;
    return *this;
}

UrlBuilder& UrlBuilder::SetUrl(const std::string& url) {
    // Before the text is stored, since this may throw and the old address must then stay.
    _lastPart = GetLastPart(url);
    _sb = url;
    return *this;
}
UrlBuilder& UrlBuilder::Reset() { return *this = UrlBuilder(); }

UrlBuilder& UrlBuilder::AppendScheme(const std::string& scheme) { return Append(NULL_, NULL_, scheme + ":", SCHEME); }
UrlBuilder& UrlBuilder::AppendAuthority(const std::string& host, const std::string& user, int port) {
    const std::string account = user.empty() ? "" : user + "@";
    // Host "example.org" with port 8080 gives "//example.org:8080"; a negative port is left out.
    return Append(SCHEME, SCHEME, "//" + account + host + (port < 0 ? "" : ":" + ToText(port)), AUTH);
}
UrlBuilder& UrlBuilder::AppendPath(const std::string& path) {
    // May follow a path, so "a" and then "b" give "/a/b".
    return Append(SCHEME, PATH, (path.starts_with('/') ? "" : "/") + path, PATH);
}
UrlBuilder& UrlBuilder::AppendQuery(const std::string& key, const std::string& value, bool doUrlEncode) {
    const std::string pair = doUrlEncode ? UrlEncode(key) + "=" + UrlEncode(value) : key + "=" + value;
    // The first pair after a path gets '?', later ones '&'. A query straight after the authority
    // is refused.
    return Append(PATH, QUERY, (_lastPart == PATH ? "?" : "&") + pair, QUERY);
}

}  // namespace TovakEngine
