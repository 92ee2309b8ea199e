#include <algorithm>

#include "core/data/looks/EnvironmentSettingsSO.h"
#include "core/data/looks/PlayerCarKeysHolder.h"
#include "core/hub/AttributesTriggerManager.h"
#include "core/hub/SoundManager.h"
#include "core/hub/events/Driving.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Pause.h"
#include "core/hub/events/Sounds.h"
#include "core/hub/events/Upgrades.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/vocabulary/Cars.h"
#include "core/vocabulary/Driving.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Screens.h"
#include "driving/CarParameterSets.h"
#include "driving/DrivingTest.h"
#include "driving/effects/CameraFollower.h"
#include "driving/effects/CarAssembly.h"
#include "driving/effects/CarFuelController.h"
#include "driving/effects/CarWheelFxController.h"
#include "driving/effects/EngineClip.h"
#include "driving/effects/HapticManager.h"
#include "driving/effects/MufflerCrackleRandom.h"
#include "driving/effects/RealisticEngineSound.h"
#include "platform/assets/Assets.h"
#include "platform/assets/Template.h"
#include "platform/data/Registry.h"
#include "platform/device/Haptics.h"
#include "platform/drawing/ModelView.h"
#include "platform/drawing/SkyView.h"
#include "platform/math/Angles.h"
#include "platform/physics/Collider.h"
#include "platform/sound/AudioListener.h"
#include "platform/sound/Sound.h"

namespace Hub = Managers::EventManager;

