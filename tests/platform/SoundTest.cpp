/*
 * Tests sound from the voices of a source down to the samples for the speakers. A test builds
 * sources and listeners, moves virtual time on with Frame, then checks either Sound::Voices or
 * what a Recorder has drawn from an OpenAL loopback device, so no sound card is needed. PitchOf,
 * LevelOf and StepOf turn recordings into numbers. A change takes a moment to settle, so many
 * tests run the recorder briefly before the run they measure. The music tests check rendered clips
 * without speakers.
 */
#define AL_ALEXT_PROTOTYPES
#include <AL/alc.h>
#include <AL/alext.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <semaphore>
#include <thread>

#include "ContentTest.h"
#include "platform/app/Frame.h"
#include "platform/log/Log.h"
#include "platform/objects/World.h"
#include "platform/sound/AudioListener.h"
#include "platform/sound/AudioSource.h"
#include "platform/sound/MusicClip.h"
#include "platform/sound/Sound.h"
#include "platform/sound/speakers/Speakers.h"
#include "platform/time/Clock.h"

namespace {
constexpr double frame = 1.0 / 60;

std::shared_ptr<SoundClip> Beep(float frequency, float length, bool loops) {
    auto clip = std::make_shared<SoundClip>();
    clip->length = length;
    clip->loops = loops;
    clip->tones = {{.frequency = frequency, .volume = 0.5f}};
    return clip;
}

AudioSource& NewSource(std::shared_ptr<SoundClip> clip, bool loop = false) {
    auto& source = SceneObject::New("Source").AddComponent<AudioSource>();
    source.clip = std::move(clip);
    source.loop = loop;
    return source;
}

/// How often a second the samples cross zero upward: the frequency of a plain tone.
double PitchOf(const std::vector<float>& samples, int rate) {
    // Zero stands for no crossing yet; no real one can be there, as the search starts at 1.
    size_t first = 0, last = 0, count = 0;
    for (size_t i = 1; i < samples.size(); i++) {
        if (samples[i - 1] >= 0 || samples[i] < 0) continue;
        if (!first) first = i;
        last = i;
        count++;
    }
    // Crossings bound the periods, so there is one period fewer: crossings at 100, 200 and 300
    // with a rate of 48000 give 2 * 48000 / 200 = 480 Hz. Fewer than two bound none and give 0.
    return count > 1 ? (count - 1.0) * rate / static_cast<double>(last - first) : 0;
}

/// The root of the mean square: 0.354 for a sine from -0.5 to 0.5.
double LevelOf(const std::vector<float>& samples) {
    double sum = 0;
    for (const float sample : samples) sum += sample * sample;
    return std::sqrt(sum / static_cast<double>(samples.size()));
}

/// The greatest jump from one sample to the next.
float StepOf(const std::vector<float>& samples) {
    float step = 0;
    for (size_t i = 1; i < samples.size(); i++) step = std::max(step, std::abs(samples[i] - samples[i - 1]));
    return step;
}

/// Hears what the speakers would play, in virtual time.
class Recorder {
public:
    static constexpr int rate = 48000;
    std::vector<float> left, right;

    explicit Recorder(bool isLive = false)
        : speakers(Speakers::NewLoopback(device, ALC_FLOAT_SOFT, rate), isLive) {
        Sound::SetOutput(&speakers);
    }
    // The body runs before the members are destroyed, so Sound lets go of the speakers while they
    // still exist.
    ~Recorder() { Sound::SetOutput(nullptr); }

    void Run(double seconds) {
        left.clear(), right.clear();
        // Half a frame of slack keeps rounding in the summed time from adding a frame: one second
        // is 60 frames, or 48000 samples for each ear.
        for (double time = 0; time < seconds - frame / 2; time += frame) {
            Frame::Run(frame);
            constexpr int count = rate / 60;
            float samples[2 * count];
            alcRenderSamplesSOFT(device, samples, count);
            for (int i = 0; i < count; i++)
                left.push_back(samples[2 * i]), right.push_back(samples[2 * i + 1]);
        }
    }

private:
    // Stays above the speakers: members are initialised in this order, and the speakers are built
    // on the device.
    ALCdevice* device = alcLoopbackOpenDeviceSOFT(nullptr);
    Speakers speakers;
};
}  // namespace

