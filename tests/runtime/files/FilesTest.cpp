/*
 * Exercises Files and Preferences on a real disk, including full, read-only and lockless ones.
 * TestSaves gives each test a folder of its own. The folder tests set XDG_DATA_HOME, call
 * UsePersistent to begin anew, and then call Persistent, which picks the folder and takes its
 * lock. Whatever would end or restrict the test process, or needs a second game, runs in a forked
 * child. Such a child mostly answers with exit code 7, since 0 is also what WEXITSTATUS gives
 * after a plain end or a kill by signal.
 */
#include "runtime/files/Files.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/file.h>
#include <sys/resource.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "Messages.h"
#include "TestAssets.h"
#include "TestSaves.h"
#include "runtime/core/Application.h"
#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"
#include "runtime/files/Preferences.h"

// Off means a disk that knows no locks. A test that clears it must set it again, as all tests in
// the process share it.
static bool hasLocks = true;

// All tests lock as on a network disk: for oneself alone only what one may write.
int flock(int file, int kind) noexcept {
    // An exclusive lock through a descriptor opened only for reading is refused with EBADF.
    const bool isReadOnly = (fcntl(file, F_GETFL) & O_ACCMODE) == O_RDONLY;
    // Goes to the kernel directly, because a call to flock would come back to this function.
    if (hasLocks && !(isReadOnly && (kind & LOCK_EX))) return int(syscall(SYS_flock, file, kind));
    errno = hasLocks ? EBADF : ENOLCK;
    return -1;
}

