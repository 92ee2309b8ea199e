#pragma once
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "platform/storage/Files.h"

/// A `GameTest` in which the phone ends the game in any frame. Whatever is paid for is there then with its
/// price gone, or neither is.
template <class Game>
struct KilledAnywhere : Game {
    /// What a game has that ends before the payment.
    void Begin() {
        PlayOn(5);  // until all is on the disk
        left.erase(left.begin(), left.end() - 1);
    }
    /// And what each frame of it leaves behind.
    void PlayOn(double seconds) {
        for (double frame = 0; frame < seconds * 60; frame++) {
            this->Play(1.0 / 60);
            std::string now = *Files::Read(file);
            if (left.empty() || now != left.back()) left.push_back(std::move(now));
        }
    }
    void ExpectAllOrNothing(std::string (*possessions)()) {
        std::vector<std::string> found;
        for (const std::string& rest : left) {
            this->End();
            Files::Write(file, rest);
            this->Start();
            this->Play(5);
            found.push_back(possessions());
        }
        EXPECT_NE(found.front(), found.back());
        for (const std::string& one : found)
            EXPECT_TRUE(one == found.front() || one == found.back())
                << one << ", before " << found.front() << ", after " << found.back();
    }

private:
    const std::string file = this->folder + "/preferences";
    std::vector<std::string> left;
};
