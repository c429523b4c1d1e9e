// Progress and preferences outlive a power cut.
#include "RecordedDisk.h"

#include <dlfcn.h>
#include <fcntl.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdarg>

#include "TestAssets.h"
#include "TestSaves.h"
#include "persistence/SaveDataBuffer.h"
#include "platform/streaming/MoodySdk.h"
#include "runtime/core/JsonNode.h"
#include "runtime/core/SceneObject.h"

// ---- the system's functions, as the whole program calls them ----

namespace {

template <class Function>
Function* Next(const char* name) {
    // RTLD_NEXT looks past this program's own definition to the library's; a plain call from the
    // wrappers below would end in the wrapper itself.
    return reinterpret_cast<Function*>(dlsym(RTLD_NEXT, name));
}

}  // namespace

extern "C" {

int open(const char* path, int flags, ...) {
    static const auto next = Next<int(const char*, int, ...)>("open");
    va_list arguments;
    va_start(arguments, flags);
    // Reading a variadic argument that was not passed is undefined, so the mode is taken only when
    // one of these flag bits is set.
    const int mode = flags & (O_CREAT | O_TMPFILE) ? va_arg(arguments, int) : 0;
    va_end(arguments);
    const int file = next(path, flags, mode);
    // A truncated file counts as a new one with its own number, so the old contents remain
    // possible until the folder is synced.
    if (RecordedDisk::present && file >= 0) RecordedDisk::present->OnOpen(file, path, flags & O_TRUNC);
    return file;
}

ssize_t write(int file, const void* bytes, size_t count) {
    static const auto next = Next<ssize_t(int, const void*, size_t)>("write");
    const ssize_t written = next(file, bytes, count);
    if (RecordedDisk::present && written > 0)
        RecordedDisk::present->OnWrite(file, static_cast<const char*>(bytes), size_t(written));
    return written;
}

int fsync(int file) {
    static const auto next = Next<int(int)>("fsync");
    const int result = next(file);
    if (RecordedDisk::present && result == 0) RecordedDisk::present->OnSync(file);
    return result;
}

int rename(const char* from, const char* to) noexcept {
    static const auto next = Next<int(const char*, const char*)>("rename");
    const int result = next(from, to);
    if (RecordedDisk::present && result == 0) RecordedDisk::present->OnRename(from, to);
    return result;
}

int mkdir(const char* path, mode_t mode) noexcept {
    static const auto next = Next<int(const char*, mode_t)>("mkdir");
    const int result = next(path, mode);
    if (RecordedDisk::present && result == 0) RecordedDisk::present->OnMakeFolder(path);
    return result;
}

}  // extern "C"

// ---- the record ----

RecordedDisk* RecordedDisk::present = nullptr;

static std::string FolderOf(const std::string& path) { return path.substr(0, path.rfind('/')); }

RecordedDisk::RecordedDisk(std::string folder) : _folder(std::move(folder)) { present = this; }
RecordedDisk::~RecordedDisk() { present = nullptr; }

void RecordedDisk::Add(Operation operation) { _operations.push_back(std::move(operation)); }

void RecordedDisk::OnOpen(int file, const std::string& path, bool isNew) {
    std::lock_guard lock(_mutex);
    // The system hands out closed descriptors again and close is not watched, so a stale entry
    // would book later writes to the wrong file.
    _opened.erase(file);
    if (!IsInside(path)) return;
    if (!isNew) {
        const auto known = _numbers.find(path);
        // A file unknown here goes by its path. That is how the sync of an opened folder comes to
        // match `of` in creates, renames and new folders, which is the folder's path.
        _opened[file] = {known == _numbers.end() ? path : known->second};
        return;
    }
    // The number stands for the contents apart from the name, so writes stay with their file when
    // it is renamed.
    const std::string number = std::to_string(++_filesMade);
    _numbers[path] = number;
    _opened[file] = {number};
    Add({Kind::CREATE, FolderOf(path), path, number, ""});
}

void RecordedDisk::OnWrite(int file, const char* bytes, size_t count) {
    std::lock_guard lock(_mutex);
    const auto opened = _opened.find(file);
    if (opened == _opened.end()) return;
    // The offset counts what went through this descriptor: writes of 4096 and 100 bytes are put at
    // 0 and 4096.
    Add({Kind::WRITE, opened->second.name, "", "", std::string(bytes, count), opened->second.written});
    opened->second.written += count;
}

void RecordedDisk::OnSync(int file) {
    std::lock_guard lock(_mutex);
    if (const auto opened = _opened.find(file); opened != _opened.end())
        Add({Kind::SYNC, opened->second.name, "", "", ""});
}

void RecordedDisk::OnRename(const std::string& from, const std::string& to) {
    std::lock_guard lock(_mutex);
    if (!IsInside(from)) return;
    _numbers[to] = _numbers[from];
    _numbers.erase(from);
    Add({Kind::RENAME, FolderOf(to), from, to, _numbers[to]});
}

void RecordedDisk::OnMakeFolder(const std::string& path) {
    std::lock_guard lock(_mutex);
    if (IsInside(path)) Add({Kind::MAKE_FOLDER, FolderOf(path), path, "", ""});
}

// ---- the disk ----

