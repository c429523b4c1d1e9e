#include "match/OwnRoom.h"

#include "match/NetworkConnectionManagerProject.h"
#include "net/ControllerNetworkUsers.h"
#include "runtime/core/Resources.h"

DESCRIBE(OwnRoom, Component)

void OwnRoom::OnCreation() {
    _isNeeded = !NetworkConnectionManager::_pExists();
    if (_isNeeded) Clone(Resources::Load<SceneObject>("StartUp"));
}
void OwnRoom::OnActivation() {
    if (std::exchange(_isNeeded, false)) Start(Open());
}

Routine OwnRoom::Open() {
    co_await NextFrame();
    const auto manager = NetworkConnectionManager::_pInstance().As<NetworkConnectionManagerProject>();
    if (!manager) co_return;
    manager->CreateOfflineRoom();
    while (!NetworkConnectionManager::_pIsInRoom()) co_await NextFrame();
    while (ControllerNetworkUsers::_pInstance()->FabricateBotNetworkUserFromLobby(false, false)) continue;
}
