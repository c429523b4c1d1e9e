// Puts an address together, part by part, and refuses one out of turn.
#pragma once

#include <string>

#include "runtime/core/Enum.h"

namespace TovakEngine {

//     UrlBuilder().AppendScheme("https").AppendAuthority("example.org").AppendPath("search").AppendQuery("q", "a&b", true)
class UrlBuilder {
public:
    enum class EPart { NULL_ = 0, SCHEME = 1, AUTH = 2, PATH = 3, QUERY = 4 };

    UrlBuilder() = default;
    explicit UrlBuilder(const std::string& url) { SetUrl(url); }

    // Each throws std::logic_error where it does not belong, and leaves the address as it was.
    UrlBuilder& SetUrl(const std::string& url);
    UrlBuilder& Reset();
    UrlBuilder& AppendScheme(const std::string& scheme);
    UrlBuilder& AppendAuthority(const std::string& host, const std::string& user = "", int port = -1);
    UrlBuilder& AppendPath(const std::string& path);
    UrlBuilder& AppendQuery(const std::string& key, const std::string& value, bool doUrlEncode);

    static std::string UrlEncode(const std::string& text);
    static EPart GetLastPart(const std::string& url);
    const std::string& ToString() const { return _sb; }

private:
    UrlBuilder& Append(EPart earliest, EPart latest, const std::string& text, EPart part);

    std::string _sb;
    EPart _lastPart = EPart::NULL_;
};
DESCRIBE_ENUM(UrlBuilder::EPart, NULL_, SCHEME, AUTH, PATH, QUERY)

}  // namespace TovakEngine
