// An arched chain from one ship to another, and what it does to them while it holds.
#pragma once

#include <vector>

#include "runtime/core/Maths.h"
#include "runtime/core/SceneObject.h"

class ActorVisualBoat;
enum class ePooledTypeLocal;

// Every machine draws its own. What links do is done on the machine that simulates the ship concerned.
class ShipLink {
public:
    struct KillChainLink {
        Vec3 _pos, _normal;  // it is lifted along the second
    };

    ShipLink(ActorVisualBoat* boatOwner, ActorVisualBoat* boatTarget);
    ShipLink(Vec3 posOrigin, ActorVisualBoat* boatTarget);  // from a place where a ship was
    virtual ~ShipLink() = default;

    virtual bool _pIsValid() const;
    bool _pHasChain() const { return !_killChain.empty(); }
    Vec3 _pPosOrigin() const;

    virtual void Update() { UpdateChain(); }
    virtual void Clear() { _killChain.clear(); }

protected:
    virtual int _pNumChainLinks() const = 0;  // points
    virtual float _pArchHeight() const = 0;   // metres
    void UpdateChain();
    static bool IsAfloat(const Ref<ActorVisualBoat>& ship);

    Ref<ActorVisualBoat> _boatOwner, _boatTarget;
    Vec3 _posOrigin;
    float _heightAboveTarget = 0;  // metres
    std::vector<KillChainLink> _killChain;
};

// Grows from its beginning to the target, a tip at its end, out of things from the local pools. Each kind clears itself in
// its destructor.
class ShipLinkVisible : public ShipLink {
public:
    using ShipLink::ShipLink;

    bool _pLinkComplete() const { return _shareGrown >= 1; }
    const std::vector<Ref<SceneObject>>& _pLinks() const { return _links; }

    void Update() override;
    void Clear() override;

protected:
    virtual float _pTimeFill() const = 0;        // seconds until it arrives
    virtual float _pWidth() const { return 1; }  // shares of the model's
    virtual ePooledTypeLocal _pPooledTypeLink() const = 0;
    virtual ePooledTypeLocal _pPooledTypeTip() const = 0;

    bool _allignTipToTargetOnConnect = false;  // else it points along the chain
    Ref<SceneObject> _goEndObject;

private:
    void UpdateBeamLinks();
    void PlaceTip(size_t segment, Vec3 end, Vec3 way);
    void ReturnBeamToPool();
    void Shorten(size_t segments);

    float _shareGrown = 0;
    std::vector<Ref<SceneObject>> _links;
};