namespace {

/// A car with its own template, below the part that tells how it drives.
struct EffectsTest : DrivingTest {
    EffectsTest() {
        level.FuelCapacity = 40;
        level.FuelConsumption = 2;
        level.FuelRegenerationTime = 1;
        rig = &SceneObject::New("Car").AddComponent<Mechanic::Car::PlayerCarParameterSet>();
        car = &Copy(Assets::Load<Template>("assets/L001/L001/PC_L001")->Root(), &rig->Object());
        for (auto* receiver : car->GetComponentsInChildren<Mechanic::Car::ICarParameterReceiver>(true))
            receiver->InjectParameters(*rig);
        Hub::GameStarted = true;
    }
    /// It turns quickly, and pulls.
    RealisticEngineSound& StartEngine() const {
        SceneObject::New("Ear").AddComponent<AudioListener>();
        const SceneObject& sound = Copy(Assets::Load<Template>("driving/CarSound")->Root(), car);
        rig->Rpm->SetValue(5000);
        rig->ThrottleInput->SetValue(true);
        return *sound.Find("Engine")->GetComponent<RealisticEngineSound>();
    }
    float TailLight() const { return car->Find("Body")->GetComponent<ModelView>()->Materials()[5].glow; }
    Mechanic::Car::ICarParameterProvider* rig;
    SceneObject* car;
};

TEST_F(EffectsTest, EveryCarHasABodyAndFourWheelsOnTheGround) {
    int cars = 0;
    for (const auto& type : EnumNamesOf(CarType{}).members) {
        const std::string key =
            Generated::PlayerCarKeysHolder::GetPlayerCarKeys(static_cast<CarType>(type.value)).File();
        const SceneObject& copy = Copy(Assets::Load<Template>(key)->Root());
        const auto* assembly = copy.GetComponent<CarAssembly>();
        ASSERT_TRUE(assembly) << key;
        for (const auto& wheel : assembly->wheels) {
            const auto* view = wheel->GetComponentInChildren<ModelView>();
            ASSERT_TRUE(view->GetMesh()) << key;
            EXPECT_NEAR(view->GetMesh()->Min().y + view->Place().Position().y, 0, 0.02f) << key;
            EXPECT_GT(std::abs(view->Place().Position().x), 0.5f) << key;
        }
        cars++;
    }
    EXPECT_GT(cars, 40);
}

TEST_F(EffectsTest, WheelsRollForwardsAtTheSpeedOfTheRoadAndSteerAgainstTheDrift) {
    rig->Speed->SetValue(36);
    rig->DriftAngle->SetValue(-60);
    const SceneObject* wheel = car->Find("Wheels/RearLeft/Wheel");
    Play(0.02, 0.01);
    // The top of the wheel moves ahead, by the way that the car has made (0.2 m) over its radius (0.34 m).
    const glm::vec3 top = wheel->transform.LocalRotation() * glm::vec3(0, 1, 0);
    EXPECT_NEAR(std::atan2(top.z, top.y), 0.2f / 0.34f, 0.02f);
    const glm::vec3 ahead =
        car->Find("Wheels/FrontLeft/Wheel")->transform.LocalRotation() * glm::vec3(1, 0, 0);
    EXPECT_NEAR(std::atan2(-ahead.z, ahead.x), glm::radians(45.0f), 0.01f);
}

TEST_F(EffectsTest, TheBodyLeansAndRocksWithItsLimits) {
    const SceneObject* body = car->Find("Body");
    for (int frame = 0; frame < 200; frame++) {
        rig->DriftAngle->SetValue(200);
        Play(0.01, 0.01);
    }
    EXPECT_NEAR(DegreesOf(body->transform.LocalRotation()).z, 10, 0.1f);
    const auto rock = [&] { return DegreesOf(car->transform.LocalRotation()).x; };
    rig->ThrottleInput->SetValue(true);
    Play(0.8);
    EXPECT_NEAR(rock(), -2.5f, 0.1f);
    EXPECT_NEAR(DegreesOf(car->Find("Wheels")->transform.Rotation()).x, 0, 0.01f);  // stay on the road
    rig->ThrottleInput->SetValue(false);  // while it still rocks: back to rest, not over
    Play(0.7);
    EXPECT_NEAR(rock(), 0, 0.1f);
    Hub::OnUpgraded();
    Play(0.12);
    EXPECT_GT(rock(), 2);
    Play(0.5);
    EXPECT_NEAR(rock(), 0, 0.1f);
    Hub::OnCarBrake(true);
    rig->ThrottleInput->SetValue(true);
    Play(1);
    EXPECT_NEAR(rock(), 3, 0.1f);
    Hub::PauseGame();
    EXPECT_EQ(rock(), 0);
}

TEST_F(EffectsTest, TailLightsShineWhileTheCarCoasts) {
    Play(0.1);
    const struct {
        bool held;
        float speed;
        float light;
    } cases[] = {{true, 90, 0},     {false, 90, 1}, {false, 61, 1},
                 {false, 60.5f, 0}, {false, 61, 1}, {true, 61, 0}};
    for (const auto& [held, speed, light] : cases) {
        rig->ThrottleInput->SetValue(held);
        rig->Speed->SetValue(speed);
        EXPECT_EQ(TailLight(), light) << held << ' ' << speed;
        EXPECT_EQ(car->Find("Body/RearFlare")->IsActive(), light > 0);
    }
}

TEST_F(EffectsTest, SmokeFollowsTheThrottleAndMarksTheDrift) {
    auto* effects = car->GetComponent<Mechanic::VFX::CarWheelFxController>();
    const auto smokes = [&] { return effects->tireSmokeParticles[0]->IsPlaying(); };
    rig->ThrottleInput->SetValue(true);
    Play(0.2);
    rig->ThrottleInput->SetValue(false);  // too short for smoke
    Play(0.5);
    EXPECT_FALSE(smokes());
    rig->ThrottleInput->SetValue(true);
    Play(2);
    EXPECT_TRUE(smokes());
    EXPECT_TRUE(effects->smokeParticles[1]->IsPlaying());

    const auto drift = [&](float dpn) {  // answers whether marks were left at any time
        bool marks = false;
        for (int frame = 0; frame < 120; frame++) {
            rig->EaseDpn->SetValue(dpn);
            Play(0.01, 0.01);
            marks |= effects->skidMarkLeft->emitting;
        }
        return marks;
    };
    EXPECT_TRUE(drift(0.25f));
    EXPECT_FALSE(drift(0.2499f));
    rig->ThrottleInput->SetValue(false);
    EXPECT_FALSE(drift(0.9f));
    EXPECT_FALSE(smokes());
}

TEST_F(EffectsTest, FlamesShowAnAttributeWhileTheThrottleIsHeld) {
    using enum InventorySystem::StaticAttributeType;
    using InventorySystem::AttributesTriggerManager;
    const auto* flame = car->Find("Flames/Left")->GetComponent<ParticleSystem>();
    AttributesTriggerManager::OnAttributeTriggered({.AttributeType = InstantShift});
    rig->ThrottleInput->SetValue(true);
    EXPECT_FALSE(flame->IsPlaying());
    AttributesTriggerManager::OnAttributeTriggered({.AttributeType = AccelerationBoost});
    EXPECT_TRUE(flame->IsPlaying());
    rig->ThrottleInput->SetValue(false);
    EXPECT_FALSE(flame->IsPlaying());
    rig->ThrottleInput->SetValue(true);
    EXPECT_TRUE(flame->IsPlaying());
    AttributesTriggerManager::OnAttributeExpired(AccelerationBoost);
    EXPECT_FALSE(flame->IsPlaying());

    AttributesTriggerManager::OnAttributeTriggered({.AttributeType = AccelerationBoost});
    car->SetActive(false);  // the player drives the race car
    AttributesTriggerManager::OnAttributeExpired(AccelerationBoost);
    car->SetActive(true);
    rig->ThrottleInput->SetValue(false);
    rig->ThrottleInput->SetValue(true);
    EXPECT_FALSE(flame->IsPlaying());
}

TEST_F(EffectsTest, TheSteeringWheelTurnsToTheTarget) {
    const SceneObject& target = Copy(Assets::Load<Template>("driving/Player")->Root());
    target.Find("Target")->transform.SetPosition({1, 0, 10});
    const SceneObject& formula = Copy(Assets::Load<Template>("assets/F1/F1/F1")->Root());
    const auto turned = [&] {
        return DegreesOf(formula.Find("Cockpit/SteeringWheel")->transform.LocalRotation()).z;
    };
    rig->ThrottleInput->SetValue(true);
    Play(2);
    EXPECT_LT(turned(), -10);
    rig->ThrottleInput->SetValue(false);
    Play(2);
    EXPECT_NEAR(turned(), 0, 0.5f);
}

TEST_F(EffectsTest, TheCarSoundsAsLoudAsThePlayerWants) {
    const SceneObject& sound = Copy(Assets::Load<Template>("driving/CarSound")->Root(), car);
    SceneObject::New("Ear").AddComponent<AudioListener>();
    auto& soundFx = Get<GenericParameter<float>>("SoundFX");
    const auto loudest = [] {
        float most = 0;
        for (const Voice& voice : Sound::Voices()) most = std::max(most, voice.paused ? 0 : voice.volume);
        return most;
    };
    soundFx.SetValue(100);
    rig->Rpm->SetValue(4000);
    rig->ThrottleInput->SetValue(true);
    rig->Speed->SetValue(120);
    Play(2);
    EXPECT_GT(sound.Find("Engine")->GetComponent<RealisticEngineSound>()->ClipsValue(), 0.5f)
        << "it idles until the first gear change";
    const float full = loudest();
    EXPECT_GT(full, 0.3f);
    soundFx.SetValue(50);
    Play(0.1);
    EXPECT_NEAR(loudest(), full / 2, 0.1f * full);
    Hub::PauseGame();
    Play(1.1);
    EXPECT_EQ(loudest(), 0);
    Hub::ResumeGame();
    soundFx.SetValue(0);
    Play(1.1);
    EXPECT_EQ(loudest(), 0);

    // The tyres: silent in a garage and behind a window, lower the farther the car has turned.
    soundFx.SetValue(50);
    const auto* tyres = sound.GetComponent<AudioSource>();
    Managers::SoundManager::PlaySkidMark(true);
    Play(0.5);
    EXPECT_FLOAT_EQ(tyres->volume, 0.1375f);
    for (const auto& [angle, pitch] :
         {std::pair{0.0f, 1.15f}, {30.0f, 1.0f}, {-30.0f, 1.0f}, {80.0f, 0.85f}}) {
        rig->DriftAngle->SetValue(angle);
        EXPECT_FLOAT_EQ(tyres->pitch, pitch);
    }
    Hub::PauseGame();
    Managers::SoundManager::PlaySkidMark(true);
    Play(0.6);
    EXPECT_FALSE(tyres->IsPlaying());
    Hub::ResumeGame();
    EXPECT_TRUE(tyres->IsPlaying()) << "the car still slides";
    Hub::OnGarageOpened();
    Managers::SoundManager::PlaySkidMark(true);
    Play(0.1);
    EXPECT_FALSE(tyres->IsPlaying());
}

/// One that is heard, by the beginning of its clip's name.
const Voice* FindVoice(std::string_view name) {
    for (const Voice& voice : Sound::Voices())
        if (!voice.paused && voice.volume > 0 && voice.clip->Name().starts_with(name)) return &voice;
    return nullptr;
}

TEST_F(EffectsTest, AllLoopsOfAnEngineTurnAlike) {
    const SceneObject& sound = Copy(Assets::Load<Template>("driving/CarSound")->Root(), car);
    for (const auto* engine : sound.GetComponentsInChildren<RealisticEngineSound>(true)) {
        for (const auto& layer : engine->layers) {
            const float rpm = dynamic_cast<const EngineClip&>(*layer.onClip).rpm;
            for (const float n : {0.2f, 0.7f, 1.1f})
                EXPECT_NEAR(layer.pitchCurve.At(n) * rpm / n, 7000, 14) << layer.band << ": a beat is heard";
        }
    }
}

TEST_F(EffectsTest, WhatIsAddedToAnEngineIsHeard) {
    RealisticEngineSound& engine = StartEngine();
    Play(2);
    ASSERT_TRUE(FindVoice("MediumOn"));
    EXPECT_EQ(FindVoice("MediumOn")->reverb, 0);
    EXPECT_EQ(FindVoice("MediumOn")->cutoff, 0);
    EXPECT_FALSE(FindVoice("Aggressive") || FindVoice("Valve"));
    engine.enableAggressivness = engine.enableValves = engine.dynamicAudioMixer = true;
    engine.reverbZoneSetting = Surroundings::Tunnel;
    Play(0.5);
    EXPECT_TRUE(FindVoice("Aggressive") && FindVoice("Valve"));
    EXPECT_GT(FindVoice("MediumOn")->reverb, 0);
    EXPECT_GT(FindVoice("MediumOn")->cutoff, 0);

    // It shakes for a second after the throttle is pressed.
    engine.gasPedalValueSetting = GasPedalValue::Simulated;
    engine.engineShakeSetting = EngineShake::AllwaysOn;
    Play(1);
    const auto swings = [&] {
        int count = 0;
        float last = 0, step = 0;
        for (int frame = 0; frame < 60; frame++) {
            Play(1.0 / 60);
            const float pitch = FindVoice("MediumOn")->pitch;
            count += (pitch - last) * step < 0;
            step = pitch - last;
            last = pitch;
        }
        return count;
    };
    EXPECT_LT(swings(), 4);
    rig->ThrottleInput->SetValue(false);
    Play(0.1);
    rig->ThrottleInput->SetValue(true);
    EXPECT_GT(swings(), 10);
    EXPECT_LT(swings(), 4);
}

TEST_F(EffectsTest, AnEngineCalmsDownAtItsSpeedAndDoesNotRoarWhenItIsLetGo) {
    SceneObject& engine = StartEngine().Object();
    const auto loud = [] { return FindVoice("HighOn")->volume; };
    rig->Rpm->SetValue(8000);
    rig->IsShifting->SetValue(true);
    Play(2);
    EXPECT_GT(loud(), 0.9f) << "it calms down between two gears";
    rig->IsShifting->SetValue(false);
    Play(2);
    const float calm = loud();
    EXPECT_LT(calm, 0.5f);
    rig->ThrottleInput->SetValue(false);
    Play(0.2);
    EXPECT_LT(loud(), calm);

    rig->ThrottleInput->SetValue(true);
    Play(2);
    engine.SetActive(false);  // the player drives the race car
    rig->ThrottleInput->SetValue(false);
    engine.SetActive(true);
    Play(0.2);
    EXPECT_LT(loud(), 0.3f * calm);
}

TEST_F(EffectsTest, AnEngineSoundsByItsRoleFromInsideAndBackward) {
    RealisticEngineSound& engine = StartEngine();
    rig->Speed->SetValue(20);
    engine.dynamicAudioMixer = true;
    Play(2);
    const float loud = FindVoice("MediumOn")->volume;
    EXPECT_GT(FindVoice("MediumOn")->cutoff, 0);
    engine.isInterior = true;
    Play(0.1);
    EXPECT_EQ(FindVoice("MediumOn")->cutoff, 0);

    const auto distant = std::make_shared<MixerGroup>();
    distant->volume = 0.5f;
    engine.opponentAudioMixer = distant;
    engine.soundRole = SoundRole::Opponent;
    Play(0.1);
    EXPECT_NEAR(FindVoice("MediumOn")->volume, loud / 2, 0.02f * loud);

    EXPECT_FALSE(FindVoice("Reversing"));
    engine.isReversing = true;
    Play(0.1);
    EXPECT_TRUE(FindVoice("Reversing"));
    EXPECT_FALSE(FindVoice("ReverseBeep"));
    engine.enableReverseBeep = true;
    Play(0.1);
    EXPECT_TRUE(FindVoice("ReverseBeep"));
    engine.reversingClip = engine.reversingBeepClip;
    Play(0.1);
    EXPECT_FALSE(FindVoice("Reversing"));
}

TEST_F(EffectsTest, TheExhaustCracklesAfterTheThrottleAndAtTheRevLimit) {
    SceneObject::New("Ear").AddComponent<AudioListener>();
    SceneObject& object = SceneObject::New("Engine");
    object.SetActive(false);
    object.AddComponent<RealisticEngineSound>().maxRPMClip = Assets::Load<SoundClip>("sounds/car/HighOn");
    auto& exhaust = SceneObject::New("Exhaust", &object).AddComponent<MufflerCrackleRandom>();
    exhaust.crackleClip = {Assets::Load<SoundClip>("sounds/car/Crackle1")};
    object.SetActive(true);
    rig->Rpm->SetValue(5000);
    rig->ThrottleInput->SetValue(true);
    Play(2);
    rig->ThrottleInput->SetValue(false);
    Play(0.4);
    EXPECT_FALSE(FindVoice("Crackle"));
    Play(0.2);
    EXPECT_TRUE(FindVoice("Crackle"));
    Play(2);
    rig->Rpm->SetValue(8400);
    Play(1);
    EXPECT_TRUE(FindVoice("Crackle"));
    exhaust.playWithRevLimiter = false;
    Play(1);
    EXPECT_FALSE(FindVoice("Crackle"));
}

TEST_F(EffectsTest, HapticsObeyTheSwitch) {
    using enum QX::Haptic::HapticType;
    auto& vibration = Get<GenericParameter<bool>>("Vibration");
    SceneObject::New("Haptics").AddComponent<QX::Haptic::HapticManager>();
    vibration.SetValue(false);
    Hub::HapticPulse(Light);
    EXPECT_EQ(Haptics::Count(Haptic::Light), 0);
    vibration.SetValue(true);
    for (const auto type : {Light, Medium, Medium, Heavy, Default}) Hub::HapticPulse(type);
    EXPECT_EQ(Haptics::Count(Haptic::Light), 1);
    EXPECT_EQ(Haptics::Count(Haptic::Medium), 2);
    EXPECT_EQ(Haptics::Count(Haptic::Heavy), 1);
    EXPECT_EQ(Haptics::Count(Haptic::Vibration), 0);
}

TEST_F(EffectsTest, TheTankIsFullAtTheStartRunsDryAndIsRefilled) {
    auto& fuel = Get<GenericParameter<float>>("Fuel");
    auto& rate = Get<GenericParameter<float>>("FuelRate");
    auto& tank = SceneObject::New("Tank").AddComponent<Mechanic::Fuel::CarFuelController>();
    const float capacity = Get<Interfaces::ILevelSettingsProvider>().GetFuel();
    ASSERT_GT(capacity, 0);
    Hub::StartGame();
    EXPECT_EQ(fuel.Value(), capacity);
    EXPECT_EQ(rate.Value(), 1);
    fuel.SetValue(capacity / 4);
    EXPECT_FLOAT_EQ(rate.Value(), 0.25f);

    auto& stop = Get<GenericParameter<bool>>("StopCar");
    fuel.SetValue(capacity * 0.08f);
    rig->ThrottleInput->SetValue(true);
    rig->Speed->SetValue(150);
    const auto drive = [&] {
        for (int frame = 0; frame < 20; frame++) tank.FuelConsumption(), Play(0.01, 0.01);
    };
    Hub::PauseGame();
    drive();
    EXPECT_FALSE(stop.Value());
    Hub::ResumeGame();
    drive();
    EXPECT_TRUE(stop.Value());
    Play(0.3);
    EXPECT_EQ(fuel.Value(), 0);
    Hub::StartFuelRefillProcess();
    Play(Get<Interfaces::ILevelSettingsProvider>().GetFuelRegenerationTime() + 0.2);
    EXPECT_EQ(fuel.Value(), capacity);
    EXPECT_FALSE(stop.Value());
}

TEST_F(EffectsTest, WeatherFollowsTheEnvironmentTheDeviceAndTheSpeed) {
    auto& environments = Get<Scriptables::EnvironmentSettingsSO>();
    auto& settings = Get<Interfaces::IGameSettingsProvider>();
    SceneObject& air = World::NewAsleep("Sky", World::ActiveScene());
    for (const char* type : {"SkyView", "EnvironmentLightningApplier"})
        air.Attach(*dynamic_cast<Component*>(Registry::Find(type)->make()));
    World::Wake({&air});
    const Environment& sky = air.GetComponent<SkyView>()->environment;
    const SceneObject& weather = Copy(Assets::Load<Template>("driving/Weather")->Root());
    const struct {
        EnvironmentType environment;
        Utilities::QualityLevel quality;
        bool rains, shines, shadows;
    } cases[] = {{EnvironmentType::Germany, Utilities::QualityLevel::Medium, true, true, true},
                 {EnvironmentType::Germany, Utilities::QualityLevel::LowMid, false, true, false},
                 {EnvironmentType::America, Utilities::QualityLevel::High, false, false, true}};
    for (const auto& [environment, quality, rains, shines, shadows] : cases) {
        environments.GetEnvironmentAssetReferenceKey(environment);
        settings.SetQualityLevel(quality);
        Hub::EnvironmentInitialized();
        EXPECT_EQ(weather.Find("RainFast")->IsActive(), rains);
        EXPECT_EQ(car->Find("FrontLight")->IsActive(), shines);
        EXPECT_EQ(sky.shadows, shadows);
        EXPECT_EQ(sky.skyTop, environments.GetLightningSettings()->environment.skyTop);
    }
    settings.SetQualityLevel(Utilities::QualityLevel::High);

    environments.GetEnvironmentAssetReferenceKey(EnvironmentType::Idle_3);
    Hub::EnvironmentInitialized();
    const auto* rain = weather.Find("RainSlow")->GetComponent<ParticleSystem>();
    rig->Speed->SetValue(50);
    EXPECT_EQ(rain->rate, 250);
    rig->Speed->SetValue(210);
    EXPECT_EQ(rain->rate, 500);
    EXPECT_EQ(rain->velocity.z, -20);
    // On the usual road the light changes by itself, and slowly.
    Hub::RecentMainScreen = ScreenType::Idle;
    const Colour drizzle = sky.skyTop;
    for (int step = 0; weather.Find("RainSlow")->IsActive() && step < 300; step++) Play(1);
    EXPECT_FALSE(weather.Find("RainSlow")->IsActive());
    EXPECT_NEAR(sky.skyTop.b, drizzle.b, 0.05);
    Play(25);
    EXPECT_EQ(sky.skyTop, environments.GetLightningSettings()->environment.skyTop);
    EXPECT_NE(sky.skyTop, drizzle);

    environments.GetEnvironmentAssetReferenceKey(EnvironmentType::Idle_3);
    Hub::EnvironmentInitialized();
    Hub::OnGarageOpened();
    EXPECT_FALSE(car->Find("FrontLight")->IsActive());
}

TEST_F(EffectsTest, BlossomsFallBetweenTheirPlacesOnTheRoad) {
    Get<Interfaces::IGameSettingsProvider>().SetQualityLevel(Utilities::QualityLevel::High);
    Get<Scriptables::EnvironmentSettingsSO>().GetEnvironmentAssetReferenceKey(EnvironmentType::Tokyo);
    SceneObject& weather = Copy(Assets::Load<Template>("driving/Weather")->Root());
    for (const auto& [tag, distance] : {std::pair("JapanFxOn", 100), {"JapanFxOff", 300}}) {
        SceneObject& place = SceneObject::New(tag);
        place.tag = tag;
        place.transform.SetPosition({0, 0, distance});
        auto& zone = place.AddComponent<SphereCollider>();
        zone.isTrigger = true;
        zone.radius = 10;
    }
    Hub::EnvironmentInitialized();
    const auto* blossoms = weather.Find("Sakura")->GetComponent<ParticleSystem>();
    for (int distance = 0; distance < 400; distance++) {
        weather.transform.SetPosition({0, 0, distance});
        Frame::Run(0.02);
        if (distance == 50 || distance == 350) EXPECT_FALSE(blossoms->IsPlaying()) << distance;
        if (distance == 200) EXPECT_TRUE(blossoms->IsPlaying());
    }

    // A race against a rival has no such places: there they fall from the start.
    Get<GenericParameter<RaceMode>>("RaceMode").SetValue(RaceMode::Rivalry);
    Get<GenericParameter<bool>>("RaceActive").SetValue(true);
    const SceneObject& race = Copy(Assets::Load<Template>("driving/Weather")->Root());
    Hub::EnvironmentInitialized();
    Frame::Run(0.02);
    EXPECT_TRUE(race.Find("Sakura")->GetComponent<ParticleSystem>()->IsPlaying());
}

TEST_F(EffectsTest, TheFollowRigIsLowerAndWiderWhenFast) {
    SceneObject& root = SceneObject::New("Rig");
    SceneObject& eye = SceneObject::New("Eye", &root);
    auto& view = eye.AddComponent<CameraView>();
    auto& follower = root.AddComponent<Mechanic::Camera::CameraFollower>();
    follower.pivotx = &SceneObject::New("Side", &root);
    follower.TPSHeightMax = 4;
    rig->CarContext->Car = car;
    Hub::StartGame();
    rig->Speed->SetValue(30);
    Play(3);
    EXPECT_NEAR(view.fieldOfView, 40, 0.5f);
    EXPECT_EQ(follower.pivotx->transform.LocalPosition().y, 4);
    rig->Speed->SetValue(1000);
    Play(3);
    EXPECT_NEAR(view.fieldOfView, 60, 0.5f);
    EXPECT_EQ(follower.pivotx->transform.LocalPosition().y, 2);
    follower.ToggleCamera(false);
    Play(0.1);
    EXPECT_FALSE(eye.IsActive());
}

TEST_F(EffectsTest, EnginesAreAlikeLoudAndAPhonesSpeakerPlaysThem) {
    constexpr double speakersLowest = 400;  // Hz
    const double share = 1 - std::exp(-2 * 3.14159265 * speakersLowest / SoundClip::rate);
    for (const char* name : {"IdleOn", "LowOff", "HighOn", "FormulaLow", "FormulaHigh"}) {
        double low = 0, all = 0, high = 0;
        const auto samples = Assets::Load<SoundClip>(std::string("sounds/car/") + name)->Render();
        for (const int16_t sample : samples) {
            const double value = sample / 32768.0;
            low += share * (value - low);
            all += value * value;
            high += (value - low) * (value - low);
        }
        const auto size = static_cast<double>(samples.size());
        EXPECT_NEAR(std::sqrt(all / size), 0.16, 0.01) << name;
        EXPECT_GT(std::sqrt(high / size), 0.05) << name;
    }
}

}  // namespace
