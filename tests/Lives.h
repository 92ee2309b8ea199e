#pragma once
#include <signal.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <filesystem>
#include <string>

/// One player whose game is killed again and again, as phones do. Each of his lives is a process of its own.
/// `Seen` is what outlives them; it tells with `canDie` from when on the process may be killed.
template <class Seen>
class Lives {
public:
    Lives() {
        void* shared = mmap(nullptr, sizeof(Seen), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
        seen = new (shared) Seen{};
    }
    ~Lives() {
        munmap(seen, sizeof(Seen));
        std::filesystem::remove_all(folder);
    }
    Lives(const Lives&) = delete;

    /// Kills it up to so many milliseconds after it can die. Answers false when it ended by itself.
    bool Live(void (*life)(const std::string& folder, unsigned number, Seen& seen), unsigned longest) {
        number++;
        seen->canDie = false;
        const pid_t player = fork();
        if (player < 0) return false;  // and no process is killed
        if (player == 0) {
            life(folder, number, *seen);
            _exit(1);
        }
        while (!seen->canDie && waitpid(player, nullptr, WNOHANG) == 0) usleep(1000);
        usleep(number * 7919 % longest * 1000 + number * 104729 % 1000);  // anywhere in a frame
        kill(player, SIGKILL);
        waitpid(player, nullptr, 0);
        return seen->canDie;
    }

    /// One that kills itself, after so many frames as it likes. So it comes as far on a slow machine.
    bool Live(void (*life)(const std::string& folder, unsigned number, Seen& seen)) {
        number++;
        const pid_t player = fork();
        if (player == 0) {
            life(folder, number, *seen);
            _exit(1);
        }
        int status = 0;
        return player > 0 && waitpid(player, &status, 0) == player && WIFSIGNALED(status) &&
               WTERMSIG(status) == SIGKILL;
    }

    Seen* seen;

private:
    const std::string folder = std::filesystem::temp_directory_path() / "killed-game";
    unsigned number = 0;
};
