/*
 * Tests that saved values outlive killed games, damaged files, full or forgetful disks and missing
 * rights, and that a loss is told. Preferences is one shared store: a test opens it on a folder of
 * its own, sets values, flushes, and often opens it again to see what reached the file. Other
 * games are forked processes, and the fsync defined here can fail on demand. LogCapture counts the
 * messages, as one trouble should be told once. Files, Credentials and KeyFiles are tested in the
 * same folders.
 */
#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cerrno>
#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <map>
#include <utility>

#include "Damager.h"
#include "FullDisk.h"
#include "platform/log/Log.h"
#include "platform/partners/PartnerLog.h"
#include "platform/storage/Credentials.h"
#include "platform/storage/Files.h"
#include "platform/storage/KeyFiles.h"
#include "platform/storage/Preferences.h"
#include "platform/storage/StorageEvents.h"
#include "platform/text/Format.h"

namespace {
class Storage : public testing::Test {
protected:
    // The store is shared by all tests in the process, so it is closed before its folder goes and
    // the next test begins.
    void TearDown() override {
        Preferences::Close();
        std::filesystem::remove_all(folder);
    }

    static std::string MakeFolder() {
        // mkdtemp replaces the six X in place, so it needs a text that it may write to.
        std::string folder = testing::TempDir() + "storage-XXXXXX";
        return mkdtemp(folder.data());
    }

    /// Runs a part of the test as another game, which is killed at its end. Answers once the part is done.
    template <class Part>
    static pid_t StartOther(Part part) {
        // The child sends one byte, the zero that ends the empty text, when its part is done. The
        // read below blocks until then, so the caller finds the part's work finished.
        int done[2];
        EXPECT_EQ(pipe(done), 0);
        const pid_t other = fork();
        if (other == 0) {
            part();
            EXPECT_EQ(write(done[1], "", 1), 1);
            // The child must not return into the test runner or exit normally, which would run
            // closing code that a killed game does not get to.
            for (;;) pause();
        }
        char signal;
        EXPECT_EQ(read(done[0], &signal, 1), 1);
        return other;
    }
    static void Kill(pid_t other) {
        // SIGKILL cannot be caught, so nothing is saved on the way out. Waiting makes sure that
        // the process, and any lock it held, is gone.
        kill(other, SIGKILL);
        waitpid(other, nullptr, 0);
    }

    const std::string folder = MakeFolder();
    const std::string file = folder + "/preferences";
};

int syncsUntilLoss = 0;  // none: the disk keeps all
// Counts down to a single failure: from 2, the first call answers 0, the second -1 and later ones
// 0 again. errno is set on all of them but means something only beside -1.
int Sync() {
    errno = EIO;
    return syncsUntilLoss > 0 && --syncsUntilLoss == 0 ? -1 : 0;
}
}  // namespace

/// In place of the system's, which also tell of a loss only once.
extern "C" int fsync(int /*file*/) { return Sync(); }
extern "C" int fdatasync(int /*file*/) { return Sync(); }

TEST_F(Storage, ValuesShareOneSpaceOfKeys) {
    Preferences::Set("level", 7);
    Preferences::Set("speed", 0.1f);
    Preferences::Set("name", "Ada");
    EXPECT_EQ(Preferences::GetInt("level"), 7);
    EXPECT_EQ(Preferences::GetText("level"), "7");
    EXPECT_EQ(Preferences::GetFloat("level"), 7);
    EXPECT_EQ(Preferences::GetFloat("speed"), 0.1f);
    EXPECT_EQ(Preferences::GetInt("name", 3), 3);
    EXPECT_EQ(Preferences::GetText("none", "else"), "else");
    Preferences::Set("level", "");
    EXPECT_TRUE(Preferences::Has("level"));
    Preferences::Delete("level");
    EXPECT_FALSE(Preferences::Has("level"));
}

TEST_F(Storage, FlushedValuesSurviveAKilledGame) {
    // The length is given because the text holds a zero byte, where it would otherwise end. The
    // accented letter takes two of the 11 bytes.
    const std::string text("{\"a\":\"\0é\"}", 11);
    Kill(StartOther([&] {
        Preferences::Open(folder);
        Preferences::Set("old", 1);
        Preferences::Set("gone", 1);
        Preferences::FlushNow();
        Preferences::Set("old", text);
        Preferences::Delete("gone");
        Preferences::Set("gone too", 1);
        Preferences::Delete("gone too");
        Preferences::FlushNow();
        Preferences::Set("late", 1);
    }));
    ASSERT_TRUE(Preferences::Open(folder));
    EXPECT_EQ(Preferences::GetText("old"), text);
    EXPECT_FALSE(Preferences::Has("gone"));
    EXPECT_FALSE(Preferences::Has("gone too"));
    EXPECT_FALSE(Preferences::Has("late"));

    Preferences::DeleteAll();
    Preferences::Set("new", 1);
    // Opening again without a flush still keeps what was set before.
    Preferences::Open(folder);
    EXPECT_FALSE(Preferences::Has("old"));
    EXPECT_TRUE(Preferences::Has("new"));
}

