/*
 * Reads, writes, copies, moves and deletes files and folders. Copies and single-file moves run
 * inside Try, which logs a failure and returns false; ForEachLine instead throws when it cannot
 * read or save. Loops over folders take their entries from List, which collects them before the
 * first action. Moves go through Move, and SafeMoveDirectory keeps an old target under a name from
 * Unused until the new one is in place.
 */
#include "engine/core/FileHelper.h"

#include <algorithm>
#include <fstream>

#include "runtime/core/Log.h"

namespace fs = std::filesystem;

namespace FileHelper {

namespace {

// Sorted, so that every machine goes through them in the same order.
std::vector<Path> List(const Path& dirPath, bool directories) {
    std::vector<Path> found;
    // With an error code, a folder that cannot be opened gives an empty list instead of an
    // exception. Collecting first also lets an action move or delete entries.
    std::error_code error;
    for (const auto& entry : fs::directory_iterator(dirPath, error))
        if (entry.is_directory(error) == directories) found.push_back(entry.path());
    std::sort(found.begin(), found.end());
    return found;
}

void ForEach(const std::vector<Path>& paths, const PathAction& action, const PathMatch& match) {
    for (const Path& path : paths)
        if (!match || match(path)) action(path);
}

std::string Joined(const std::vector<std::string>& lines) {
    std::string text;
    for (const std::string& line : lines) text += line + "\n";
    return text;
}

// Runs file work; on failure the problem is told as information.
template <class F>
bool Try(F&& work) {
    try {
        work();
        return true;
    } catch (const fs::filesystem_error& e) {
        Log::Info(e.what());
        return false;
    }
}

// A name beside the path that nobody uses.
Path Unused(const Path& path) {
    std::error_code error;
    Path unused;
    // The name is built before it is first tested, as i == 0 short-circuits. For map the tries are
    // map.old, map.old1, map.old2. symlink_status also counts a link whose target is gone.
    for (int i = 0; i == 0 || fs::exists(fs::symlink_status(unused, error)); ++i)
        unused = path.string() + ".old" + (i ? std::to_string(i) : "");
    return unused;
}

// Also to another file system: there the copy takes its name when it is complete.
void Move(const Path& from, const Path& to, std::error_code& error) {
    fs::rename(from, to, error);
    if (error != std::errc::cross_device_link) return;
    const Path copy = Unused(to);
    fs::copy(from, copy, fs::copy_options::recursive | fs::copy_options::copy_symlinks, error);
    if (!error) fs::rename(copy, to, error);
    std::error_code ignored;
    // After a failure the half-made copy goes and the source stays; after success the source goes.
    fs::remove_all(error ? copy : from, ignored);
}

}  // namespace

void EnsureContainingDirectoryExists(const Path& filePath) {
    const Path folder = filePath.parent_path();
    std::error_code error;
    // A bare file name has no parent, and creating an empty path would report an error.
    if (!folder.empty()) fs::create_directories(folder, error);
    if (error) Log::Warning("[FileHelper] EnsureDirectoryExists: Failed to create directory: " + folder.string());
}

void WriteTextFile(const Path& filePath, const std::string& fileContents) {
    EnsureContainingDirectoryExists(filePath);
    std::ofstream file(filePath, std::ios::binary);
    file << fileContents;
    // Closing flushes the buffer, so the check below also catches errors of the last write.
    file.close();
    if (!file) Log::Warning("[FileHelper] WriteTextFile: Failed to write file:" + filePath.string());
}
void WriteTextFile(const Path& filePath, const std::vector<std::string>& fileLines) {
    WriteTextFile(filePath, Joined(fileLines));
}

void ForEachFileInDirectory(const Path& dirPath, const PathAction& action, const PathMatch& match) {
    ForEach(List(dirPath, false), action, match);
}
void ForEachSubDirectory(const Path& dirPath, const PathAction& action, const PathMatch& match) {
    ForEach(List(dirPath, true), action, match);
}

std::string AddLocalFileUrlScheme(const std::string& absolutePath) {
    return (absolutePath.starts_with('/') ? "file://" : "file:///") + absolutePath;
}

void ForEachLine(const Path& filePath, const DForEachLineAction& lineAction, const Path& saveFilePath) {
    std::ifstream file(filePath, std::ios::binary);
    std::vector<std::string> lines;
    for (std::string line; std::getline(file, line);) {
        if (line.ends_with('\r')) line.pop_back();
        lines.push_back(line);
    }
    // Reaching the end sets the fail bit too, so only a file that did not open or went bad counts
    // as unreadable.
    if (!file.is_open() || file.bad()) {
        Log::Error("Failed to read file: " + filePath.string());
        throw std::runtime_error("Failed to read file: " + filePath.string());
    }
    // The action returns how many further lines to skip: 0 goes to the next, 2 passes over two,
    // and -1 stays at the same index.
    for (int i = 0; lineAction && i < int(lines.size());) i += 1 + lineAction(lines, i);
    if (saveFilePath.empty()) return;
    fs::create_directories(fs::absolute(saveFilePath).parent_path());
    std::ofstream saved(saveFilePath, std::ios::binary);
    // This throws at once when the file could not be opened, and later when writing fails.
    saved.exceptions(std::ios::badbit | std::ios::failbit);
    saved << Joined(lines);
}

Path CombinePaths(const std::vector<std::string>& paths) {
    Path combined;
    for (const std::string& path : paths) combined /= path;
    return combined;
}

bool SafeDeleteFile(const Path& file) {
    std::error_code error;
    // Needed because fs::remove also deletes an empty folder. A missing file counts as success.
    if (fs::is_directory(file, error)) return false;
    fs::remove(file, error);
    return !error;
}

bool SafeDeleteDirectory(const Path& dir, bool recursive) {
    std::error_code error;
    if (!fs::is_directory(dir, error)) return false;
    if (recursive) fs::remove_all(dir, error);
    else fs::remove(dir, error);
    return !error;
}

bool SafeCopyFile(const Path& fromFile, const Path& toFile) {
    EnsureContainingDirectoryExists(toFile);
    return Try([&] { fs::copy_file(fromFile, toFile); });
}

bool SafeMoveFile(const Path& fromFile, const Path& toFile) {
    EnsureContainingDirectoryExists(toFile);
    return Try([&] {
        // A rename may replace an existing file without notice, so that case is ruled out first.
        if (fs::exists(toFile))
            throw fs::filesystem_error("The destination exists", toFile, std::make_error_code(std::errc::file_exists));
        std::error_code error;
        Move(fromFile, toFile, error);
        if (error) throw fs::filesystem_error("Cannot be moved", fromFile, toFile, error);
    });
}

bool SafeMoveDirectory(const Path& fromDir, const Path& toDir) {
    std::error_code error;
    // Moving a folder onto itself must stop here, as the steps below would first rename it away as
    // the old target.
    if (!fs::is_directory(fromDir, error) || fs::equivalent(fromDir, toDir, error)) return false;
    const Path aside = Unused(toDir);
    const bool isReplaced = fs::exists(toDir, error);
    if (isReplaced && !fs::is_directory(toDir, error)) return false;
    if (isReplaced) {
        fs::rename(toDir, aside, error);
        if (error) return false;
    } else fs::create_directories(fs::absolute(toDir).parent_path(), error);
    Move(fromDir, toDir, error);
    std::error_code ignored;
    // A failed move puts the old target back; a successful one deletes it.
    if (error && isReplaced) fs::rename(aside, toDir, ignored);
    else if (isReplaced) fs::remove_all(aside, ignored);
    return !error;
}

void SafeMoveDirectoryContents(const Path& sourceDirName, const Path& destDirName) {
    std::error_code error;
    if (!fs::is_directory(sourceDirName, error)) return;
    fs::create_directories(destDirName, error);
    // Files whose name is taken stay in the source, while folders replace their namesakes whole
    // rather than merging.
    for (const Path& file : List(sourceDirName, false)) SafeMoveFile(file, destDirName / file.filename());
    for (const Path& folder : List(sourceDirName, true)) SafeMoveDirectory(folder, destDirName / folder.filename());
}

void DirectoryCopy(const Path& sourceDirName, const Path& destDirName, bool copySubDirs,
                   const DDirectoryCopyFilter& filter) {
    std::error_code error;
    if (!fs::is_directory(sourceDirName, error)) return;
    fs::create_directories(destDirName, error);
    for (const Path& file : List(sourceDirName, false)) {
        std::string name = file.filename().string();
        // The filter judges files by name; subfolders are entered whatever they are called.
        if (filter && !filter(name)) continue;
        // One file that fails is logged and the rest still go on.
        Try([&] { fs::copy_file(file, destDirName / name, fs::copy_options::overwrite_existing); });
    }
    if (!copySubDirs) return;
    for (const Path& folder : List(sourceDirName, true))
        DirectoryCopy(folder, destDirName / folder.filename(), true, filter);
}

}  // namespace FileHelper
