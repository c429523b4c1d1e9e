#include "platform/streaming/sdk/VslLog.h"

namespace Vistrel {

// Messages lie in messages: the deeper one lies, the more backslashes stand before its quotes. A text ends at the first
// quote with as many as it began with.
std::string VslLog::WithoutToken(std::string message) {
    constexpr std::string_view Name = "vistrelAccessToken", Blanks = " \t\r\n";
    for (size_t at = 0; (at = message.find(Name, at)) != message.npos;) {
        at = message.find_first_not_of("\\\" \t\r\n", at + Name.size());
        if (at == message.npos || message[at] != ':') continue;
        const size_t mark = message.find_first_not_of(Blanks, at + 1);
        const size_t begin = message.find_first_not_of('\\', mark) + 1;
        if (begin == 0 || message[begin - 1] != '"') continue;
        const std::string quote = message.substr(mark, begin - mark);
        size_t end = message.find(quote, begin);
        while (end != message.npos && message[end - 1] == '\\') end = message.find(quote, end + 1);
        message.replace(begin, std::min(end, message.size()) - begin, Hidden);
    }
    return message;
}

}  // namespace Vistrel
