// All events that the game may tell, with their parameters. A new one needs a line here, and the consent of whoever
// answers for what is collected.
#pragma once

#include <gmock/gmock.h>

#include <regex>
#include <set>

namespace EventList {

inline const std::set<std::string> ALL{
    "SHIP_SET INTERNAL_ID",
    "CREW_MEMBER_SET SLOT_ID INTERNAL_ID",
    "PLAYER_KILLED_SHIP COUNT CREW1 CREW2 SHIP",
    "FTUE_MODULE_COMPLETE FTUE_ID",
    "CREW_UNLOCK INTERNAL_ID TIME",
    "SHIP_UNLOCK INTERNAL_ID TIME",
    "CREW_LEVELUP INTERNAL_ID LEVEL",
    "SHIP_LEVELUP INTERNAL_ID LEVEL",
    "ARENA_CHANGE INTERNAL_ID RAISE",
    "BR_COMPLETED PLACE",  // and counts of power-ups: SPEED_AWARDED, HEALTH_COLLECTED
    "TIME_SESSION TIME",
    "TIME_TOTAL TIME",
};

// Of what was logged, without "Event ".
inline std::vector<std::string> In(const std::vector<std::string>& texts) {
    std::vector<std::string> events;
    for (const std::string& text : texts)
        if (text.starts_with("Event ")) events.push_back(text.substr(6));
    return events;
}

inline void Check(const std::vector<std::string>& events) {
    static const std::regex value("=[^ ]*"), count(" [A-Z_]+_(AWARDED|COLLECTED)");
    for (const std::string& event : events) {
        const std::string shape = std::regex_replace(std::regex_replace(event, value, ""), count, "");
        EXPECT_TRUE(ALL.contains(shape)) << event;
    }
}

}  // namespace EventList