TEST_F(Storage, FrameFlushesWhenAskedAndEveryFewSeconds) {
    Preferences::Open(folder);
    size_t size = 0;
    const auto hasWritten = [&] { return std::exchange(size, Files::Size(file)) != size; };
    Preferences::Set("key", 1);
    // The argument is the time in seconds: a change is written at 10, the next has to wait at 11
    // and is written at 14.
    Preferences::EndFrame(10);
    EXPECT_TRUE(hasWritten());
    Preferences::Set("key", 2);
    Preferences::EndFrame(11);
    EXPECT_FALSE(hasWritten());
    Preferences::EndFrame(14);
    EXPECT_TRUE(hasWritten());

    Preferences::Set("reward", "taken");
    // Flush asks for a write but leaves it to EndFrame, so the reward and the money set after it
    // go out together. The last write was at 14, so at 15 it is this request that counts.
    Preferences::Flush();
    EXPECT_FALSE(hasWritten());  // or the mark would survive a crash before the payment
    Preferences::Set("money", 100);
    Preferences::EndFrame(15);
    EXPECT_TRUE(hasWritten());
}

TEST_F(Storage, SecondGameIsTurnedAway) {
    const pid_t other = StartOther([&] { Preferences::Open(folder); });
    LogCapture log;
    EXPECT_FALSE(Preferences::Open(folder));
    EXPECT_EQ(log.Count("Another running game", LogLevel::Error), 1);
    Kill(other);
    EXPECT_TRUE(Preferences::Open(folder));
}

TEST_F(Storage, DamagesCostOnlyWhatTheyHitAndAreTold) {
    std::map<std::string, std::string> written;
    Preferences::Open(folder);
    for (int frame = 0; frame < 60; frame++) {
        // One to seven values are set before each flush, many of them over older ones. Their tabs,
        // line breaks and backslashes could be mistaken for parts of the file's own format.
        for (int i = 0; i < frame % 7 + 1; i++) {
            const std::string key = Text::Format("key {0}", (frame * i) % 50);
            written[key] = Text::Format("value\t{0}\n\\", frame);
            Preferences::Set(key, written[key]);
        }
        Preferences::FlushNow();
    }
    Preferences::Close();
    const std::string whole = *Files::Read(file);
    const auto countLost = [&] {
        return std::count_if(written.begin(), written.end(),
                             [](const auto& row) { return Preferences::GetText(row.first) != row.second; });
    };

    for (const int seed : Damager::Seeds(100)) {
        LogCapture log;
        const std::string damaged = Damager(seed).Damage(whole);
        Files::Write(file, damaged);
        ASSERT_TRUE(Preferences::Open(folder));
        const auto lost = countLost();
        const int told = log.Count("Some progress may be lost", LogLevel::Error);
        // Damage that hits nothing of worth may pass in silence, but a lost value must come with a
        // message.
        EXPECT_TRUE(told || lost == 0) << "damage " << seed << " costs " << lost << " values";
        if (told) EXPECT_EQ(Files::Read(file + ".damaged-1"), damaged);

        Preferences::Open(folder);  // all that was left is in the new file
        EXPECT_EQ(countLost(), lost);
        // The first opening has mended the file, so the second adds no message: one line in all if
        // a loss was told, otherwise none.
        EXPECT_EQ(log.lines.size(), told);
        Preferences::Close();
        Files::Delete(file + ".damaged-1");
    }

    std::string damaged = whole;
    // One flipped bit may cost the values of one flush at most, and no flush above wrote more than
    // seven.
    damaged[whole.size() / 2] ^= 1;
    Files::Write(file, damaged);
    const LogCapture log;
    Preferences::Open(folder);
    EXPECT_LE(countLost(), 7);

    Preferences::Set("SoftCurrency5L005_Variant1", 1234);
    Preferences::Open(folder);
    damaged = *Files::Read(file);
    // 9234 would still read as a number, so the damage has to be noticed by other means than a
    // failed conversion. The value is lost, but its key stays known.
    damaged[damaged.find("1234")] = '9';
    Preferences::Close();
    Files::Write(file, damaged);
    Preferences::Open(folder);
    EXPECT_EQ(log.Count("missing, those of SoftCurrency5L005_Variant1 among them"), 1);
    EXPECT_TRUE(Preferences::IsKey("SoftCurrency5L005_Variant1"));
}

