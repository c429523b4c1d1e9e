// What goes through the wrapper of the streaming service, in the log.
#pragma once

#include "runtime/core/Log.h"

namespace Vistrel {

class VslLog {
public:
    static constexpr const char* Hidden = "***";  // stands for what nobody may read there

    static void Log(std::string_view message, ::Log::Place place = ::Log::Place::Current()) {
        ::Log::Info(message, nullptr, place);
    }
    // The message of an event without the player's access token.
    static std::string WithoutToken(std::string message);
};

}  // namespace Vistrel
