// A field of a form that goes to a server.
#pragma once

#include <optional>
#include <string>
#include <vector>

namespace TovakEngine {

struct FormDataEntry {
    // One without a value is an error, and empty.
    FormDataEntry(std::string key, const std::optional<std::string>& value, bool doEncrypt = false);

    std::string key, value;
    bool doEncrypt;  // FormDataEncryption scrambles it
};
using FormData = std::vector<FormDataEntry>;

}  // namespace TovakEngine
