// The order of the folders: each may include what stands in its own line or in a line above.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <sstream>

namespace {

// Each string is one level, and its index is the rank. Folders that share a string may include one
// another.
constexpr const char* ORDER[] = {
    "runtime",     "engine",
    "persistence", "presentation platform",
    "online",      "progression",
    "net",         "actors ai weather",
    "ships",       "match hazards islands race",
    "analytics",   "ui",
    "tutorial",    "debug",
    "apps",
};

// Both paths are compared as beginnings, so one entry can cover a folder, or a header and its
// source together. An empty one fits any path.
struct Exception {
    const char *from, *to;  // beginnings of paths below src/
    const char* reason;
};
constexpr Exception EXCEPTIONS[] = {
    {"net/", "actors/", "a player has an actor, and pools hand them out"},
    {"ships/", "islands/", "the pirate ashore is part of his ship, and travels in its state"},
    {"ships/ActorVisualBoat_Fate", "ui/hud/ScreenIslandHop", "steers the pirate ashore"},
    {"islands/", "ui/hud/", "the pirate ashore is steered and told by screens of his own"},
    {"match/", "ui/", "a match ends in its results and the loot"},
    {"ui/frontend/", "tutorial/", "screens show less while they are explained"},
    {"presentation/screens/ScreenHelper", "", "knows the way home from a room"},
};

// Maps each folder to its rank: "actors ai weather" gives all three 7, while net has 6. So net
// needs an exception to include actors, but not the other way round.
std::map<std::string, size_t> Levels() {
    std::map<std::string, size_t> levels;
    for (size_t level = 0; level < std::size(ORDER); ++level) {
        std::istringstream folders(ORDER[level]);
        for (std::string folder; folders >> folder;) levels[folder] = level;
    }
    return levels;
}

// Without a slash the whole path comes back, as find gives npos. A file directly in src/ thus
// fails as a folder without a place.
std::string FolderOf(const std::string& path) { return path.substr(0, path.find('/')); }

}  // namespace

TEST(OrderTest, NoIncludeRunsAgainstTheOrderOfTheFolders) {
    const std::map<std::string, size_t> levels = Levels();
    std::vector<int> uses(std::size(EXCEPTIONS));
    int includes = 0;
    for (const auto& entry : std::filesystem::recursive_directory_iterator("src")) {
        if (entry.path().extension() != ".h" && entry.path().extension() != ".cpp") continue;
        const std::string path = entry.path().lexically_relative("src").generic_string();
        // Checked before the file is read, because levels.at below would throw for an unknown
        // folder.
        ASSERT_TRUE(levels.contains(FolderOf(path))) << "src/" << FolderOf(path) << "/ has no place in the order yet";
        std::ifstream file(entry.path());
        std::string text;
        for (int line = 1; std::getline(file, text); ++line) {
            constexpr std::string_view begin = "#include \"";
            // Includes in angle brackets, and those that don't start their line, are passed over.
            if (!text.starts_with(begin)) continue;
            const std::string header = text.substr(begin.size(), text.rfind('"') - begin.size());
            const auto level = levels.find(FolderOf(header));
            ++includes;
            // A header whose folder has no rank is counted but not judged.
            if (level == levels.end() || level->second <= levels.at(FolderOf(path))) continue;
            const auto known = std::ranges::find_if(EXCEPTIONS, [&](const Exception& exception) {
                return path.starts_with(exception.from) && header.starts_with(exception.to);
            });
            // Only the first fitting entry is credited, so a broad entry placed above a narrow one
            // would leave the narrow one at zero and fail the check at the end.
            if (known != std::end(EXCEPTIONS)) ++uses[size_t(known - EXCEPTIONS)];
            else ADD_FAILURE() << "src/" << path << ":" << line << " includes " << header;
        }
    }
    // Guards against a search that finds next to nothing and would pass without having tested
    // much.
    EXPECT_GT(includes, 1000) << "run in the project's folder";
    for (size_t i = 0; i < uses.size(); ++i)
        EXPECT_GT(uses[i], 0) << EXCEPTIONS[i].from << " no longer includes " << EXCEPTIONS[i].to << ": strike it out";
}
