/*
 * Throws short-lived particles out of a point and moves them until their time is up. Burst adds
 * them to one list, OnFrame ages, moves and removes them, and Paint draws what remains as two
 * triangles each.
 */
#include "platform/ui/Sparks.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/gtc/constants.hpp>

#include "platform/data/Registry.h"
#include "platform/random/Random.h"
#include "platform/time/Clock.h"
#include "platform/ui/Painter.h"

REGISTER(Sparks)

void Sparks::Burst(int count, glm::vec2 from) {
    static Random random(1);  // of its own, so that pictures don't change the game
    for (int i = 0; i < count; i++) {
        const float way = random.Range(0.0f, glm::two_pi<float>());
        sparks.push_back(
            {.position = from,
             .velocity = random.Range(speed.x, speed.y) * glm::vec2(std::cos(way), std::sin(way)),
             .size = random.Range(size.x, size.y),
             .age = 0,
             .life = random.Range(life.x, life.y),
             .colour = Colour::Lerp(colour, {1, 1, 1}, random.Range(0.0f, 0.7f))});
    }
}

void Sparks::OnFrame() {
    // Without sparks nothing is marked as changed, so an idle graphic asks for no new picture.
    if (sparks.empty()) return;
    const float seconds = Clock::UnscaledDelta();
    for (Spark& spark : sparks) {
        // An exponential slows them equally at any frame rate: two steps of half a second multiply
        // to the same factor as one of a second, about 0.22.
        spark.velocity *= std::exp(-1.5f * seconds);
        spark.velocity.y -= gravity * seconds;
        spark.position += spark.velocity * seconds;
        spark.age += seconds;
    }
    // This has to come before painting, as Paint takes the square root of the life that is left,
    // which must not be negative.
    std::erase_if(sparks, [](const Spark& spark) { return spark.age >= spark.life; });
    Changed();
}

// Sparks in flight are dropped, or they would go on from where they stopped when it is enabled
// again.
void Sparks::OnDisabled() {
    Graphic::OnDisabled();
    sparks.clear();
}

void Sparks::Paint(Painter& painter) const {
    for (const Spark& spark : sparks) {
        const float left = 1 - spark.age / spark.life;
        const Colour head = spark.colour.WithAlpha(spark.colour.a * std::sqrt(left));
        // The lower bound of 1 avoids a division by zero for a spark at rest.
        const glm::vec2 way = spark.velocity / std::max(glm::length(spark.velocity), 1.0f);
        // At right angles to the flight; the spark gets narrower as its life runs out.
        const glm::vec2 aside = glm::vec2(-way.y, way.x) * spark.size * left * 0.5f;
        const glm::vec2 tip = spark.position + way * spark.size * 0.5f;
        // Where it would have been 0.05 seconds ago at this speed: 1000 units a second leave a
        // tail of 50, which fades to nothing at its end.
        const glm::vec2 tail = spark.position - spark.velocity * 0.05f;
        painter.Triangle({{{spark.position + aside, head}, {tip, head}, {spark.position - aside, head}}});
        painter.Triangle(
            {{{spark.position + aside, head}, {spark.position - aside, head}, {tail, head.WithAlpha(0)}}});
    }
}
