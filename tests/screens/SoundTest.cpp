/*
 * Checks which sounds play, how loudly and at what pitch, and which music layers go with the state
 * of the game. Sounds are asked for through SoundManager and observed in the controller's list of
 * sources, where the place of a sound matters. Music is observed in the voices of the sound
 * platform instead. Most tests first let three seconds pass, so that they begin with free sources.
 */
#include <algorithm>
#include <set>

#include "GameTest.h"
#include "core/hub/SoundManager.h"
#include "core/hub/events/Screens.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Presentation.h"
#include "core/vocabulary/Screens.h"
#include "platform/assets/Assets.h"
#include "platform/injection/Container.h"
#include "platform/sound/Sound.h"
#include "screens/sound/AudioSourceController.h"

using Managers::AudioSourceController;
using Managers::SoundManager;

struct SoundTest : GameTest {
    SoundTest() { PlayToTheRoad(); }
    static AudioSourceController& Controller() {
        return *Find("Sounds").GetComponent<AudioSourceController>();
    }
    // Gives one entry per source in the order of the list, with None for a silent one, so that
    // comparisons also check which source was used.
    std::vector<SoundType> Playing() {
        std::vector<SoundType> types;
        for (const auto& data : Controller().sources) {
            types.push_back(data.IsPlaying() ? data.SoundType : SoundType::None);
        }
        return types;
    }
};

TEST_F(SoundTest, TheOldestSoundMakesRoomAndOnlyOneOfAKindIsStopped) {
    Play(3);
    auto& sources = Controller().sources;
    // With three sources left, the fourth sound below has to displace one.
    sources.resize(3);
    // Each starts in a frame of its own, well before the first one ends.
    const SoundType asked[] = {SoundType::Countdown, SoundType::Success, SoundType::Countdown,
                               SoundType::Achieved};
    for (int i = 0; i < 3; i++) {
        SoundManager::PlaySound(asked[i]);
        Play(2.0 / 60);
    }
    EXPECT_EQ(Playing(), (std::vector{SoundType::Countdown, SoundType::Success, SoundType::Countdown}));
    SoundManager::PlaySound(asked[3]);
    Play(2.0 / 60);
    EXPECT_EQ(Playing(), (std::vector{SoundType::Achieved, SoundType::Success, SoundType::Countdown}));
    // Achieved has already replaced the Countdown in the first source, so the one to stop is in
    // the third. The others must play on.
    SoundManager::StopUISound(SoundType::Countdown);
    EXPECT_EQ(Playing(), (std::vector{SoundType::Achieved, SoundType::Success, SoundType::None}));
}

TEST_F(SoundTest, WhatComesOftenIsNotAlwaysAlike) {
    Play(3);
    std::set<float> pitches;
    for (int i = 0; i < 10; i++) {
        SoundManager::PlaySound(SoundType::Tick);
        Play(0.1);
        pitches.insert(Controller().sources[0].Source->pitch);
    }
    // More than two different pitches among ten ticks are enough. A stricter number could fail by
    // chance.
    EXPECT_GT(pitches.size(), 2);
    SoundManager::PlaySound(SoundType::Success);
    Play(2.0 / 60);
    // The same source has just played ticks at changing pitches, so this fails if a pitch is left
    // over for the next sound.
    EXPECT_EQ(Controller().sources[0].Source->pitch, 1);
}

TEST_F(SoundTest, NoSoundIsCutOffAtItsLoudest) {
    for (const std::string& key : Assets::List("")) {
        // Without its first letter the word matches folders written with either a capital or a
        // small one.
        if (key.find("ounds/") == key.npos) continue;
        const auto clip = std::dynamic_pointer_cast<SoundClip>(Assets::Load(key));
        if (!clip) continue;
        const auto [least, most] = std::ranges::minmax(clip->Render());
        // 32767 is the top of a signed 16-bit sample, and a peak that reaches it has probably been
        // clipped. The comparison is made in int because -(-32768) doesn't fit into 16 bits.
        EXPECT_LT(std::max<int>(most, -least), 32767) << key;
    }
}

TEST_F(SoundTest, ThePlayersVolumeCountsAtOnceAndMutedNothingPlays) {
    Play(3);
    auto& first = Controller().sources[0];
    SoundManager::PlaySound(SoundType::Success);
    Play(2.0 / 60);
    ASSERT_TRUE(first.IsPlaying());
    // This sound plays at 0.8 of the player's volume, so 50 % gives 0.4. The change has to reach a
    // sound that is already playing, as no frame passes in between.
    EXPECT_FLOAT_EQ(first.Source->volume, 0.8f);
    auto* volume = Container::Root().Find<GenericParameter<float>>("SoundFX");
    volume->SetValue(50);
    EXPECT_FLOAT_EQ(first.Source->volume, 0.4f);

    SoundManager::Mute();
    EXPECT_FALSE(first.IsPlaying());
    // A sound asked for while muted is dropped, not queued: after UnMute() the second source stays
    // silent.
    SoundManager::PlaySound(SoundType::Success);
    Play(0.1);
    EXPECT_FALSE(first.IsPlaying());
    SoundManager::UnMute();
    EXPECT_TRUE(first.IsPlaying());  // what was cut off begins anew, and nothing else
    EXPECT_FALSE(Controller().sources[1].IsPlaying());
}

TEST_F(SoundTest, AScreenWithGoodNewsIsHeardAsItOpens) {
    Managers::EventManager::ChangeScreen(ScreenType::OfflineEarning);
    Play(0.2);
    EXPECT_EQ(Playing().front(), SoundType::Achieved);
}

TEST_F(SoundTest, MusicIsCalmOnTheRoadAndTighterInRacesAndInTheLastSeconds) {
    using Heard = std::vector<std::string>;
    const auto heard = [this] {
        // Three seconds let layers fade in or out before they are listed. Voices at volume 0 may
        // still exist, so they are filtered out.
        Play(3);
        Heard names;
        for (const Voice& voice : Sound::Voices())
            if (voice.clip->Key().find("music/") != std::string::npos && voice.volume > 0)
                names.push_back(voice.clip->Name());
        return names;
    };
    auto& parameters = Container::Root();
    EXPECT_EQ(heard(), (Heard{"Chords", "Bass", "Melody", "Answer", "Brush"}));
    // The progress is set before the race is active. A leftover 1 must not bring in the Alarm
    // layer, which the next step gets from the Countdown sound.
    parameters.Find<GenericParameter<float>>("RaceProgress")->SetValue(1);  // of an earlier race
    parameters.Find<GenericParameter<bool>>("RaceActive")->SetValue(true);
    EXPECT_EQ(heard(), (Heard{"Chords", "Bass", "Drum", "Snare", "Drive", "Hat"}));
    SoundManager::PlaySound(SoundType::Countdown);
    EXPECT_EQ(heard(), (Heard{"Chords", "Bass", "Drum", "Snare", "Drive", "Hat", "Alarm"}));
    parameters.Find<GenericParameter<float>>("Music")->SetValue(0);
    EXPECT_EQ(heard(), Heard{});
}
