#pragma once
#include <memory>
#include <string>

#include "platform/sound/Sound.h"

class Speakers;
struct ALCdevice_struct;

/// Writes what would be heard into a file (WAV, stereo), in the game's own time.
class SoundRecorder : public SoundOutput {
public:
    explicit SoundRecorder(std::string file);
    ~SoundRecorder() override;

    void Play(const std::vector<Voice>& voices, Surroundings surroundings) override;

private:
    const std::string file;
    std::string samples;
    double due = 0;  // samples of the present frame
    ALCdevice_struct* device;
    std::unique_ptr<Speakers> speakers;
};
