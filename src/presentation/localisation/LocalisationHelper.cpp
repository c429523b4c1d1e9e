/*
 * Keeps often used texts in one shared object, so that showing them needs no new lookup in the
 * table. Get() creates it at the first use, the constructor loads everything through
 * LocalisationFacade and then listens for text refreshes, and each refresh loads it all again. The
 * random picks and ToStringDHMS() read only these kept copies.
 */
#include "presentation/localisation/LocalisationHelper.h"

#include "engine/core/CollectionExtensions.h"
#include "presentation/localisation/LocalisationFacade.h"

using CollectionExtensions::GetRandom;

std::string LocalisationHelper::TextAt(const std::string& key) { return LocalisationFacade::Instance().GetString(key); }

LocalisationHelper& LocalisationHelper::Get() {
    // Its first refresh may lead back here.
    LocalisationFacade::Instance();
    // Made with new and never deleted, so it can still be used while other statics are being
    // destroyed at the program's end.
    static LocalisationHelper& helper = *new LocalisationHelper();
    return helper;
}

LocalisationHelper::LocalisationHelper() {
    Load();
    // Listening starts after the first load. The handler is a static method that goes through
    // Get(), and nothing has to remove it because the object is never destroyed.
    LocalisationFacade::_pOnTextRefresh.Add(&LocalisationHelper::ReloadText);
}

void LocalisationHelper::ReloadText() { Get().Load(); }

void LocalisationHelper::Load() {
    // These names are the map's keys, and GetLocalisedAbilityRangeString() looks them up by
    // ToText(range). A range that is not listed here gets an empty text.
    for (const std::string range : {"SHORT", "MEDIUM", "LONG"})
        _abilityRangeStrings[range] = TextAt("ABILITY_RANGE." + range);
    _killedMessages = GetAllStringsAtPath("KILLED_MESSAGE");
    _suicideMessages = GetAllStringsAtPath("SUICIDE_MESSAGE");
    _deathAtSeaTitles = GetAllStringsAtPath("SCREEN_DEATH_AT_SEA.TITLE");
    _loadingTips = GetAllStringsAtPath("LOADING_TIP");
    _stringTimeSuffixDays = TextAt("TIME_SUFFIX_DAYS");
    _stringTimeSuffixHours = TextAt("TIME_SUFFIX_HOURS");
    _stringTimeSuffixMinutes = TextAt("TIME_SUFFIX_MINUTES");
    _stringTimeSuffixSeconds = TextAt("TIME_SUFFIX_SECONDS");
}

std::vector<std::string> LocalisationHelper::GetAllStringsAtPath(const std::string& path) {
    const JsonNode::Ptr group = LocalisationFacade::Instance().GetData(path);
    std::vector<std::string> texts;
    if (!group) {
        Log::Error("LocalisationHelper.GetAllStringsAtPath() - Couldn't find path in localisation: \"" + path + "\"");
        return texts;
    }
    // Only the member's name is used: "A" below "LOADING_TIP" is asked for as "LOADING_TIP.A",
    // which yields the text in the present language. Variants without a usable text are left out,
    // so the random picks cannot hit them.
    for (const auto& [name, variant] : group->Members())
        if (const std::string text = TextAt(path + "." + name);
            !text.empty() && text != LocalisationFacade::INVALID_STRING)
            texts.push_back(text);
    return texts;
}

std::string LocalisationHelper::GetRandomKilledString() { return GetRandom<LooksRandom>(Get()._killedMessages); }
std::string LocalisationHelper::GetRandomSuicideString() { return GetRandom<LooksRandom>(Get()._suicideMessages); }
std::string LocalisationHelper::GetRandomDeathAtSeaTitle() { return GetRandom<LooksRandom>(Get()._deathAtSeaTitles); }
std::string LocalisationHelper::GetRandomLoadingTip() { return GetRandom<LooksRandom>(Get()._loadingTips); }

std::string LocalisationHelper::ToStringDHMS(TimeSpan timeSpan, bool includeZeros, bool useLeadingZerosForSeconds,
                                             bool useLeadingZerosForMinutes, bool showDays, bool showHours,
                                             bool showMinutes, bool showSeconds) {
    const LocalisationHelper& texts = Get();
    const int days = timeSpan.Days(), hours = timeSpan.Hours(), minutes = timeSpan.Minutes(),
              seconds = timeSpan.Seconds();
    std::string text;
    // With a leading zero, 5 becomes "05". Every part ends in a space, which the final Trim()
    // takes off the last one.
    const auto add = [&](bool isShown, int number, bool hasLeadingZero, const std::string& suffix) {
        if (isShown) text += Format(hasLeadingZero ? "{0:00}{1} " : "{0}{1} ", number, suffix);
    };
    add(showDays && days > 0, days, false, texts._stringTimeSuffixDays);
    // Zeros depend on the larger units of the span, not on whether those are shown: 1 day, 0 hours
    // and 5 minutes with days hidden still starts with "0h" when zeros are included.
    add(showHours && (hours > 0 || (includeZeros && days > 0)), hours, false, texts._stringTimeSuffixHours);
    add(showMinutes && (minutes > 0 || (includeZeros && (days > 0 || hours > 0))), minutes, useLeadingZerosForMinutes,
        texts._stringTimeSuffixMinutes);
    // With zeros included, an empty span gives "0s"; without them it gives an empty text.
    add(showSeconds && (seconds > 0 || includeZeros), seconds, useLeadingZerosForSeconds,
        texts._stringTimeSuffixSeconds);
    return std::string(Trim(text));
}
