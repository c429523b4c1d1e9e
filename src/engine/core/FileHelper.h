// Files and folders without exceptions: failures are logged or answered with false.
#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <vector>

namespace FileHelper {

using Path = std::filesystem::path;
// Gets all lines and the present one's index; the answer is how many further lines it has dealt with.
using DForEachLineAction = std::function<int(std::vector<std::string>& lines, int lineIdx)>;
// May rename the copy; false skips the file.
using DDirectoryCopyFilter = std::function<bool(std::string& filename)>;
using PathAction = std::function<void(const Path&)>;
using PathMatch = std::function<bool(const Path&)>;

void EnsureContainingDirectoryExists(const Path& filePath);
void WriteTextFile(const Path& filePath, const std::string& fileContents);
void WriteTextFile(const Path& filePath, const std::vector<std::string>& fileLines);
void ForEachFileInDirectory(const Path& dirPath, const PathAction& action, const PathMatch& match = nullptr);
void ForEachSubDirectory(const Path& dirPath, const PathAction& action, const PathMatch& match = nullptr);
// "file:///data/x.bin"
std::string AddLocalFileUrlScheme(const std::string& absolutePath);
// Edits a file line by line; saved only when a path for it is given. Failures are thrown.
void ForEachLine(const Path& filePath, const DForEachLineAction& lineAction, const Path& saveFilePath = {});
Path CombinePaths(const std::vector<std::string>& paths);  // a rooted part begins anew

bool SafeDeleteFile(const Path& file);  // a missing file is no failure
bool SafeDeleteDirectory(const Path& dir, bool recursive);
bool SafeCopyFile(const Path& fromFile, const Path& toFile);  // never overwrites
bool SafeMoveFile(const Path& fromFile, const Path& toFile);
// Replaces an existing destination, which stays when the move fails.
bool SafeMoveDirectory(const Path& fromDir, const Path& toDir);
void SafeMoveDirectoryContents(const Path& sourceDirName, const Path& destDirName);
void DirectoryCopy(const Path& sourceDirName, const Path& destDirName, bool copySubDirs = true,
                   const DDirectoryCopyFilter& filter = nullptr);

}  // namespace FileHelper
