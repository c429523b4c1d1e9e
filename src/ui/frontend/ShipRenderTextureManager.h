// Draws the pictures of the player's ships, with the sails of the present crew and the skins that they wear.
#pragma once

#include <optional>

#include "engine/core/InitialisationObject.h"
#include "ui/frontend/ShipRenderTextureManager_PhotoBooth.h"

// Lives from its start-up job on. A picture is drawn when somebody asks for it, and stays until the next one.
class ShipRenderTextureManager : public InitialisationObject {
    DESCRIBED(ShipRenderTextureManager)
public:
    using PhotoBooth = ShipRenderTextureManager_PhotoBooth;

    static constexpr int NUM_DUPLICATES_TO_MAKE = 3;  // of each booth: one ship can be drawn four times in a frame

    static const Ref<ShipRenderTextureManager>& _pInstance() { return _instance; }

    void UpdateMainTextures();  // of all ships
    void UpdateMainTexture(const std::string& shipId);
    void OnShipLooksChanged(const std::string& shipId);
    // Who is not named comes from the present loadout, and so does the skin.
    void UpdateRenderTexture(const Ref<RenderTexture>& texture, const std::string& shipId,
                             Ref<Crew> crewMember1 = nullptr, Ref<Crew> crewMember2 = nullptr,
                             std::optional<int> skinIdx = std::nullopt);
    Ref<PhotoBooth> GetUnusedBooth(const std::string& shipId) const;  // none, and an error, when there is none

    // The ships stand in a light of their own; that of the scene goes on for everybody else.
    void SetSceneLighting(Camera& booth) const;

protected:
    void startInitialising() override;

private:
    static inline Ref<ShipRenderTextureManager> _instance;

    Colour _ambientLight;                       // authored
    std::vector<Ref<PhotoBooth>> _photoBooths;  // authored: one for each ship
};
