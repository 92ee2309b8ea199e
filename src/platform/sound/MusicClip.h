#pragma once
#include <string>
#include <vector>

#include "platform/sound/SoundClip.h"

/// One voice of the music: an instrument that plays its bars over and over, each last note ringing on into
/// the next round. All voices have bars of one length, so those that begin together stay together, whatever
/// their number of bars.
class MusicClip : public SoundClip {
public:
    static constexpr int barSamples = 123480;  // 2.8 s

    /// The steps of each bar, all of one length: "A3+E4 . C4 G4". Notes with a "+" sound together; at a "."
    /// there is none.
    std::vector<std::string> bars;
    float lively = 0.25f;                  // how much softer than written a note may be
    FIELDS_AFTER(SoundClip, bars, lively)  // `tones` are what A4 sounds like

    std::vector<int16_t> Render() const override;

private:
    void Read(const Json& content, DataReader& reader) override;

    struct Note {
        size_t begin;  // in samples
        float pitch;   // as often as A4 swings, 1
    };
    std::vector<Note> notes;
};
