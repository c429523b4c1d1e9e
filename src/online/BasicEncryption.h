// Makes a text unreadable at a glance, as letters from a to z, and readable again. It keeps no secret.
#pragma once

#include "engine/core/ControllerBase.h"
#include "runtime/core/Routine.h"

// The same text looks different each time. Key and offset are those of OnlineSettings, unless another key is given.
class BasicEncryption : public ControllerBase<BasicEncryption> {
    DESCRIBED(BasicEncryption)
public:
    using ReturnFunction = Callback<void(const std::string& text)>;
    static constexpr size_t CHARACTER_THRESHOLD = 200;  // so many in a frame

    static const Ref<BasicEncryption>& Instance() { return MakeInstance("BasicEncryption"); }

    static std::string EncryptImmediateFast(const std::string& input, const std::string& keyOverride = "");
    // Empty, after an error, for what is no scrambled text.
    static std::string DecryptImmediateFast(const std::string& input, const std::string& keyOverride = "");
    static bool IsEncryptionKeyValid(std::string_view key);

    // Over several frames, one text at a time; while busy the callback gets the input back, after an error.
    void encrypt(const std::string& input, const ReturnFunction& callback);
    void decrypt(const std::string& input, const ReturnFunction& callback);
    bool _pIsBusy() const { return _isBusy; }

private:
    bool Begin(const char* what);
    Routine Encrypt(std::string input, ReturnFunction callback);
    Routine Decrypt(std::string input, ReturnFunction callback);

    bool _isBusy = false;
};
