/*
 * Finds a folder for the saves of this game and writes files by way of a second one that is
 * renamed into place. A lock file in the folder tells other games its state: an exclusive lock
 * means in use, a shared one means that its game is ending and the folder will soon be free.
 * Persistent() keeps the folder it found, and the descriptor of the lock stays open meanwhile.
 */
#include "runtime/files/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <thread>

#include "runtime/core/Application.h"
#include "runtime/core/Game.h"
#include "runtime/core/Log.h"
#include "runtime/core/Resources.h"
#include "runtime/core/Text.h"

namespace {

constexpr const char* FolderName = "pirate-ships";

Files::Path persistent;

Files::Path SavesOfUser() {
    if (const char* folder = std::getenv("XDG_DATA_HOME"); folder && *folder) return folder;
    const char* home = std::getenv("HOME");
    return home && *home ? Files::Path(home) / ".local/share" : std::filesystem::temp_directory_path();
}

std::atomic<int> ownLock = -1;

// A game that ends shares its lock. Whoever starts again meanwhile waits for its last saves, or he would begin anew.
bool ShareLockAtEnd() {
    // The exchange hands the descriptor to one caller only, so the lock is shared once, although
    // each WriteBytes comes here, too.
    const int lock = Application::IsQuitting() ? ownLock.exchange(-1) : -1;
    if (lock >= 0) flock(lock, LOCK_SH | LOCK_NB);
    return false;
}
const int entered = (Game::WhileQuitting(&ShareLockAtEnd), 0);

// Only another game can be in the way: where a network disk knows no locks, progress counts for more.
bool TakeLock(int lock) {
    constexpr int MostTries = 1000;
    const auto isTaken = [lock](int kind) { return flock(lock, kind | LOCK_NB) != 0 && errno == EWOULDBLOCK; };
    for (int i = 0; i < MostTries; ++i) {
        if (!isTaken(LOCK_EX)) return true;
        // A shared lock that is refused as well means that a running game holds the folder, so
        // waiting is no use. If it is granted, the holder is ending: 1000 tries, 10 ms apart, wait
        // about 10 seconds for it.
        if (isTaken(LOCK_SH)) return false;
        flock(lock, LOCK_UN);  // others may wait, too
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    return false;
}

// Network disks lock only what can be written; what cannot is still read.
int OpenLock(const Files::Path& file) {
    const int lock = open(file.c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
    return lock >= 0 ? lock : open(file.c_str(), O_CREAT | O_RDONLY | O_CLOEXEC, 0600);
}

// When it fails, errno tells why. The lock ends with the process.
bool TakeFolder(const Files::Path& folder) {
    Files::MakeFolder(folder);
    const int lock = OpenLock(folder / "lock");
    if (lock < 0) return false;
    // The descriptor has to stay open: closing it would give up the lock.
    if (TakeLock(lock)) return ownLock = lock, true;
    close(lock);
    return false;
}

Files::Path FreeFolder() {
    const Files::Path saves = SavesOfUser();
    for (int number = 1; number <= 64; ++number) {
        const Files::Path folder = saves / (FolderName + (number > 1 ? "-" + std::to_string(number) : ""));
        if (TakeFolder(folder)) return folder;
        // EWOULDBLOCK only says that another game uses the folder, which is no error. Other causes
        // are logged for the first folder alone, not up to 64 times.
        if (number == 1 && errno != EWOULDBLOCK)
            Log::Error("What was saved in " + folder.string() + " is out of reach: " + std::strerror(errno));
    }
    const Files::Path folder = std::filesystem::temp_directory_path() / (FolderName + ("-" + std::to_string(getpid())));
    Log::Error("No folder for saved files can be had in " + saves.string() + "; what is saved goes to " +
               folder.string());
    TakeFolder(folder);
    return folder;
}

bool WriteAll(int file, std::string_view bytes) {
    while (!bytes.empty()) {
        const ssize_t written = write(file, bytes.data(), bytes.size());
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) return false;
        bytes.remove_prefix(size_t(written));
    }
    // The content has to be on the disk before WriteBytes renames the file, or the new name could
    // outlive a crash without its bytes.
    return fsync(file) == 0;
}

// A new name lasts only when its folder is written, too.
void SyncNames(const Files::Path& folder) {
    // The parent path of a bare file name is empty and stands for the current folder.
    const int opened = open(folder.empty() ? "." : folder.c_str(), O_RDONLY | O_CLOEXEC);
    if (opened < 0) return;
    fsync(opened);
    close(opened);
}

}  // namespace

const Files::Path& Files::Persistent() {
    if (persistent.empty()) persistent = FreeFolder();
    return persistent;
}
void Files::UsePersistent(const Path& folder) {
    MakeFolder(folder);
    persistent = folder;
}
const Files::Path& Files::Package() { return Resources::Folder(); }

std::optional<std::string> Files::ReadBytes(const Path& file) { return Resources::ReadBytes(file); }

std::optional<std::string> Files::ReadText(const Path& file) {
    const auto bytes = ReadBytes(file);
    return bytes ? std::optional<std::string>(WithoutByteOrderMark(*bytes)) : std::nullopt;
}

std::optional<std::string> Files::WriteBytes(const Path& file, std::string_view bytes) {
    ShareLockAtEnd();  // the disk may take its time
    const std::string beside = file.string() + ".new";
    const auto fail = [&](int error) {
        unlink(beside.c_str());
        return file.string() + ": " + std::strerror(error);
    };
    const int opened = open(beside.c_str(), O_CREAT | O_WRONLY | O_TRUNC | O_CLOEXEC, 0600);
    if (opened < 0) return fail(errno);
    // Each errno is kept at once, since close may overwrite that of the writing, which is the one
    // reported first.
    const int writing = WriteAll(opened, bytes) ? 0 : errno;
    const int closing = close(opened) == 0 ? 0 : errno;
    if (writing || closing) return fail(writing ? writing : closing);
    // Renaming within one folder replaces the old file in one step, so a reader finds either the
    // whole old or the whole new one.
    if (rename(beside.c_str(), file.c_str()) != 0) return fail(errno);
    SyncNames(file.parent_path());
    return std::nullopt;
}

std::optional<std::string> Files::MakeFolder(const Path& folder) {
    std::error_code error;
    if (folder.empty() || std::filesystem::is_directory(folder, error)) return std::nullopt;
    // Parents first: for a/b/c it climbs to the nearest folder that exists, then makes the missing
    // ones on the way back, syncing the parent of each.
    if (auto problem = MakeFolder(folder.parent_path())) return problem;
    if (!std::filesystem::create_directory(folder, error) && error) return folder.string() + ": " + error.message();
    SyncNames(folder.parent_path());
    return std::nullopt;
}

std::vector<Files::Path> Files::List(const Path& folder) {
    std::vector<Path> files;
    std::error_code error;
    // A folder that cannot be opened gives an empty list. Directories are read in no particular
    // order, hence the sorting.
    for (const auto& entry : std::filesystem::directory_iterator(folder, error)) files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    return files;
}
