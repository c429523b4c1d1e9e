// Makes the ways over an island for those who go there by themselves, and tells where they lead.
#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "ai/navigation/mapper/WpMapper.h"

// For tools. The island is a template, and stands alone in the scene. What moves is in the way,
// but one can ride on what goes to and fro.
class IslandChart {
public:
    explicit IslandChart(const std::string& island);  // "AnchorIsle", of assets/templates/Islands/
    ~IslandChart();

    static std::vector<std::string> Islands();      // all on which there is something to fetch
    static bool IsIsland(const std::string& name);  // a template on which one can land

    // Of the pirate and all that stops or carries him: another text when one of them has changed.
    std::string Shape() const;
    bool IsUpToDate() const;  // the packaged ways belong to this shape

    bool _pHasWays() const { return _hasWays; }  // the template of the island holds some
    bool _pIsForBots() const;                    // they go there

    void Make();
    WpMap* _pMap();  // the one made, else the packaged one; none without any

    struct Goal {
        std::string name;
        Vec3 place;
    };
    // Landing points, chest and prize that cannot be reached from each other.
    std::vector<std::string> Unreachable();
    // From above: the ground, the lighter the higher, and the ways, in the colours of their kinds.
    bool SavePicture(const std::filesystem::path& file);
    // Into the folder of assets: templates/Ways/ and texts/ways/.
    void Write(const std::filesystem::path& assets);

private:
    struct Ride {  // on a lift or a raft
        Ref<SceneObject> thing, atOtherEnd;
        Vec3 from, to;  // where one stands on it
    };
    std::vector<Ride> AddRides();
    std::vector<Goal> Landings() const;

    std::string _name;
    Ref<SceneObject> _island;
    bool _hasWays;
    Ref<WpMapper> _mapper;
    Ref<WpMaps> _maps;
};
