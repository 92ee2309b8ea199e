#pragma once
#include "GameTest.h"
#include "platform/net/Gzip.h"
#include "platform/storage/Files.h"

/// A stored save, as it was on the device of someone who has all 24 main cars and the 14th customer's, and
/// who left the game in a weekend. It stays as that version wrote it: whatever the game saves now, it has to
/// read this.
inline void StoreLongTimePlayer(const std::string& folder) {
    const std::string save = Gzip::Decompress(*Files::TryRead("tests/long-time-player.gz"), 1 << 20).value();
    Files::TryWrite(folder + "/preferences", save);
}

/// He goes on.
struct LongTimePlayerTest : GameTest {
    LongTimePlayerTest() {
        End();
        StoreLongTimePlayer(folder);
        Start();
    }
};