namespace {

struct FilesTest : testing::Test {
    // In a process of its own; the answer is how it ended.
    template <class F>
    static int Elsewhere(F&& work) {
        const pid_t child = fork();
        if (child == 0) {
            work();
            // Leaves without running destructors or exit handlers, so the child does not clean up
            // what still belongs to the parent.
            _exit(0);
        }
        int status = 0;
        waitpid(child, &status, 0);
        // This is the raw wait status. Callers take it apart with WEXITSTATUS or compare it with
        // W_EXITCODE.
        return status;
    }
    TestSaves saves{TestSaves::Newcomer()};
};

TEST_F(FilesTest, TextsComeBackWithoutTheirMark) {
    // An empty result means success, and a failed write returns a value.
    EXPECT_EQ(Files::WriteText(saves.folder / "a", "\xEF\xBB\xBFrum"), std::nullopt);
    EXPECT_EQ(Files::ReadText(saves.folder / "a"), "rum");
    // Three bytes of mark and three of text: only ReadText removes the mark.
    EXPECT_EQ(Files::ReadBytes(saves.folder / "a")->size(), 6u);
    EXPECT_EQ(Files::ReadText(saves.folder / "missing"), std::nullopt);
    EXPECT_EQ(Files::ReadText(saves.folder), std::nullopt);
    EXPECT_TRUE(Files::WriteText(saves.folder / "no/where", "rum"));
    // The failed write above must leave nothing behind.
    EXPECT_EQ(Files::List(saves.folder), std::vector<Files::Path>{saves.folder / "a"});
}

TEST_F(FilesTest, AFullDiskLeavesTheOldContent) {
    EXPECT_EQ(Files::WriteText(saves.folder / "a", "old"), std::nullopt);
    const int status = Elsewhere([&] {
        // The signal would otherwise kill the child at the limit. Ignored, it lets the write fail
        // with an error that WriteText can report.
        std::signal(SIGXFSZ, SIG_IGN);
        // 5000 bytes cannot fit under a limit of 1000. The limit holds for the child alone.
        const rlimit little{1000, 1000};
        setrlimit(RLIMIT_FSIZE, &little);
        _exit(Files::WriteText(saves.folder / "a", std::string(5000, 'x')) ? 7 : 0);
    });
    EXPECT_EQ(WEXITSTATUS(status), 7);
    EXPECT_EQ(Files::ReadText(saves.folder / "a"), "old");
    // A second entry would be a partly written file left lying there.
    EXPECT_EQ(Files::List(saves.folder).size(), 1u);
}

// Killed at any moment, a file holds one whole content and the preferences can be read.
TEST_F(FilesTest, AKilledGameLeavesWholeFiles) {
    for (int round = 0; round < 40; ++round) {
        const pid_t child = fork();
        if (child == 0) {
            for (int i = 0;; ++i) {
                // The letter changes on each pass, so a mixture of two contents can be recognised.
                Files::WriteText(saves.folder / "a", std::string(200000, char('a' + i % 26)));
                Preferences::SetText("long", std::string(100000, char('a' + i % 26)));
                Preferences::Flush();
            }
        }
        while (round == 0 && !std::filesystem::exists(saves.folder / "preferences.json")) usleep(1000);
        // The first round waits until preferences exist, so there is something to check at the
        // end. The delay then grows from 3 ms to about 30 ms, to hit different moments of writing.
        usleep(useconds_t(3000 + round * 700));
        kill(child, SIGKILL);
        int status = 0;
        waitpid(child, &status, 0);
        const auto text = Files::ReadText(saves.folder / "a");
        if (text) {
            ASSERT_EQ(text->size(), 200000u);
            // One letter throughout means that the content comes from a single write.
            ASSERT_EQ(text->find_first_not_of(text->front()), text->npos);
        }
    }
    const std::string value = Preferences::GetText("long");
    EXPECT_EQ(value.size(), 100000u);
    EXPECT_FALSE(std::filesystem::exists(saves.folder / "preferences.json.broken"));
}

// The lock belongs to a process: the second game is one of its own.
TEST(FoldersTest, EachRunningGameHasItsOwnFolder) {
    TestSaves saves{TestSaves::Newcomer()};
    setenv("XDG_DATA_HOME", saves.folder.c_str(), 1);
    Files::UsePersistent("");
    // Must come before the fork, so that the parent already holds the first folder when the child
    // asks.
    EXPECT_EQ(Files::Persistent(), saves.folder / "pirate-ships");
    const int status = FilesTest::Elsewhere([&] {
        // The child inherits the parent's choice of folder and has to drop it before choosing for
        // itself.
        Files::UsePersistent("");
        _exit(Files::Persistent() == saves.folder / "pirate-ships-2" ? 7 : 0);
    });
    EXPECT_EQ(WEXITSTATUS(status), 7);
}

TEST(FoldersTest, ADiskWithoutLocksKeepsProgress) {
    TestSaves saves{TestSaves::Newcomer()};
    setenv("XDG_DATA_HOME", saves.folder.c_str(), 1);
    Files::UsePersistent("");
    // Cleared before Persistent is called, as that is where the lock is taken. A new folder here
    // would hide the progress in the first one.
    hasLocks = false;
    EXPECT_EQ(Files::Persistent(), saves.folder / "pirate-ships");
    hasLocks = true;
}

// Keeps the game busy while it quits, and tells the parent through a pipe when that has begun.
struct SlowSaver : Component {
    DESCRIBED(SlowSaver)
    void OnQuit() override {
        Files::WriteText(Files::Persistent() / "a", "");
        // The negation and the cast only quiet the warning about an unused result.
        static_cast<void>(!write(news, "!", 1));
        usleep(300000);  // a slow disk
    }
    int news = -1;
};
DESCRIBE(SlowSaver, Component)

TEST(FoldersTest, WhoeverStartsAgainWhileTheGameStillEndsFindsHisOwn) {
    TestSaves saves{TestSaves::Newcomer()};
    setenv("XDG_DATA_HOME", saves.folder.c_str(), 1);
    int ends[2];
    ASSERT_EQ(pipe(ends), 0);
    const pid_t game = fork();
    if (game == 0) {
        Files::UsePersistent("");
        // Takes the lock before the game starts, so the parent finds the folder occupied.
        Files::Persistent();
        Game::Start("Empty");
        SceneObject::Create("saver").Add<SlowSaver>().news = ends[1];
        Game::WhileQuitting([] {
            usleep(300000);  // a line that does not answer
            return false;
        });
        Game::Stop();
        _exit(0);
    }
    char news;
    // Blocks until the child is inside OnQuit. From then on the child lives for at least another
    // 0.3 s and still holds its folder.
    ASSERT_EQ(read(ends[0], &news, 1), 1);
    Files::UsePersistent("");
    // Going on to pirate-ships-2 at the first refusal would fail here.
    EXPECT_EQ(Files::Persistent(), saves.folder / "pirate-ships");
    waitpid(game, nullptr, 0);
}

// Players see their progress even when no more can be saved.
TEST(FoldersTest, AReadOnlyFolderIsStillRead) {
    using std::filesystem::perms, std::filesystem::permissions;
    TestSaves saves{TestSaves::Newcomer()};
    setenv("XDG_DATA_HOME", saves.folder.c_str(), 1);
    const Files::Path folder = saves.folder / "pirate-ships";
    std::filesystem::create_directory(folder);
    // The lock file has to exist before the folder loses its write permission.
    Files::WriteText(folder / "lock", "");
    permissions(folder / "lock", perms(0444));
    permissions(folder, perms(0555));
    // Lets the other user that the child becomes pass through to the folder.
    permissions(saves.folder, perms(0755));
    const int status = FilesTest::Elsewhere([&] {
        // Done in the child, because the parent could not get its rights back. For an ordinary
        // user the call fails and is not needed.
        static_cast<void>(!setuid(65534));  // permissions do not count for the administrator
        Files::UsePersistent("");
        _exit(Files::Persistent() == folder ? 7 : 0);
    });
    // Gives the permissions back so that the folder can be emptied afterwards.
    permissions(folder, perms::owner_all);
    EXPECT_EQ(WEXITSTATUS(status), 7);
}

TEST(FoldersTest, AFolderOutOfReachIsReported) {
    TestSaves saves{TestSaves::Newcomer()};
    setenv("XDG_DATA_HOME", saves.folder.c_str(), 1);
    // The link leads nowhere, so the first folder can be neither entered nor created.
    std::filesystem::create_symlink(saves.folder / "another disk", saves.folder / "pirate-ships");
    Files::UsePersistent("");
    // Starts listening just before Persistent, so the one problem comes from choosing the folder.
    Messages messages;
    EXPECT_EQ(Files::Persistent(), saves.folder / "pirate-ships-2");
    EXPECT_EQ(messages.problems.size(), 1u);
}

struct Saver : Component {
    DESCRIBED(Saver)
    void OnDestruction() override { Preferences::SetInt("last", 7); }
};
// The scene in the next test names the component by this description.
DESCRIBE(Saver, Component)

TEST_F(FilesTest, PreferencesOutliveTheGame) {
    TestAssets assets;
    assets.WriteScene("Sea", R"({"objects": [{"components": [{"Saver": {}}]}]})");
    // The child writes and ends, so the parent can only see what reached the disk.
    Elsewhere([] {
        Preferences::SetFloat("volume", 0.1f);
        Preferences::SetText("name", std::nullopt);
        // Ends in the first half of a two-byte letter, which comes back as the replacement
        // character.
        Preferences::SetText("broken", "Zo\xc3");
        Preferences::SetText("gone", "x");
        Preferences::Delete("gone");
        Game::Start();
        Game::Step();
        Game::Stop();
    });
    EXPECT_EQ(Preferences::GetInt("last"), 7);  // written in the very last hook
    EXPECT_EQ(Preferences::GetFloat("volume"), 0.1f);
    // A number stored as a float does not count as an int, so the given default is returned.
    EXPECT_EQ(Preferences::GetInt("volume", 3), 3);
    // A key set to no text still exists, unlike a deleted one.
    EXPECT_TRUE(Preferences::Has("name"));
    EXPECT_EQ(Preferences::GetText("broken"), "Zo\uFFFD");
    EXPECT_FALSE(Preferences::Has("gone"));
}

TEST_F(FilesTest, PreferencesAreWrittenInTime) {
    const auto isWritten = [&] { return std::filesystem::exists(saves.folder / "preferences.json"); };
    Game::Start();
    // Lets a pending write happen now, or it could bring back the file removed next.
    Game::RunFor(11);  // what starting left behind
    std::filesystem::remove(saves.folder / "preferences.json");
    Preferences::SetInt("a", 1);
    Game::RunFor(5);
    Preferences::SetInt("b", 1);
    EXPECT_FALSE(isWritten());
    // This is 10.1 s after the first change but only 5.1 s after the second, so a later change
    // must not start the wait again.
    Game::RunFor(5.1f);
    EXPECT_TRUE(isWritten());
    std::filesystem::remove(saves.folder / "preferences.json");
    Preferences::SetInt("a", 2);
    // A pause writes at once, since the game may not get another chance.
    Application::SetPaused(true);
    Game::Step();
    Game::Step();
    EXPECT_TRUE(isWritten());
}

TEST_F(FilesTest, BrokenPreferencesArePutAside) {
    const Files::Path file = saves.folder / "preferences.json", aside = file.string() + ".broken";
    // True if no value was found, exactly one message appeared and the file was moved.
    // symlink_status looks at the link itself, so a moved link counts whatever it points to.
    const auto isPutAside = [&] {
        Messages messages;
        return !Preferences::Has("volume") && messages.texts.size() == 1 &&
               exists(std::filesystem::symlink_status(aside));
    };
    Files::WriteText(file, "{ \"volume\": ");
    // Runs in a child so that the parent has not yet loaded any preferences when its own turn
    // comes. Exit code 1 is true here.
    EXPECT_EQ(Elsewhere([&] { _exit(isPutAside()); }), W_EXITCODE(1, 0));
    // Otherwise the second check could pass on what the first left behind.
    std::filesystem::remove(aside);
    std::filesystem::create_symlink("/proc/self/mem", file);  // cannot be read
    EXPECT_TRUE(isPutAside());
}

}  // namespace
