// Shows while a room is looked for, and leads into its arena.
#pragma once

#include "net/NetworkConnectionManager.h"
#include "presentation/screens/ScreenBaseProject.h"

class ScreenMpFrontEnd : public ScreenBaseProject<ScreenMpFrontEnd> {
    DESCRIBED(ScreenMpFrontEnd)
public:
    // False, and without a line a notice, when the player can't set sail: something is missing in the loadout, too.
    static bool IsReadyToSail();
    // Into the arena of the game mode that was chosen.
    static void SetSail(Action onShowComplete = nullptr);

    void _pNetworkSceneToLoad(const std::string& scene) { _networkSceneToLoad = scene; }
    void AbortLoad();  // only while it shows
    void CancelMpProcedure();

protected:
    void OnShowScreen() override;
    void OnExitScreen() override;
    void OnScreenShowComplete() override;
    void Tick() override;
    void OnDeviceBackButtonPressed(bool& isHandled) override { isHandled = true; }

private:
    void OnInternalStateChange(NetworkConnectionManager::eState state);
    void LeadToArena() const;

    Ref<SceneObject> _loadingScreenTip;  // authored
    std::string _networkSceneToLoad;
    bool _isConnectionInterupted = false, _abort = false;
};
