// What a LevelMap is made of, and how that is stored.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "runtime/core/Enum.h"
#include "runtime/core/Maths.h"

// The eight neighbours on the grid.
enum class eLink {
    NORTH = 0,
    NORTH_EAST = 1,
    EAST = 2,
    SOUTH_EAST = 3,
    SOUTH = 4,
    SOUTH_WEST = 5,
    WEST = 6,
    NORTH_WEST = 7
};
DESCRIBE_ENUM(eLink, NORTH, NORTH_EAST, EAST, SOUTH_EAST, SOUTH, SOUTH_WEST, WEST, NORTH_WEST)

struct PosData;

struct LinkData {
    int _linkedWpId = 0;
    bool _jumpLink = false;
    float _yDiff = 0;  // metres up
    Vec3 _posOwner, _posLink;
    PosData* _posDataLinkedTo = nullptr;  // as long as the map lives
};

// Where somebody can stand.
struct PosData {
    PosData() = default;
    PosData(int id, Vec3 position) : _uId(id), _pos(position), _posRunTime(position) {}

    void RemoveLinksToWpId(int id);  // the first one found

    int _uId = 0;
    Vec3 _pos, _posRunTime;  // on the map; in the world
    std::array<std::vector<LinkData>, 8> _links;
};

struct StoredData {
    DESCRIBED(StoredData)

    void TranslateToSaveData();
    void TranslateToGameData();  // a text that can't be read changes nothing

    int _uId = -1;
    Vec3 _pos;
    std::string _linksList;                  // {"NORTH": [12, 40]}
    std::array<std::vector<int>, 8> _links;  // the same ids
};
