#pragma once
#include <AL/alc.h>

#include <fstream>
#include <memory>
#include <string>

#include "platform/sound/Sound.h"

class Speakers;

/// Writes what would be heard into a file (WAV, stereo), in the game's own time.
class SoundRecorder : public SoundOutput {
public:
    explicit SoundRecorder(const std::string& path);
    ~SoundRecorder() override;

    void Play(const std::vector<Voice>& voices, Surroundings surroundings) override;

private:
    /// The head tells how long the sound is, so it is written again at the end.
    void WriteHead();

    std::string path;
    std::ofstream file;
    uint32_t size = 0;    // of the sound in the file
    std::string samples;  // of the present frame
    double due = 0;       // how many those are
    ALCdevice* device;
    std::unique_ptr<Speakers> speakers;
};
