#pragma once
#include "GameTest.h"
#include "platform/net/Gzip.h"
#include "platform/storage/Files.h"

/// A stored save goes on: of someone who has all 24 main cars and the 14th customer's, and who left the game
/// in a weekend. It is as that version wrote it, and stays so: whatever the game saves now, it has to read
/// this.
struct LongTimePlayerTest : GameTest {
    LongTimePlayerTest() {
        End();
        const std::string save =
            Gzip::Decompress(*Files::TryRead("tests/long-time-player.gz"), 1 << 20).value();
        Files::TryWrite(folder + "/preferences", save);
        Start();
    }
};
