// Plain records as JSON, member by member.
#pragma once

#include <string>
#include <string_view>

#include "runtime/core/Type.h"

// Enumerations are numbers. Reading keeps the default for what is missing, null or of another kind, and ignores unknown
// members. Throws JsonError on malformed text.
class JsonRecord {
public:
    template <class T>
    static void Read(std::string_view text, T& record) {
        ReadPlace(text, {&TypeOf<T>(), &record});
    }
    template <class T>
    static std::string Write(const T& record) {
        return WritePlace({&TypeOf<T>(), const_cast<T*>(&record)});
    }

private:
    static void ReadPlace(std::string_view text, Place place);
    static std::string WritePlace(Place place);
};
