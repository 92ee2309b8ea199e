#pragma once
#include <glm/vec2.hpp>
#include <vector>

#include "platform/drawing/SoftView.h"

/// Lets many small things come out of its object: smoke, rain, sparks. Whatever changes while it plays counts
/// for those that come from then on.
class ParticleSystem : public SoftView {
public:
    SoftLook look = SoftLook::Puff;
    float rate = 20;              ///< New ones a second.
    glm::vec2 life{1, 1};         ///< Seconds, at least and at most.
    glm::vec2 size{0.5f, 1};      ///< Metres, as they come and as they go.
    glm::vec3 velocity{0, 1, 0};  ///< Metres a second along the object's own axes.
    float spread = 0;             ///< The same in any direction.
    glm::vec3 area{0};            ///< The box around the object in which they begin.
    float inheritVelocity = 0;    ///< The share of the object's own velocity that they take along.
    float drag = 0;               ///< How fast they lose their speed; 1 leaves a third of it after a second.
    float gravity = 0;            ///< Metres a second that they gain downward each second.
    float height = 0;             ///< Of the object above the ground, through which nothing shows.
    float stretch = 0;            ///< Seconds of its way that a streak is long.
    Colour colour;                ///< They fade in quickly, and out slowly.
    bool staysBehind = true;      ///< Otherwise they go wherever the object goes.
    bool playOnEnabled = false;
    FIELDS(look, rate, life, size, velocity, spread, area, inheritVelocity, drag, gravity, height, stretch,
           colour, staysBehind, playOnEnabled)

    void Play();
    /// No new ones come; those that are there go on.
    void Stop() { playing = false; }
    void Clear() { particles.clear(); }
    bool IsPlaying() const { return playing; }
    size_t Count() const { return particles.size(); }

private:
    struct Particle {
        glm::vec3 position, velocity;
        double born;
        float life;
        float floor;  // the ground's height where it began
        Colour colour;
        uint8_t seed;
    };

    void OnEnabled() override;
    void OnDisabled() override;
    void Draw(SoftQuads& quads) override;
    void Emit(glm::vec3 from, double born, glm::vec3 own);

    std::vector<Particle> particles;
    bool playing = false;
    double last = 0;  // when it was drawn
    float due = 0;    // share of the next one
    glm::vec3 lastPlace{0};
};
