// Keeps the player's progress in the cloud save of the streaming service.
#pragma once

#include "persistence/SaveDataBackend_RemoteSaveSerializedBase.h"

namespace TovakEngine {

// One slot holds all of it, as text. Where device and service differ, what is saved wins over what lies there, and what
// lies there over what would be read here. When the service cannot be reached, the player goes on from the copy on the
// device, and what is earned there counts when the service is back.
class SaveDataBackend_VistrelCloudSave : public SaveDataBackend_RemoteSaveSerializedBase {
public:
    static constexpr const char* CLOUD_SAVE_SLOT_ID = "MAIN";

    explicit SaveDataBackend_VistrelCloudSave(IReadOnlySignInService* signInService);

protected:
    void RemoteSaveImpl(const std::string& serializedData, const DOnRemoteSaveImplResult& onResult) override;
    void RemoteLoadImpl(const DOnRemoteLoadImplResult& onResult) override;

private:
    static void SaveToCloudAsync(const std::string& serializedData, const DOnRemoteSaveImplResult& onResult);
    static void ReadFromCloudAsync(const DOnRemoteLoadImplResult& onResult);
};

}  // namespace TovakEngine
