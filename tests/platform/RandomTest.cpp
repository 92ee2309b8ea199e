/*
 * Pins the exact values that a seed gives, then checks that ranges keep their bounds and spread
 * evenly.
 */
#include "platform/random/Random.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <climits>
#include <vector>

TEST(Random, SameSeedGivesTheSameEverywhere) {
    Random random(42);
    std::vector<int> list{1, 2, 3, 4, 5};
    // Each call draws from the same state, so adding, dropping or swapping one changes the values
    // expected after it.
    random.Shuffle(list);
    EXPECT_THAT(list, testing::ElementsAre(3, 1, 5, 2, 4));
    EXPECT_EQ(random.Range(0, 1000), 959);
    EXPECT_EQ(random.Range(-1.5f, 2.5f), 0.136640191f);
    EXPECT_EQ(random.UniqueId(), "cbc7312c-d5ef-47d7-9ebb-0808ff133ab5");
    Random copy = random;
    EXPECT_EQ(copy.Value(), random.Value());
    EXPECT_NE(Random(1).Range(0, INT_MAX), Random(2).Range(0, INT_MAX));
}

TEST(Random, BoundsAndFairness) {
    Random random(1);
    int counts[6] = {};
    // Six values, -3 to 2, map to slots 0 to 5; an included upper bound would write past the
    // array.
    for (int i = 0; i < 60'000; i++) counts[random.Range(-3, 3) + 3]++;
    for (int count : counts) EXPECT_NEAR(count, 10'000, 400);

    float least = 1, most = 0;
    for (int i = 0; i < 100'000; i++) {
        const float value = random.Range(0.1f, 0.7f);
        least = std::min(least, value);
        most = std::max(most, value);
    }
    EXPECT_GE(least, 0.1f);
    EXPECT_LT(least, 0.1001f);
    EXPECT_LE(most, 0.7f);
    EXPECT_GT(most, 0.6999f);

    // An empty or reversed range gives its first bound.
    EXPECT_EQ(random.Range(5, 5), 5);
    EXPECT_EQ(random.Range(5, 0), 5);
    EXPECT_EQ(random.Range(INT_MAX - 1, INT_MAX), INT_MAX - 1);
    bool negative = false, positive = false;
    // The width of this range, 2^32 - 1, doesn't fit an int.
    for (int i = 0; i < 100; i++) (random.Range(INT_MIN, INT_MAX) < 0 ? negative : positive) = true;
    EXPECT_TRUE(negative && positive);
}
