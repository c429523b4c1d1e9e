// What a disk holds after a power cut at any point of a recorded run.
#pragma once

#include <map>
#include <mutex>
#include <optional>
#include <random>
#include <string>
#include <vector>

// Records what the program does to the files below a folder. Until they are synced, contents and names may be on the
// disk, or missing, or cut short, whatever was done later.
class RecordedDisk {
public:
    using Files = std::map<std::string, std::string>;  // by path

    explicit RecordedDisk(std::string folder);
    ~RecordedDisk();

    size_t Count() const { return _operations.size(); }
    // As it may be after that many operations.
    Files After(size_t count, std::mt19937& random) const;

    // ---- called for the program ----

    static RecordedDisk* present;
    void OnOpen(int file, const std::string& path, bool isNew);
    void OnWrite(int file, const char* bytes, size_t count);
    void OnSync(int file);
    void OnRename(const std::string& from, const std::string& to);
    void OnMakeFolder(const std::string& path);

private:
    enum class Kind { CREATE, WRITE, RENAME, MAKE_FOLDER, SYNC };
    struct Operation {
        Kind kind;
        std::string of;  // what must be synced to keep it, or is: a folder's path, or a file's number
        std::string path, to, bytes;
        size_t offset = 0;
    };
    struct Opened {
        std::string name;  // as in Operation::of
        size_t written = 0;
    };
    struct Disk {
        std::map<std::string, std::string> names;  // file's number by path; none for a folder
        std::map<std::string, std::string> contents;
    };

    bool IsInside(const std::string& path) const { return path.starts_with(_folder); }
    void Add(Operation operation);
    static void Apply(const Operation& operation, Disk& disk);
    bool IsReachable(const std::string& path, const Disk& disk) const;

    const std::string _folder;
    mutable std::mutex _mutex;
    std::vector<Operation> _operations;
    std::map<int, Opened> _opened;
    std::map<std::string, std::string> _numbers;  // by present path
    int _filesMade = 0;
};
