#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <string>

/// Each test needs a process of its own. So all of a folder, asked for at once, are for ctest to run.
int main(int count, char** arguments) {
    testing::InitGoogleTest(&count, arguments);
    if (GTEST_FLAG_GET(filter) == "*" && !GTEST_FLAG_GET(list_tests)) {
        const std::filesystem::path program = std::filesystem::canonical("/proc/self/exe");
        const std::string name = program.filename(), folder = name.substr(0, name.rfind("_tests"));
        execlp("ctest", "ctest", "--test-dir", program.parent_path().parent_path().c_str(), "-R",
               ("^" + folder + "\\.").c_str(), "--output-on-failure", "-j4", nullptr);
    }
    // Process numbers come back, and a killed test leaves its files. So each has a place of its own for them.
    std::string files = std::filesystem::temp_directory_path() / "test-XXXXXX";
    if (!mkdtemp(files.data())) return 1;
    chmod(files.c_str(), 0755);  // some tests become another user
    setenv("TMPDIR", files.c_str(), 1);
    setenv("LC_ALL", "C", 1);   // a developer's own language would write 0,3 for 0.3
    unsetenv("GAME_SETTINGS");  // his keys would bind real services
    const int result = RUN_ALL_TESTS();
    std::filesystem::remove_all(files);
    return result;
}