TEST(SoundTest, PassesTimeWhenNobodyHearsIt) {
    AudioSource& source = NewSource(Beep(440, 1, false));
    source.pitch = 2;
    source.Play();
    Frame::RunFor(0.45);
    EXPECT_TRUE(source.IsPlaying());
    EXPECT_NEAR(source.Time(), 0.9, 0.05);
    source.Pause();
    Frame::RunFor(2);
    EXPECT_FALSE(source.IsPlaying());
    source.Resume();
    EXPECT_TRUE(source.IsPlaying());
    // At pitch 2, the 0.45 seconds before and these 0.1 make 1.1 seconds of a clip that lasts 1.
    // The paused time did not count.
    Frame::RunFor(0.1);
    EXPECT_FALSE(source.IsPlaying());

    source.loop = true;
    source.Play();
    source.PlayOnce(Beep(440, 0.5f, false));
    // That is 6.5 seconds of the clip, so the loop is in its seventh round, while the short beep
    // has ended and left one voice.
    Frame::RunFor(3.25);
    EXPECT_TRUE(source.IsPlaying());
    EXPECT_EQ(Sound::Voices().size(), 1);
    source.loop = false;  // plays out
    Frame::RunFor(0.6);
    EXPECT_FALSE(source.IsPlaying());

    source.Play();
    source.Object().SetActive(false);
    EXPECT_TRUE(Sound::Voices().empty());
}

TEST(SoundTest, IsHeardFromItsPlace) {
    SceneObject& ear = SceneObject::New("Ear");
    ear.AddComponent<AudioListener>();
    ear.transform.LookAt({10, 0, 0});  // so that +Z is to its left
    AudioSource& source = NewSource(Beep(440, 1, true), true);
    source.minDistance = 2;
    source.maxDistance = 10;
    source.Play();
    // Volume is full up to minDistance. Beyond it, the logarithmic rolloff is 2 / distance and
    // stops falling at maxDistance: 2 / 4 = 0.5, 2 / 10 = 0.2. The linear one reaches zero there:
    // 1 - (6 - 2) / (10 - 2) = 0.5. The blend mixes this with full volume, so half of 1 and half
    // of 0.5 make 0.75.
    const struct {
        float distance, blend;
        Rolloff rolloff;
        float volume;
    } cases[] = {
        {1, 1, Rolloff::Logarithmic, 1},     {4, 1, Rolloff::Logarithmic, 0.5f},
        {50, 1, Rolloff::Logarithmic, 0.2f}, {1, 1, Rolloff::Linear, 1},
        {6, 1, Rolloff::Linear, 0.5f},       {50, 1, Rolloff::Linear, 0},
        {50, 0, Rolloff::Logarithmic, 1},    {6, 0.5f, Rolloff::Linear, 0.75f},
    };
    for (const auto& [distance, blend, rolloff, volume] : cases) {
        source.Place().SetPosition({0, 0, distance});
        source.spatialBlend = blend;
        source.rolloff = rolloff;
        Frame::Run(frame);
        const Voice& voice = Sound::Voices().front();
        EXPECT_NEAR(voice.volume, volume, 1e-4) << distance;
        EXPECT_NEAR(voice.direction.x, -blend, 1e-4) << distance;
    }
}

TEST(SoundTest, RisesInPitchAsItComesNearer) {
    SceneObject::New("Ear").AddComponent<AudioListener>();
    AudioSource& source = NewSource(Beep(440, 1, true), true);
    source.spatialBlend = 1;
    source.Play();
    // Moves for three frames, so that the leap to the starting place no longer shows in the pitch
    // that is read.
    auto pitchAt = [&](float speed) {
        for (int i = 0; i < 3; i++) {
            source.Place().SetPosition(source.Place().Position() + glm::vec3(0, 0, speed * frame));
            Frame::Run(frame);
        }
        return Sound::Voices().front().pitch;
    };
    source.Place().SetPosition({0, 0, 100});
    // A tenth of the speed of sound in metres a second: the pitch is 1 / (1 - 0.1) on the way in
    // and 1 / (1 + 0.1) on the way out.
    EXPECT_NEAR(pitchAt(-34.3f), 1 / 0.9f, 1e-3);
    EXPECT_NEAR(pitchAt(34.3f), 1 / 1.1f, 1e-3);
    source.dopplerLevel = 0;
    EXPECT_FLOAT_EQ(pitchAt(34.3f), 1);
    source.dopplerLevel = 1;
    // Taken as movement, these fifty-odd units in one frame would be some 3100 a second. JumpTo
    // keeps the speed from before, so the pitch is still that of a source moving away at 34.3.
    source.Place().JumpTo({0, 0, 50});  // no howl
    Frame::Run(frame);
    EXPECT_NEAR(Sound::Voices().front().pitch, 1 / 1.1f, 1e-3);
}

