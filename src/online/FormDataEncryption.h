// Scrambles those fields of a form that are marked for it.
#pragma once

#include "online/DownloadRequest.h"

class FormDataEncryption {
public:
    using FormData = TovakEngine::FormData;
    using Request = std::shared_ptr<TovakEngine::DownloadRequest>;

    // Each field for itself, or all packed into one of that name, which stands last.
    static void EncryptImmediate(FormData& formData, const std::string& encryptionKeyOverride = "",
                                 const std::string& singleEncryptedEntryKey = "");
    static void DecryptImmediate(FormData& formData, const std::string& encryptionKeyOverride = "",
                                 const std::string& singleEncryptedEntryKey = "");

    // Each for itself; long ones take several frames. Then the request can be sent.
    static void Encrypt(const Request& request, const Callback<void(const Request&)>& onComplete);
};