void RecordedDisk::Apply(const Operation& operation, Disk& disk) {
    const auto& [kind, of, path, to, bytes, offset] = operation;
    if (kind == Kind::CREATE) disk.names[path] = to;
    else if (kind == Kind::MAKE_FOLDER) disk.names[path] = "";
    else if (kind == Kind::RENAME) disk.names.erase(path), disk.names[to] = bytes;
    else if (kind == Kind::WRITE) {
        std::string& content = disk.contents[of];
        // Growing fills with zero bytes, so a write whose predecessor was lost leaves a gap: 100
        // bytes at 4096 in an empty file make 4196, the first 4096 of them zero.
        content.resize(std::max(content.size(), offset + bytes.size()));
        content.replace(offset, bytes.size(), bytes);
    }
}

// Climbs from folder to folder up to the recorded one; a file is lost if the name of a folder
// above it was.
bool RecordedDisk::IsReachable(const std::string& path, const Disk& disk) const {
    const std::string folder = FolderOf(path);
    return folder == _folder || (disk.names.contains(folder) && IsReachable(folder, disk));
}

// Operations that a later sync covers are applied in order; of the rest about two thirds are kept,
// shuffled and partly cut. `count` must not exceed Count().
RecordedDisk::Files RecordedDisk::After(size_t count, std::mt19937& random) const {
    std::map<std::string, size_t> synced;  // how far the operations of each are safe
    for (size_t i = 0; i < count; ++i)
        if (_operations[i].kind == Kind::SYNC) synced[_operations[i].of] = i;
    Disk disk;
    std::vector<Operation> open;
    for (size_t i = 0; i < count; ++i) {
        const auto safe = synced.find(_operations[i].of);
        // The last sync itself is not below its own index, so it may join the rest, where Apply
        // does nothing with it.
        if (safe != synced.end() && i < safe->second) Apply(_operations[i], disk);
        else if (random() % 3) open.push_back(_operations[i]);
    }
    std::shuffle(open.begin(), open.end(), random);
    for (Operation& operation : open) {
        // Only a write is cut, to any length from nothing to all; the `bytes` of a rename hold a
        // file's number and must stay whole.
        if (random() % 2)
            operation.bytes.resize(operation.kind == Kind::WRITE ? random() % (operation.bytes.size() + 1)
                                                                 : operation.bytes.size());
        Apply(operation, disk);
    }
    Files files;
    // A name whose writes were all lost yields an empty file; folders have an empty number and are
    // left out.
    for (const auto& [path, number] : disk.names)
        if (!number.empty() && IsReachable(path, disk)) files[path] = disk.contents[number];
    return files;
}

// ---- the test ----

using namespace TovakEngine;

namespace {

int CoinsOf(const std::string& text) {
    SaveDataBuffer slot("slot");
    return slot.Deserialize(text) ? slot.GetInt("coins") : -1;
}

int VolumeOf(const std::string& text) {
    try {
        const JsonNode::Ptr json = JsonNode::Parse(text);
        // One character stands before the digits; what substr or stoi throws on damaged text ends
        // as -1 below.
        for (const auto& [key, value] : json->Members())
            if (key == "volume") return std::stoi(value->Text().substr(1));
    } catch (const std::exception&) {
    }
    return -1;
}

// GAME_POWER_CUTS: how many.
TEST(RecordedDiskTest, WhatWasReportedAsSavedOutlivesAPowerCut) {
    TestAssets assets;
    assets.UsePackaged("templates");
    TestSaves saves{TestSaves::Newcomer()};
    struct Report {
        size_t operations;
        int coins, volume;
    };
    // The entry at zero promises nothing and gives every cut a report to find.
    std::vector<Report> reports{{0, 0, 0}};
    RecordedDisk disk(saves.folder.string());
    Game::Start();
    Clone(Resources::Load<SceneObject>("VistrelFacade"));
    ASSERT_TRUE(StepUntil(IsPlayable));
    for (int i = 1; i <= 5; ++i) {
        SaveSlotFacade::SetInt("coins", i);
        SaveSlotFacade::SetString("log", std::string(size_t(i) * 3000, 'x'));
        bool isSaved = false;
        SaveSlotFacade::SaveCurrentSlot([&](bool success) { isSaved = success; });
        ASSERT_TRUE(StepUntil([&] { return isSaved; }));
        // The volume is still that of the round before, as it is flushed only afterwards: round 3
        // reports 3 and 2, then 3 and 3.
        reports.push_back({disk.Count(), i, reports.back().volume});
        Preferences::SetInt("volume", i);
        ASSERT_TRUE(Preferences::Flush());
        reports.push_back({disk.Count(), i, i});
    }
    // Ends the recording, so that the checks below cannot add to it.
    RecordedDisk::present = nullptr;
    ASSERT_GT(disk.Count(), 50u);

    const std::string slot = (saves.folder / "CloudSave/LOCAL/MAIN").string(),
                      preferences = (saves.folder / "preferences.json").string();
    const char* wanted = std::getenv("GAME_POWER_CUTS");
    std::mt19937 random(7);
    int numLost = 0;
    for (int i = wanted ? std::stoi(wanted) : 2000; i > 0; --i) {
        const size_t count = random() % (disk.Count() + 1);
        const auto last = std::find_if(reports.rbegin(), reports.rend(),
                                       [&](const Report& report) { return report.operations <= count; });
        RecordedDisk::Files files = disk.After(count, random);
        // More than was reported is fine, since a later save may have reached the disk before its
        // report. A missing file reads as an empty text and gives -1.
        const bool isThere = (last->coins == 0 || CoinsOf(files[slot]) >= last->coins) &&
                             (last->volume == 0 || VolumeOf(files[preferences]) >= last->volume);
        numLost += !isThere;
    }
    EXPECT_EQ(numLost, 0);
    Game::Stop();
}

}  // namespace
