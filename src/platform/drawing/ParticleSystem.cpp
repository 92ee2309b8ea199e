/*
 * Emits particles as it is drawn and works out where each one is from its age, so nothing is moved
 * on from picture to picture. Play sets the clock, the place and the share that is due; Draw adds
 * what came since the last picture, removes the expired and hands the rest to the quads. Stop lets
 * the living ones finish, while disabling removes them at once.
 */
#include "platform/drawing/ParticleSystem.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "platform/data/Registry.h"
#include "platform/drawing/RenderQuality.h"
#include "platform/random/Random.h"
#include "platform/time/Clock.h"

REGISTER(ParticleSystem)

namespace {
constexpr size_t most = 600;         // at once; further ones are left out
constexpr float fastest = 200;       // m/s; an object that seems to move faster was put elsewhere
constexpr double longestGap = 0.34;  // seconds; nobody wants to see what came while nothing was drawn

Random& Chance() {
    static Random random(1);  // of its own, so that pictures don't change the game
    return random;
}
glm::vec3 Within(glm::vec3 box) {
    Random& random = Chance();
    return box * glm::vec3(random.Range(-0.5f, 0.5f), random.Range(-0.5f, 0.5f), random.Range(-0.5f, 0.5f));
}
}  // namespace

void ParticleSystem::OnEnabled() {
    SoftView::OnEnabled();
    if (playOnEnabled) Play();
}

void ParticleSystem::OnDisabled() {
    SoftView::OnDisabled();
    playing = false;
    Clear();
}

void ParticleSystem::Play() {
    if (playing || !IsRunning()) return;
    playing = true;
    // A whole one is due, so the first comes as soon as some time has passed, not after 1 / rate
    // seconds.
    due = 1;
    last = Clock::Time();
    lastPlace = Place().Position();
}

void ParticleSystem::Draw(SoftQuads& quads) {
    const double now = Clock::Time();
    const double gap = std::min(now - last, longestGap);
    const glm::vec3 place = Place().Position();
    const float wanted = rate * (look == SoftLook::Puff ? RenderQuality::Current().smoke : 1);
    if (playing && gap > 0 && wanted > 0) {
        glm::vec3 own = (place - lastPlace) / static_cast<float>(gap);
        // After a jump nothing is strewn along the way: new ones begin at the new place and
        // inherit no speed.
        if (glm::length(own) > fastest) own = glm::vec3(0), lastPlace = place;
        // How far off the next one is, counted in particles. With 20 a second, a gap of 0.1 s and
        // due at 0.5, first is 0.5 and due becomes 2.5: two come, at 0.25 and 0.75 of the gap, and
        // 0.5 is left for the next picture.
        const auto first = static_cast<float>(1 - due);
        due = std::min(due + wanted * static_cast<float>(gap), static_cast<float>(most));
        // Spread over the way since the last picture, however long that was.
        for (float next = first; due >= 1; due--, next++) {
            const double share = std::clamp(next / (wanted * gap), 0.0, 1.0);
            Emit(glm::mix(lastPlace, place, static_cast<float>(share)), now - gap * (1 - share), own);
        }
    }
    last = now;
    lastPlace = place;

    std::erase_if(particles, [now](const Particle& one) { return now >= one.born + one.life; });
    for (const Particle& one : particles) {
        const auto age = static_cast<float>(std::max(now - one.born, 0.0));
        // The integral of a speed that falls with exp(-drag * age). Without drag it is the age
        // itself, as the formula would divide by zero.
        const float gone = drag > 0 ? (1 - std::exp(-drag * age)) / drag : age;
        glm::vec3 at = one.position + one.velocity * gone;
        if (!staysBehind) at = Place().ToWorld(at);
        at.y -= gravity * age * age / 2;

        const float share = age / one.life, left = 1 - share;
        // Fades in over the first ninth of its life, times 1 - share * share: halfway through,
        // 0.75 of the opacity is left.
        const Colour faded =
            one.colour.WithAlpha(one.colour.a * std::min(share * 9, 1.0f) * left * (2 - left));
        if (look == SoftLook::Streak) {
            glm::vec3 way = one.velocity * stretch;
            if (!staysBehind) way = Place().Rotation() * way;
            quads.AddLine(at - way, at, size.x, faded, look);
        } else {
            quads.AddFacing(at, glm::mix(size.x, size.y, std::sqrt(share)), one.floor, faded, look, one.seed);
        }
    }
}

void ParticleSystem::Emit(glm::vec3 from, double born, glm::vec3 own) {
    if (particles.size() >= most) return;
    const glm::quat turn = Place().Rotation();
    glm::vec3 stray = Within(glm::vec3(2 * spread));
    Particle one{.position = Within(area),
                 .velocity = velocity + stray,
                 .born = born,
                 .life = std::max(Chance().Range(life.x, life.y), 0.01f),
                 .floor = from.y - height,
                 .colour = colour,
                 .seed = static_cast<uint8_t>(Chance().Range(0, 256))};
    // Otherwise both stay in the object's own axes, and Draw turns them into the world's for each
    // picture.
    if (staysBehind) {
        one.position = from + turn * one.position;
        one.velocity = turn * one.velocity + own * inheritVelocity;
    }
    particles.push_back(one);
}