TEST_F(Storage, FileStaysShort) {
    Preferences::Open(folder);
    // Merely appending would take over 20'000 * 300 = 6'000'000 bytes, so staying below the limit
    // means that outdated values are dropped on the way.
    for (int i = 0; i < 20'000; i++) {
        Preferences::Set("money", i);
        Preferences::Set("quests", std::string(300, static_cast<char>('a' + i % 7)));
        Preferences::FlushNow();
        ASSERT_LT(Files::Size(file), 5'000'000);
    }
    Preferences::Open(folder);
    EXPECT_EQ(Preferences::GetInt("money"), 19'999);
    Preferences::Set("money", 7);
    Preferences::FlushNow();
    EXPECT_LT(Files::Size(file), 1000);
}

TEST_F(Storage, WhatCannotBeWrittenIsStillRead) {
    Preferences::Open(folder);
    Preferences::Set("key", "before");
    Preferences::Close();
    chmod(file.c_str(), 0444);
    chmod(folder.c_str(), 0555);
    if (getuid() == 0) ASSERT_EQ(seteuid(65534), 0);  // nothing is forbidden to root

    LogCapture log;
    EXPECT_TRUE(Preferences::Open(folder));
    EXPECT_EQ(Preferences::GetText("key"), "before");
    EXPECT_TRUE(log.lines.empty());
    // Three failed writes make one message, and opening alone made none.
    for (int i = 0; i < 3; i++) {
        Preferences::Set("key", i);
        Preferences::FlushNow();
    }
    EXPECT_EQ(log.Count("cannot be written", LogLevel::Error), 1);
    EXPECT_EQ(log.lines.size(), 1);
    // Closes while writing is still forbidden; with the rights back, the last value could reach
    // the file after all.
    Preferences::Close();
    // Only the effective user was changed, so getuid still answers 0 and the way back to root is
    // open.
    if (getuid() == 0) ASSERT_EQ(seteuid(0), 0);
    chmod(folder.c_str(), 0755);
    Preferences::Open(folder);
    EXPECT_EQ(Preferences::GetText("key"), "before");
}

TEST_F(Storage, WhatCannotBeReadStaysAsItIsAndIsTold) {
    // A folder in the place of the file can be neither read nor replaced like one.
    std::filesystem::create_directory(file);
    struct {
        void Hear() { heard++; }
        int heard = 0;
    } ear;
    const LogCapture log;
    EXPECT_TRUE(Preferences::Open(folder));
    Preferences::OnRefused.Add(&ear, &decltype(ear)::Hear);
    Preferences::Set("key", 1);
    Preferences::FlushNow();
    // The event holds the address of a local object, so it is taken out before that goes.
    Preferences::OnRefused.Remove(&ear, &decltype(ear)::Hear);
    EXPECT_EQ(ear.heard, 1);
    EXPECT_FALSE(Preferences::IsDurable("key"));
    EXPECT_EQ(log.Count("Nothing will be kept", LogLevel::Error), 1);
}

TEST_F(Storage, FullDiskCostsOneMessageAndIsTriedAgain) {
    Preferences::Open(folder);
    Preferences::Set("key", "before");
    Preferences::FlushNow();

    LogCapture log;
    {
        // The disk is full until the end of this block. Two flushes fail in it with one message,
        // while the value stays in memory for the next try.
        const FullDisk disk(1);
        Preferences::Set("key", "after");
        Preferences::FlushNow();
        Preferences::FlushNow();
    }
    EXPECT_EQ(Preferences::GetText("key"), "after");
    EXPECT_EQ(log.lines.size(), 1u);
    Preferences::Open(folder);
    EXPECT_EQ(Preferences::GetText("key"), "after");
    EXPECT_EQ(log.lines.size(), 1u);
}

TEST_F(Storage, WhatTheDiskHasLostIsWrittenAgain) {
    Preferences::Open(folder);
    for (const int loss : {1, 2}) {  // of the file's name, and of what it says
        Preferences::Set("money", -loss);
        Preferences::FlushNow();
        Preferences::Set("payment", loss);
        EXPECT_FALSE(Preferences::IsDurable("payment"));
        Preferences::FlushNow();
        EXPECT_TRUE(Preferences::IsDurable("payment"));

        // The sync with this number fails inside IsDurable, and emptying the file stands for the
        // lost data. The second question gets a sync that succeeds, so the answer stays false only
        // if the loss has been remembered.
        syncsUntilLoss = loss;
        truncate(file.c_str(), 0);
        EXPECT_FALSE(Preferences::IsDurable("payment"));
        EXPECT_FALSE(Preferences::IsDurable("payment"));
        Preferences::Set("money", loss);
        // Has to write all values again, not just the money that changed, or the payment would be
        // missing from the emptied file.
        Preferences::FlushNow();
        EXPECT_TRUE(Preferences::IsDurable("payment"));
    }
    Preferences::Open(folder);
    EXPECT_EQ(Preferences::GetInt("payment"), 2);
}

TEST_F(Storage, MissingFolderIsTriedAgain) {
    LogCapture log;
    const std::string later = folder + "/later";
    EXPECT_TRUE(Preferences::Open(later));
    Preferences::Set("key", 1);
    Preferences::FlushNow();
    Preferences::FlushNow();
    EXPECT_EQ(log.lines.size(), 1u);
    Files::MakeFolder(later);
    // Nothing was set since the failed flushes, yet the value still waits to be written.
    Preferences::FlushNow();
    Preferences::Open(later);
    EXPECT_EQ(Preferences::GetInt("key"), 1);
}

TEST_F(Storage, FilesAreReplacedWhole) {
    setenv("XDG_DATA_HOME", folder.c_str(), 1);
    const std::string path = Files::DataFolder("game") + "/photo";
    EXPECT_EQ(path, folder + "/game/photo");
    EXPECT_FALSE(Files::Read(path));
    EXPECT_TRUE(Files::Write(path, std::string(100'000, 'a')));
    // Shorter than what was there, so leftovers of the old text would show.
    EXPECT_TRUE(Files::Write(path, "new"));
    EXPECT_EQ(Files::Read(path), "new");

    LogCapture log;
    // The photo is a file, so nothing can lie below it.
    EXPECT_FALSE(Files::Write(path + "/below", "x"));
    EXPECT_EQ(log.Count("below", LogLevel::Error), 1);
}

/// A save folder may come from somebody else.
TEST_F(Storage, LinksInItLeadNowhere) {
    const std::string outside = folder + "/outside", game = folder + "/game";
    Files::Write(outside, "mine");
    Files::MakeFolder(game);
    // Both are names that the game writes to itself. Following such a link would overwrite the
    // file outside.
    for (const char* link : {"/preferences.new", "/partners.log"})
        std::filesystem::create_symlink(outside, game + link);
    Preferences::Open(game);
    Preferences::Set("key", 1);
    Preferences::FlushNow();
    PartnerLog::Open(game);
    PartnerLog::Write("store", "sold");
    EXPECT_EQ(Files::Read(outside), "mine");
    EXPECT_GT(Files::Size(game + "/partners.log"), 0);
}

TEST_F(Storage, WhatIsKeptIsTheUsersOwn) {
    Preferences::Open(folder);
    Preferences::Set("guest", "secret");
    Preferences::Flush();
    Credentials::Set("token", "in memory");
    EXPECT_EQ(Credentials::Get("token"), "in memory");
    Credentials::Open(folder);
    EXPECT_EQ(Credentials::Get("../token"), "");
    // Used as a path, this key would climb out of the folder. It has to work like any other and
    // still be found after opening again.
    Credentials::Set("../token", "secret");
    Credentials::Open(folder);
    EXPECT_EQ(Credentials::Get("../token"), "secret");
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        struct stat status {};
        stat(entry.path().c_str(), &status);
        // 0600 lets the owner read and write, and nobody else.
        if (S_ISREG(status.st_mode)) EXPECT_EQ(status.st_mode & 0777, 0600u) << entry.path();
    }
    Credentials::Delete("../token");
    Credentials::Open(folder);
    EXPECT_EQ(Credentials::Get("../token"), "");
}

TEST_F(Storage, KeyFilesHoldTheTextItself) {
    const KeyFiles files("Kit-");
    EXPECT_TRUE(files.GetBool("flag", true));
    files.Set("flag", "in memory");
    EXPECT_FALSE(files.GetBool("flag", true));  // neither true nor false
    KeyFiles::Open(folder);
    EXPECT_EQ(files.Get("flag"), std::nullopt);
    files.SetBool("flag", true);
    // The text stands there bare, without the quotes that the file's ending might suggest.
    EXPECT_EQ(Files::Read(folder + "/Kit-flag.json"), "True");
    files.Delete("flag");
    // Deleting what is already gone does nothing.
    files.Delete("flag");
    EXPECT_EQ(files.Get("flag", "none"), "none");
}
