// A ship as the game's data knows it.
#pragma once

#include "progression/LoadoutObject.h"
#include "progression/eLoadOutObject.h"
#include "progression/ePooledTypeNetwork.h"
#include "runtime/core/Maths.h"

class SceneObject;

class Crew;

class Ship : public LoadoutObject {
    DESCRIBED(Ship)
public:
    class Skin : public Referable {
        DESCRIBED(Skin)
    public:
        std::string _pDisplayNameLocalised() const;
        std::string _pDescriptionLocalised() const;
        int _pCost() const { return _cost; }  // gold
        void _pCost(int cost) { _cost = cost; }
        float _pHopperHue() const { return _hopperHue; }  // 0..1

        void ApplyToShip(SceneObject& ship) const;  // the hull of a model

    private:
        std::string _displayNameLocId, _descriptionLocId;
        int _cost = 0;
        Ref<Material> _material;
        float _hopperHue = 0;
    };

    eCrewOrShip _pCrewOrShip() const override { return eCrewOrShip::SHIP; }

    ePooledTypeNetwork _pShipPool() const { return _shipPool; }
    const std::vector<Skin>& _pSkins() const { return _skins; }
    int _pNumSkins() const { return int(_skins.size()); }
    // A model of this ship gets a skin and the sails of its crew; who is none leaves what is there.
    void RigModel(SceneObject& model, int skinIdx, const Ref<Crew>& front, const Ref<Crew>& rear);
    Ref<Skin> GetSkin(int idx);                                          // 0: the default skin
    Vec2 _pWindMultiplierRange() const { return _windMultiplierRange; }  // minimum, maximum

private:
    ePooledTypeNetwork _shipPool = ePooledTypeNetwork::ACTOR_BOAT_DEFAULT;
    std::vector<Skin> _skins;
    Vec2 _windMultiplierRange;
};
