/*
 * Makes up for a title that was never shown: the start-up object is cloned on creation, and on
 * activation a routine opens an offline room and fills it. Both steps are skipped if a connection
 * manager was there before.
 */
#include "match/OwnRoom.h"

#include "match/NetworkConnectionManagerProject.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/screens/ScreenFacade.h"
#include "progression/ControllerLoadout.h"
#include "runtime/core/Resources.h"

DESCRIBE(OwnRoom, Component)

void OwnRoom::OnCreation() {
    // Must be asked before the clone, which may bring a manager itself.
    _isNeeded = !NetworkConnectionManager::_pExists();
    if (_isNeeded) Clone(Resources::Load<SceneObject>("StartUp"));
}
void OwnRoom::OnActivation() {
    // The flag is cleared as it is read, so a second activation opens no second room.
    if (std::exchange(_isNeeded, false)) Start(Open());
}

// Each wait tries again in the next frame. The last loop adds bots until no more can be made.
Routine OwnRoom::Open() {
    const auto hasScreens = [] {
        const Ref<ScreenFacade>& screens = Facades<ScreenFacade>::Instance();
        return screens && screens->FindScreen("ScreenLoadingGeneric");
    };
    // A ship without a crew would be sunk by the first shot.
    while (!hasScreens() || !ControllerLoadout::_pHasFullLoadout()) co_await NextFrame();
    const auto manager = NetworkConnectionManager::_pInstance().As<NetworkConnectionManagerProject>();
    if (manager) manager->CreateOfflineRoom();
    while (!ControllerNetworkUsers::_pLocalPlayerUser()) co_await NextFrame();
    while (ControllerNetworkUsers::_pInstance()->FabricateBotNetworkUserFromLobby(false, false)) continue;
}
