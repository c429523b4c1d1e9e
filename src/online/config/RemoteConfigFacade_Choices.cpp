// Which of the files on the server are this player's: the stream, the version and the segment.
#include <algorithm>

#include "engine/core/PellowBuildInfo.h"
#include "engine/data/ExtensionsJson.h"
#include "online/config/RemoteConfigFacade.h"
#include "persistence/FirstLaunchChecker.h"
#include "persistence/PlayerPrefsUtils.h"
#include "runtime/core/Random.h"

namespace TovakEngine::BaaS {
namespace {

using Json = JsonNode::Ptr;
using Facade = RemoteConfigFacade;

constexpr const char *KEY_STREAM = "RCM_STID", *KEY_VERSION = "RCM_VRID", *KEY_SEGMENT = "RCM_SID";

// Of a list in a file, for its messages.
struct ListNames {
    // Only `arrayKey` and `idKey` steer the reading; the other four are wording for the log.
    const char *operation, *data, *array, *element, *arrayKey, *idKey;
};
constexpr ListNames STREAMS{"ProcessStreamData", "stream", "streams", "stream", "Streams", "StreamID"};
constexpr ListNames VERSIONS{"ProcessVersionData", "version", "versions", "version", "Versions", "VersionID"};
constexpr ListNames SEGMENTS{"ProcessSegmentData", "Segments", "Segments", "segment", "Segments", "SegmentID"};

void Complain(const std::string& operation, const std::string& problem) {
    Log::Error(Facade::LOG_TAG + operation + ": " + problem);
}

// The two overloads let Find serve every kind of entry: text ids match in any letter case, so "b"
// finds "B", and numbers must be equal.
bool IsSameId(const std::string& a, const std::string& b) { return SameIgnoringCase(a, b); }
bool IsSameId(int a, int b) { return a == b; }

// The pointer leads into the list itself and is good only until that list changes. No list and no
// match both give null, which the IsValid methods turn into false.
template <class Entry, class Id>
const Entry* Find(const std::optional<std::vector<Entry>>& list, const Id& id) {
    if (!list) return nullptr;
    const auto found = std::ranges::find_if(*list, [&](const Entry& entry) { return IsSameId(entry._id, id); });
    return found == list->end() ? nullptr : &*found;
}

// Which overload runs follows from the type of the entry's `_id`, so ReadList needs no case for
// text or number.
bool ReadId(const JsonNode& element, const char* key, std::string& id) {
    return Extensions::TryGetStringChildValue(element, key, id);
}
bool ReadId(const JsonNode& element, const char* key, int& id) {
    return Extensions::TryGetIntChildValue(element, key, id);
}

// `read` fills in what follows the id and tells whether the entry counts.
template <class Entry, class Read>
std::optional<std::vector<Entry>> ReadList(const Json& file, const ListNames& names, const Read& read) {
    if (!file) Complain(names.operation, std::string("Missing ") + names.data + " data");
    const Json array = Extensions::TryGet(file, names.arrayKey, JsonNode::Kind::Array);
    if (file && !array) Complain(names.operation, std::string("Missing ") + names.array + " array");
    // No list is not the same as an empty one: callers leave the stored choice alone when there is
    // none, but choose anew when the list is there and empty.
    if (!array) return std::nullopt;
    std::optional<std::vector<Entry>> list(std::in_place);
    for (const Json& element : array->Elements()) {
        // A faulty element is reported and skipped, and the rest still count. Duplicates are
        // looked for only among entries already accepted: if the first "B" is turned down by
        // `read`, a later "B" can still get in, otherwise the first one wins.
        Entry entry;
        if (element->GetKind() != JsonNode::Kind::Object)
            Complain(names.operation, std::string("Unexpected ") + names.element +
                                          " data type: " + Extensions::KindName(element->GetKind()));
        else if (!ReadId(*element, names.idKey, entry._id))
            Complain(names.operation, std::string("Missing ") + names.idKey);
        else if (Find(list, entry._id)) Complain(names.operation, "Two entries for " + ToText(entry._id));
        else if (read(element, entry)) list->push_back(std::move(entry));
    }
    return list;
}

// False means that the entry is to be dropped, so what was already written to `options` no longer
// matters.
bool ReadCleanInstallOptions(const Json& element, const ListNames& names, const std::string& subject,
                             Facade::CleanInstallOptions& options) {
    options._cleanInstallOnly = Extensions::TryGetBool(element, "CleanInstallOnly");
    int version = 0;
    if (Extensions::TryGetIntChildValue(*element, "CleanInstallOrUpgradeFrom", version))
        options._upgradeFromVersionId = version;
    // The two conditions exclude each other only if the version is above 0; clean install together
    // with 0 or less passes.
    if (!options._cleanInstallOnly || version <= 0) return true;
    const std::string name = names.element + (" '" + subject + "'");
    Complain(SEGMENTS.operation,
             Upper(name.substr(0, 1)) + name.substr(1) + " can't be CleanInstallOnly AND CleanInstallOrUpgradeFrom");
    Complain(names.operation, "Failed to read clean install options for " + name);
    return false;
}

// The first of them is what there is without a list.
template <class Result, class Entry, class Member>
std::vector<Result> Collect(std::vector<Result> result, const std::optional<std::vector<Entry>>& list, Member member) {
    // With versions 2 and 3 and a start of {0} this gives {0, 2, 3}; without a list only {0}.
    if (list)
        for (const Entry& entry : *list) result.push_back(entry.*member);
    return result;
}

// The value for the next start; the one that needs none is forgotten.
template <class T>
void Store(const char* key, const T& value, bool isDefault) {
    // Deleting the key makes the next read fall back on its default, so a player without a choice
    // of his own follows an authored default that changes later.
    if (isDefault) PlayerPrefsUtils::DeleteKey(key);
    else PlayerPrefsUtils::Set(key, value);
}

}  // namespace

bool Facade::CheckCleanInstallOptions(const CleanInstallOptions& options, int previousVersionId) {
    // Without any options -1 >= -1 holds, so everybody qualifies. With an upgrade from 3, a
    // previous version of 3 qualifies and one of 2 does not, unless this is the first launch.
    // Clean install only leaves just the first launch.
    const bool isForAll = !options._cleanInstallOnly && previousVersionId >= options._upgradeFromVersionId.value_or(-1);
    return isForAll || FirstLaunchChecker::_pIsFirstLaunch();
}

// ---- streams ----

void Facade::TakeStreams(const Json& file) {
    _streams = ReadList<StreamData>(file, STREAMS, [](const Json&, StreamData&) { return true; });
    if (!_streams) return;
    // The member is filled before the setter is called, so that a stream still listed counts as
    // unchanged. Otherwise the setter would see a new stream at each start and forget the player's
    // segment.
    _currentStreamId = PlayerPrefsUtils::Get(KEY_STREAM, SaveText(_defaultStreamId)).value_or("");
    SetCurrentStreamId(IsValidStreamId(_currentStreamId) ? _currentStreamId : "");
}

std::vector<std::string> Facade::GetStreamIds() const {
    return Collect(std::vector<std::string>{DEFAULT_STREAM_ID}, _streams, &StreamData::_id);
}
// Only what the file lists is valid; the default that GetStreamIds puts in front counts only if it
// is listed as well.
bool Facade::IsValidStreamId(const std::string& id) const { return Find(_streams, id); }

void Facade::SetCurrentStreamId(const std::string& id) {
    if (IsSameId(id, _currentStreamId)) return;
    _currentStreamId = id;
    Store(KEY_STREAM, SaveText(id), IsSameId(id, _defaultStreamId));
    ResetCurrentVersionId();
    // Needed although SetCurrentVersionId forgets the segment, too: that method returns early when
    // no version is set.
    ForgetCurrentSegmentId();
}

// ---- versions ----

// The highest that this game may use is chosen. The one before only matters for upgrades.
void Facade::TakeVersions(const Json& file) {
    _versions = ReadList<VersionData>(file, VERSIONS, [](const Json& element, VersionData& version) {
        version._versionName = Extensions::TryGetString(element, "VersionName", "<unnamed version>");
        // Without this entry the minimum stays 0, which is met even by a game whose own version
        // can't be parsed and so counts as 0.
        Extensions::TryGetIntChildValue(*element, "AndroidMinVersion", version._appVersionMin);
        return ReadCleanInstallOptions(element, VERSIONS, version._versionName, version._options);
    });
    if (!_versions) return;
    // The search below starts from the back and relies on this order; the file may list versions
    // in any.
    std::ranges::sort(*_versions, {}, &VersionData::_id);
    // Both start as the version of the last run. The current one must, so that SetCurrentVersionId
    // notices whether anything changes and keeps the segment if not; the previous one is used
    // again in AssignSegmentId.
    _previousVersionId = _currentVersionId = PlayerPrefsUtils::GetInt(KEY_VERSION, -1);
    const int previous = IsValidVersionId(_previousVersionId) ? _previousVersionId : -1;
    const int appVersion = TryParse<int>(PellowBuildInfo::_pVersion()).value_or(0);
    // For a game of version 2 and entries 1, 3 and 4 with minimums 1, 2 and 5, entry 4 is passed
    // over and 3 is taken.
    const auto found = std::find_if(_versions->rbegin(), _versions->rend(), [&](const VersionData& version) {
        return version._appVersionMin <= appVersion && CheckCleanInstallOptions(version._options, previous);
    });
    // With a list but no fitting entry, 0 is stored rather than -1: the player is on the files at
    // the root.
    SetCurrentVersionId(found == _versions->rend() ? 0 : found->_id);
}

std::vector<int> Facade::GetVersionIds() const { return Collect(std::vector{0}, _versions, &VersionData::_id); }
// "Zero" stands for the id 0 in front of GetVersionIds, so both lists have the same order and
// length.
std::vector<std::string> Facade::GetVersionNames() const {
    return Collect(std::vector<std::string>{"Zero"}, _versions, &VersionData::_versionName);
}
bool Facade::IsValidVersionId(int id) const { return id >= 0 && Find(_versions, id); }

void Facade::SetCurrentVersionId(int id) {
    if (id == _currentVersionId) return;
    _currentVersionId = id;
    Store(KEY_VERSION, id, id < 0);
    // Segments are listed per version, so a choice made under one version does not carry over to
    // another.
    ForgetCurrentSegmentId();
}

// ---- segments ----

// Once chosen, a segment stays the player's as long as there is one of that name.
void Facade::TakeSegments(const Json& file) {
    _segTestName = Extensions::TryGetString(file, "TestName");
    _segments = ReadList<SegmentData>(file, SEGMENTS, [](const Json& element, SegmentData& segment) {
        // An entry for another platform is dropped without a message; one that names no platform
        // is for this one.
        if (!SameIgnoringCase(Extensions::TryGetString(element, "Platform", CURRENT_PLATFORM), CURRENT_PLATFORM))
            return false;
        // A chance that is missing and one of 0 differ: the first keeps the entry, with 0 as its
        // chance, the second drops it.
        const bool hasChance = Extensions::TryGetFloatChildValue(*element, "Chance", segment._chance);
        return (!hasChance || segment._chance > 0) &&
               ReadCleanInstallOptions(element, SEGMENTS, segment._id, segment._options);
    });
    // Leaves the stored segment untouched, so a list that fails to come does not cost the player
    // his place.
    if (!_segments) return;
    _currentSegmentId = PlayerPrefsUtils::GetString(KEY_SEGMENT).value_or("");
    const bool isKept = IsValidSegmentId(_currentSegmentId);
    // A kept segment is not tested against its chance or install options again; those matter only
    // when drawing.
    SetCurrentSegmentId(isKept ? _currentSegmentId : _segments->empty() ? "" : AssignSegmentId());
}

std::string Facade::AssignSegmentId() const {
    std::vector<const SegmentData*> eligible;
    float total = 0;
    for (const SegmentData& segment : *_segments) {
        // Measured against the version of the last run, not the one TakeVersions has just chosen.
        if (!CheckCleanInstallOptions(segment._options, _previousVersionId)) continue;
        eligible.push_back(&segment);
        // Only eligible segments are added up, so the chances need not come to 1: 0.2 and 0.5
        // share a total of 0.7.
        total += segment._chance;
    }
    // An empty id deletes the stored one, so the draw is repeated at the next start.
    if (eligible.empty()) return "";
    // When no eligible segment has a chance, the pick is by index instead of by weight.
    if (total <= 0) return eligible[size_t(LooksRandom::Int(0, int(eligible.size())))]->_id;
    // Each chance is taken off the drawn number until it is used up. With B at 0.2 and DEFAULT at
    // 0.8, 0.15 ends at B; 0.6 leaves 0.4 after B and ends at DEFAULT. Entries without a chance
    // are passed over, or a draw of exactly 0 could pick one.
    float drawn = LooksRandom::Float(0, total);
    for (const SegmentData* segment : eligible)
        if (segment->_chance != 0 && (drawn -= segment->_chance) <= 0) return segment->_id;
    return eligible.back()->_id;  // after rounding
}

std::string Facade::_pCurrentSegmentId() const {
    return _useSegmentation && !_currentSegmentId.empty() ? _currentSegmentId : DEFAULT_SEGMENT_ID;
}
std::string Facade::_pSegmentationTestName() const {
    if (!_useSegmentation) return "";
    return _segTestName.empty() ? "TEST" : _segTestName;
}
std::vector<std::string> Facade::GetSegmentIds() const {
    return Collect(std::vector<std::string>(), _segments, &SegmentData::_id);
}
bool Facade::IsValidSegmentId(const std::string& id) const { return Find(_segments, id); }

// Also before the present one was read: a new version gives up the one of the last run.
void Facade::SetCurrentSegmentId(const std::string& id) {
    // Unlike the setters for stream and version, this one does not return early on an equal id:
    // before TakeSegments the member is empty while the device may still hold an id, and clearing
    // has to reach that one.
    _currentSegmentId = id;
    Store(KEY_SEGMENT, SaveText(id), id.empty());
}

}  // namespace TovakEngine::BaaS
