// A place on an island where somebody can stand, and the ways from there to the next ones.
#pragma once

#include <array>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "runtime/core/Enum.h"
#include "runtime/core/SceneObject.h"

class WpMap;
struct WpActor;

// The eight directions round a place, each an eighth of its own level circle; they go round to the right.
enum class eLocalSectorFlags {
    FRWRD = 1,
    FRWRD_RIGHT = 2,
    RIGHT = 4,
    BACK_RIGHT = 8,
    BACK = 16,
    BACK_LEFT = 32,
    LEFT = 64,
    FRWRD_LEFT = 128
};
DESCRIBE_ENUM(eLocalSectorFlags, FRWRD, FRWRD_RIGHT, RIGHT, BACK_RIGHT, BACK, BACK_LEFT, LEFT, FRWRD_LEFT)

enum class eLinkType { WALK = 0, DROP = 1, FALL = 2, JUMP = 3, CROUCH = 4, NUM_TYPES = 5 };
DESCRIBE_ENUM(eLinkType, WALK, DROP, FALL, JUMP, CROUCH, NUM_TYPES)

struct Wp;

struct WpLink {
    DESCRIBED(WpLink)

    // Stored.
    eLinkType _type = eLinkType::WALK;
    uint32_t _idWp = 0;  // where it leads
    float _dist = 0;     // metres
    eLocalSectorFlags _sector = eLocalSectorFlags::FRWRD;

    // None and zero when the map has no such place.
    Wp* _wplinked = nullptr;
    Vec3 _dirWorld;
};

// Stored in a list of its own; where it is tells a scene object, which stands on the ground, upright on the slope, and is as
// large as the place.
struct Wp {
    DESCRIBED(Wp)
    static constexpr int NUM_SECTORS = 8;
    static constexpr float HALF_ROOT = 0.70710678f;
    static constexpr std::array<Vec3, NUM_SECTORS> DIR_TO_SECTOR_LOCAL = {
        Vec3{0, 0, 1},  {HALF_ROOT, 0, HALF_ROOT},   {1, 0, 0},  {HALF_ROOT, 0, -HALF_ROOT},
        Vec3{0, 0, -1}, {-HALF_ROOT, 0, -HALF_ROOT}, {-1, 0, 0}, {-HALF_ROOT, 0, HALF_ROOT}};

    // ---- directions ----

    static eLocalSectorFlags GetSectorFlagFromLocalDirection(Vec3 dir);  // straight up or down: FRWRD
    static int GetSectorIndexFromFlag(eLocalSectorFlags flag);           // 0 for anything but one of the eight
    static eLocalSectorFlags GetSectorFlagFromIndex(int index);          // FRWRD for anything but 1 to 7
    static eLocalSectorFlags GetOppositeSector(eLocalSectorFlags flag);  // BACK for anything but one of the eight
    eLocalSectorFlags GetSectorFlagFromWorldSpaceDirection(Vec3 worldDir) const;
    int GetSectorIndexFromWorldSpaceDirection(Vec3 worldDir) const;

    bool _pHasEdges() const { return int(_flagsEdges) != 0; }
    bool _pHasWalls() const { return int(_flagsWalls) != 0; }
    bool HasEdgeInSector(eLocalSectorFlags flag) const { return int(_flagsEdges) & int(flag); }
    bool HasWallInSector(eLocalSectorFlags flag) const { return int(_flagsWalls) & int(flag); }
    bool HasEdgeInDirection(Vec3 worldDir) const;
    // The other one lies away from the edge, or the wall, that both are at.
    bool IsCloserToEdge(const Wp& other) const { return IsCloser(other, _flagsEdges, other._flagsEdges); }
    bool IsCloserToWall(const Wp& other) const { return IsCloser(other, _flagsWalls, other._flagsWalls); }

    // ---- where it is; zero without a scene object ----

    Vec3 _pPosition() const { return _go ? _go->transform().Position() : Vec3(); }
    Vec3 _pNormal() const { return _go ? _go->transform().Up() : Vec3(); }
    float _pRadius() const { return _go ? _go->transform().LocalScale().x / 2 : 0; }
    void _pRadius(float radius);

    // ---- links ----

    // In stored order.
    std::span<const WpLink> GetLinksInSectorByIndex(int index) const;
    bool HasLinkToWp(uint32_t id) const;
    bool HasLinkToWpOfType(uint32_t id, eLinkType type) const;
    eLinkType GetLinkTypeToWp(uint32_t id) const;  // the highest of all that lead there; WALK without one

    // ---- loading ----

    void InitWp(const WpMap& map);
    void InitLinks(const WpMap& map);

    // ---- making a map ----

    void SetupForTool(Vec3 position, Vec3 normal, const WpActor& actorType, SceneObject& parent);
    void AddLinkToWpFromMapTool(eLocalSectorFlags sector, eLinkType type, Wp& target);
    void RemoveDuplicateLinks();          // one for each target stays: the highest type
    void RemoveDuplicateJumpDownLinks();  // in each sector the shortest stays
    void Shutdown();                      // its scene object goes

    // Stored.
    uint32_t _uId = 0;
    bool _isMergedWp = false;
    std::string _actorType;
    eLocalSectorFlags _flagsEdges{}, _flagsWalls{};
    std::vector<WpLink> _linkIterate;
    std::string _goName;

    size_t _index = 0;  // in its map
    Ref<SceneObject> _go;

private:
    bool IsCloser(const Wp& other, eLocalSectorFlags own, eLocalSectorFlags others) const;

    std::array<uint32_t, NUM_SECTORS + 1> _sectorEnds{};  // of each sector's links, which stand in a row
};

using WpList = std::vector<std::shared_ptr<Wp>>;
