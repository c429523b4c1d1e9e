// Texts that many places show, kept ready in the present language.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "runtime/core/DateTime.h"
#include "runtime/core/Enum.h"

enum class eLoadoutObjectRarity;
enum class eStat;

class LocalisationHelper {
public:
    // The names of a rarity, a stat and an ability's range; empty for what is no range.
    static std::string GetLocalisedRarityString(auto rarity) { return TextAt("RARITY." + ToText(rarity)); }
    static std::string GetLocalisedStatString(auto stat) { return TextAt("STAT." + ToText(stat)); }
    static std::string GetLocalisedAbilityRangeString(auto range) {
        const auto found = Get()._abilityRangeStrings.find(ToText(range));
        return found == Get()._abilityRangeStrings.end() ? "" : found->second;
    }

    // Any of several; empty when there is none.
    static std::string GetRandomKilledString();   // {0} sank {1}
    static std::string GetRandomSuicideString();  // {0} sank by itself
    static std::string GetRandomDeathAtSeaTitle();
    static std::string GetRandomLoadingTip();

    // "1d 0h 5m 3s". Zeros behind the first unit show when they are included; the seconds then always do.
    static std::string ToStringDHMS(TimeSpan timeSpan, bool includeZeros, bool useLeadingZerosForSeconds,
                                    bool useLeadingZerosForMinutes, bool showDays, bool showHours, bool showMinutes,
                                    bool showSeconds);

    static std::string _pBotSuffix() { return ""; }  // behind the names of bots in lists of players

    // The texts of all variants below a key, in the order of the table.
    static std::vector<std::string> GetAllStringsAtPath(const std::string& path);
    static void ReloadText();  // done by itself when the language or the texts change

private:
    LocalisationHelper();
    static LocalisationHelper& Get();
    static std::string TextAt(const std::string& key);
    void Load();

    std::map<std::string, std::string> _abilityRangeStrings;
    std::vector<std::string> _killedMessages, _suicideMessages, _deathAtSeaTitles, _loadingTips;
    std::string _stringTimeSuffixDays, _stringTimeSuffixHours, _stringTimeSuffixMinutes, _stringTimeSuffixSeconds;
};
