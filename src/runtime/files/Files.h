// Where the game keeps its files, and how it reads and writes them.
#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Files {
public:
    using Path = std::filesystem::path;

    // For everything that is saved. Each running game on a machine has a folder of its own, made at first use.
    static const Path& Persistent();
    static void UsePersistent(const Path& folder);  // for tests; none: a new one
    static const Path& Package();                   // the packaged assets, read only
    static Path StreamingAssets() { return Package() / "streaming"; }
    static const Path& Data() { return Package(); }

    // None when missing. Texts come without a byte-order mark.
    static std::optional<std::string> ReadText(const Path& file);
    static std::optional<std::string> ReadBytes(const Path& file);
    // The old or the new content, never half of one, whenever the machine stops. What went wrong, or none.
    static std::optional<std::string> WriteText(const Path& file, std::string_view text) {
        return WriteBytes(file, text);
    }
    static std::optional<std::string> WriteBytes(const Path& file, std::string_view bytes);

    // With all that lead there. They last, as the files in them do. What went wrong, or none.
    static std::optional<std::string> MakeFolder(const Path& folder);
    static std::vector<Path> List(const Path& folder);  // by name
};