TEST(SoundTest, SpeakersPlayWhatTheyAreTold) {
    Recorder recorder;
    SceneObject::New("Ear").AddComponent<AudioListener>();
    AudioSource& source = NewSource(Beep(440, 1, true), true);
    source.Play();
    recorder.Run(0.2);
    recorder.Run(1);
    const double level = LevelOf(recorder.left);
    EXPECT_NEAR(PitchOf(recorder.left, Recorder::rate), 440, 0.5);
    EXPECT_NEAR(LevelOf(recorder.right), level, 0.001);

    source.pitch = 1.5f;
    source.volume = 0.5f;
    recorder.Run(0.2);
    recorder.Run(1);
    EXPECT_NEAR(PitchOf(recorder.left, Recorder::rate), 660, 0.5);
    EXPECT_NEAR(LevelOf(recorder.left), level / 2, 0.001);

    source.spatialBlend = 1;
    source.Place().SetPosition({5, 0, 0});
    source.minDistance = 10;
    recorder.Run(0.2);
    EXPECT_GT(LevelOf(recorder.right), 3 * LevelOf(recorder.left));
}

TEST(SoundTest, OtherSpeakersPlayOnWhenTheSoundServerWasStartedAnew) {
    auto dead = std::make_unique<Speakers>(
        Speakers::NewLoopback(alcLoopbackOpenDeviceSOFT(nullptr), ALC_FLOAT_SOFT, Recorder::rate));
    Sound::SetOutput(dead.get());
    NewSource(Beep(440, 1, true), true).Play();
    Frame::RunFor(0.2);
    // Takes over as the output before the dead speakers are destroyed, so Sound is not left
    // pointing at them. The loop that began there has to go on here.
    Recorder recorder;
    dead.reset();
    recorder.Run(1);
    EXPECT_NEAR(PitchOf(recorder.left, Recorder::rate), 440, 0.5);
}

TEST(SoundTest, NoFrameWaitsForALongSound) {
    struct SlowClip : SoundClip {
        // Starts at zero, so Render blocks until the test releases it, and one release lets one
        // call through. Mutable because Render is const.
        mutable std::binary_semaphore isAllowed{0};
        std::vector<int16_t> Render() const override {
            isAllowed.acquire();
            return SoundClip::Render();
        }
    };
    // Live speakers have to render the slow clip on another thread: on this one, Render would wait
    // for a release that comes further down.
    Recorder recorder(true);
    const auto runUntilHeard = [&] {
        do {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            recorder.Run(frame);
        } while (LevelOf(recorder.left) == 0);
    };
    // Heard once before the slow clip starts, so the companion's silence later on does not come
    // from rendering this beep.
    const std::shared_ptr<SoundClip> beep = Beep(440, 0.5f, true);
    AudioSource& first = NewSource(beep, true);
    first.Play();
    runUntilHeard();
    first.Stop();

    const auto slow = std::make_shared<SlowClip>();
    slow->length = 8;
    slow->tones = {{.frequency = 400, .endFrequency = 1600}};
    AudioSource& source = NewSource(slow, true);
    source.Play();
    auto& companion = source.Object().AddComponent<AudioSource>();
    companion.clip = beep;
    companion.loop = true;
    companion.Play();
    recorder.Run(2);
    recorder.Run(0.1);
    EXPECT_EQ(LevelOf(recorder.left), 0);  // loops of one object stay together
    NewSource(Beep(440, 0.1f, false)).Play();
    recorder.Run(frame);
    EXPECT_GT(LevelOf(recorder.left), 0);  // what is played once waits for none
    recorder.Run(0.2);

    slow->isAllowed.release();
    runUntilHeard();
    // PitchOf needs a plain tone, so the companion has to fall silent before the sweep is
    // measured.
    companion.Stop();
    recorder.Run(0.1);
    // The sweep rises while it is recorded, so it is judged by the middle of the next 0.1 seconds.
    // Going from 400 to 1600 Hz in 8 seconds, it is at 400 * 4^(4/8) = 800 Hz after 4.
    const float middle = source.Time() + 0.05f;
    recorder.Run(0.1);
    const double expected = 400 * std::pow(4, middle / slow->length);
    EXPECT_NEAR(PitchOf(recorder.left, Recorder::rate), expected, 0.01 * expected);
}

