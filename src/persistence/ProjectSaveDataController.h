// Moves the save slots to the player's cloud save, once all save data has loaded and the cloud can be reached.
#pragma once

#include "persistence/ISaveDataBackend.h"

namespace TovakEngine {

class ProjectSaveDataController {
public:
    // Set by the streaming platform before the first scene. None: the slots stay on the device.
    static inline Callback<ISaveDataBackend*()> CloudSaveBackend;

    static void InitOnLoad();

private:
    static void OnSaveDataLoaded();
    static void InitCloudSave();
};

}  // namespace TovakEngine
