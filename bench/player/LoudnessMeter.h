#pragma once
#include <memory>
#include <vector>

#include "platform/sound/Sound.h"

/// Hears the game, and tells how loud each kind of sound is on a phone while the car rolls, pulls or holds
/// its speed.
class LoudnessMeter : public SoundOutput {
public:
    LoudnessMeter();
    ~LoudnessMeter() override;
    void Play(const std::vector<Voice>& voices, Surroundings surroundings) override;
    void Tell() const;

private:
    struct Ear;
    std::vector<std::unique_ptr<Ear>> ears;  // for all sounds, and for each kind
    std::vector<size_t> moments;             // what the car did in each frame
    double due = 0;                          // samples of the present frame
};
