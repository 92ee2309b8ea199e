#include <fnmatch.h>
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <sstream>
#include <string>
#include <vector>

namespace {
bool Lists(const std::string& patterns, const std::string& name) {
    std::istringstream rest(patterns);
    for (std::string pattern; std::getline(rest, pattern, ':');)
        if (fnmatch(pattern.c_str(), name.c_str(), 0) == 0) return true;
    return false;
}

/// The tests that the filter asks for: `A.*:B.Works`, and behind a minus those that it leaves out.
std::vector<std::string> Chosen(const std::string& filter) {
    const size_t minus = filter.find('-');
    const std::string wanted = minus == 0 ? "*" : filter.substr(0, minus);
    const std::string unwanted = minus == filter.npos ? "" : filter.substr(minus + 1);
    std::vector<std::string> names;
    const testing::UnitTest& all = *testing::UnitTest::GetInstance();
    for (int i = 0; i < all.total_test_suite_count(); i++) {
        const testing::TestSuite& suite = *all.GetTestSuite(i);
        for (int j = 0; j < suite.total_test_count(); j++) {
            const std::string name = std::string(suite.name()) + "." + suite.GetTestInfo(j)->name();
            if (Lists(wanted, name) && !Lists(unwanted, name)) names.push_back(name);
        }
    }
    return names;
}

int RunHere() {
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

int RunEachAlone(const std::vector<std::string>& names, int times) {
    std::string failed;
    for (int time = 0; time != times; time++) {  // -1: for ever
        for (const std::string& name : names) {
            const pid_t process = fork();
            if (process == 0) {
                GTEST_FLAG_SET(filter, name);
                GTEST_FLAG_SET(repeat, 1);
                std::exit(RunHere());
            }
            int status = 1;
            waitpid(process, &status, 0);
            if (status != 0) failed += "\n  " + name;
        }
    }
    std::printf("\n%s%s\n", failed.empty() ? "All passed" : "Failed:", failed.c_str());
    return failed.empty() ? 0 : 1;
}
}  // namespace

/// Each test needs a process of its own. So all of a folder, asked for at once, are for ctest to run.
int main(int count, char** arguments) {
    testing::InitGoogleTest(&count, arguments);
    if (GTEST_FLAG_GET(filter) == "*" && !GTEST_FLAG_GET(list_tests)) {
        const std::filesystem::path program = std::filesystem::canonical("/proc/self/exe");
        const std::string name = program.filename(), folder = name.substr(0, name.rfind("_tests"));
        execlp("ctest", "ctest", "--test-dir", program.parent_path().parent_path().c_str(), "-R",
               ("^" + folder + "\\.").c_str(), "--output-on-failure", "-j4", nullptr);
    }
    const std::vector<std::string> names = Chosen(GTEST_FLAG_GET(filter));
    const int times = GTEST_FLAG_GET(repeat);
    const bool isOne = names.size() <= 1 && times == 1;  // stays here, for a debugger
    return isOne || GTEST_FLAG_GET(list_tests) ? RunHere() : RunEachAlone(names, times);
}