TEST(SoundTest, ChangesWithoutClicks) {
    Recorder recorder;
    AudioSource& source =
        NewSource(Beep(201, 0.5f, true), true);  // tuned to 202 Hz, which fits into the loop
    source.Play();
    // Passes the end of the 0.5 second loop twice, so the usual step covers its seam too. A sine
    // of height 0.5 at 202 Hz moves at most 0.5 * 2 * pi * 202 / 48000, about 0.013, from sample
    // to sample.
    recorder.Run(1.2);
    const float usualStep = StepOf(recorder.left);
    const auto stepOf = [&](int frames) {
        float step = 0;
        for (int i = 0; i < frames; i++) {
            // Run clears the recording, so the last sample is kept to measure the joint between
            // two frames as well.
            const float last = recorder.left.back();
            source.volume = i % 2 ? 1 : 0.3f;
            source.pitch = i % 3 ? 1 : 0.8f;
            recorder.Run(frame);
            step = std::max({step, StepOf(recorder.left), std::abs(recorder.left.front() - last)});
        }
        return step;
    };
    EXPECT_LT(stepOf(120), 1.1f * usualStep);
    source.Pause();
    EXPECT_LT(stepOf(20), 1.1f * usualStep);
    EXPECT_EQ(LevelOf(recorder.left), 0);
    source.Resume();
    EXPECT_LT(stepOf(20), 1.1f * usualStep);
    source.Stop();
    EXPECT_LT(stepOf(20), 1.1f * usualStep);
    EXPECT_EQ(LevelOf(recorder.left), 0);

    source.PlayOnce(Beep(201, 0.3f, false));
    // 15 frames are 0.25 seconds, within the 0.3 of the beep. After 15 more it is over, even with
    // the slowed frames.
    EXPECT_LT(stepOf(15), 1.1f * usualStep);
    EXPECT_GT(LevelOf(recorder.left), 0);
    EXPECT_LT(stepOf(15), 1.1f * usualStep);
    EXPECT_EQ(LevelOf(recorder.left), 0);
}

TEST(SoundTest, GroupsAndSurroundingsColourTheSound) {
    Recorder recorder;
    AudioSource& source = NewSource(Beep(5000, 0.5f, true), true);
    source.group = std::make_shared<MixerGroup>();
    source.Play();
    const auto level = [&] {
        recorder.Run(0.3);
        recorder.Run(0.3);
        return LevelOf(recorder.left);
    };
    const double plain = level();
    source.group->volume = 0.5f;
    EXPECT_NEAR(level(), plain / 2, 0.001);
    source.group->cutoff = 1000;
    // The halved volume still applies, and the cutoff leaves 1000 / 5000 of a 5000 Hz tone: 0.5 *
    // 0.2 = 0.1.
    EXPECT_NEAR(level(), plain / 10, 0.001);
    Sound::SetMuted(true);
    EXPECT_EQ(level(), 0);
    Sound::SetMuted(false);
    source.Stop();
    EXPECT_EQ(level(), 0);

    source.group->reverb = 1;
    // Measures the stretch from 0.25 to 0.3 seconds after the stop. Without reverb the stopped
    // source was silent above, so what is left here is the echo.
    const auto echo = [&] {
        source.Play();
        recorder.Run(0.3);
        source.Stop();
        recorder.Run(0.25);
        recorder.Run(0.05);
        return LevelOf(recorder.left);
    };
    const double inRoom = echo();
    EXPECT_GT(inRoom, 0);
    SceneObject::New("Tunnel").AddComponent<ReverbZone>().surroundings = Surroundings::Tunnel;
    EXPECT_GT(echo(), 20 * inRoom);
}

struct MusicClipTest : ContentTest {
    std::vector<float> Play(const std::string& bars) {
        Write("Music.json", R"({ "type": "MusicClip", "lively": 0, "bars": [)" + bars +
                                R"(], "tones": [{ "decay": 2, "volume": 0.5 }] })");
        std::vector<float> samples;
        for (const int16_t sample : Assets::Load<MusicClip>("Music")->Render())
            samples.push_back(sample / 32768.0f);
        return samples;
    }
};

TEST_F(MusicClipTest, EachNoteHasItsPlaceAndRingsOnIntoTheNextRound) {
    const std::vector<float> music = Play(R"(".", ". . . A5")");
    ASSERT_EQ(music.size(), 2 * MusicClip::barSamples);
    // The second bar is split in four, so A5 starts at eighth 8 + 6 = 14 of 16. It rings on past
    // the end into eighth 0 and has died away by eighth 7.
    const auto part = [&](int from, int to) {  // in eighths of a bar
        constexpr int eighth = MusicClip::barSamples / 8;
        return std::vector(music.begin() + from * eighth, music.begin() + to * eighth);
    };
    EXPECT_EQ(LevelOf(part(7, 14)), 0);
    EXPECT_NEAR(PitchOf(part(14, 15), SoundClip::rate), 880, 1);
    EXPECT_GT(LevelOf(part(0, 1)), 0.01);
    // In a loop the first sample follows the last, so this joint may be no rougher than the note
    // itself.
    EXPECT_LE(std::abs(music.front() - music.back()), StepOf(part(15, 16)));
}

TEST_F(MusicClipTest, ANoteThatDoesNotExistIsAMistakeOfItsFile) {
    const LogCapture log;
    EXPECT_GT(LevelOf(Play(R"("H4 A4")")), 0);
    EXPECT_EQ(log.Count("there is no note H4"), 1);
}
