#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

/// Each test needs a process of its own. So all of a folder, asked for at once, are for ctest to run.
int main(int count, char** arguments) {
    testing::InitGoogleTest(&count, arguments);
    if (GTEST_FLAG_GET(filter) == "*" && !GTEST_FLAG_GET(list_tests)) {
        const std::filesystem::path program = std::filesystem::canonical("/proc/self/exe");
        const std::string name = program.filename(), folder = name.substr(0, name.rfind("_tests"));
        execlp("ctest", "ctest", "--test-dir", program.parent_path().parent_path().c_str(), "-R",
               ("^" + folder + "\\.").c_str(), "--output-on-failure", "-j4", nullptr);
    }
    return RUN_ALL_TESTS();
}
