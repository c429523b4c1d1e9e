/*
 * Gives SaveSlotFacade the cloud backend once the save data has loaded and the cloud is
 * accessible. InitOnLoad gets to InitCloudSave directly or by way of OnSaveDataLoaded.
 */
#include "persistence/ProjectSaveDataController.h"

#include "persistence/SaveSlotFacade.h"
#include "runtime/core/Game.h"

namespace TovakEngine {

void ProjectSaveDataController::InitOnLoad() {
    if (SaveDataFacade::_pHasLoaded()) InitCloudSave();
    else SaveDataFacade::_pOnLoaded.Add(&ProjectSaveDataController::OnSaveDataLoaded);
}
RUN_ON_LOAD(ProjectSaveDataController::InitOnLoad)

void ProjectSaveDataController::OnSaveDataLoaded() {
    SaveDataFacade::_pOnLoaded.Remove(&ProjectSaveDataController::OnSaveDataLoaded);
    InitCloudSave();
}

// Comes back each time the access changes, until there is some.
void ProjectSaveDataController::InitCloudSave() {
    ISaveDataBackend* cloud = CloudSaveBackend();
    if (!cloud) return;
    static bool isWaiting = false;
    const bool wasWaiting = std::exchange(isWaiting, !cloud->_pIsAccessible());
    // Subscribes only when the waiting begins; a further call that still finds no access keeps the
    // subscription it has.
    if (isWaiting && !wasWaiting) cloud->_pOnAccessibleStateChanged().Add(&ProjectSaveDataController::InitCloudSave);
    if (isWaiting) return;
    // Unsubscribed before the switch, so that later changes of access do not set the backend
    // again.
    if (wasWaiting) cloud->_pOnAccessibleStateChanged().Remove(&ProjectSaveDataController::InitCloudSave);
    SaveSlotFacade::SetBackend(SaveDataGroup::BackendParams::NonDefaultBackend(*cloud, false));
}

}  // namespace TovakEngine
