#pragma once
#include <gtest/gtest.h>

#include "NoErrors.h"
#include "core/data/analytics/AnalyticsContainer.h"
#include "core/hub/PipwhistleRecords.h"
#include "core/parameters/ParameterInstaller.h"
#include "platform/app/Frame.h"
#include "platform/assets/Assets.h"
#include "platform/assets/Template.h"
#include "platform/injection/Installer.h"
#include "platform/objects/World.h"
#include "platform/partners/PartnerLog.h"
#include "platform/partners/TestPartners.h"
#include "platform/random/Random.h"
#include "platform/time/Clock.h"
#include "publishing/SDKConfiguration.h"
#include "publishing/debug/DebugConsole.h"
#include "publishing/debug/LogStore.h"

/// The publishing kit among the game's services, with its real content and the partners' stand-ins.
class KitTest : public testing::Test {
protected:
    // Declared first and so destroyed last, after End has run and the other members are gone.
    const NoErrors noErrors;

    KitTest() {
        Clock::SetUtcNow(DateTime(2024, 3, 5));
        // Runs when the members declared below are already built, as Begin binds the partners,
        // random and log.
        Begin();
    }
    ~KitTest() override { End(); }
    void Begin() {
        partners.Bind(container);
        container.Bind<Random>().To(random);
        container.Bind<LogStore>().To(log);
        parameters = std::make_unique<QuillmereSDK::ParameterSystem::ParameterInstaller>();
        parameters->InstallBindings(container);
        // Comes after the bindings above; Start follows when all of them are in place.
        Installer::RunAll(container);
        container.Start();
    }
    void End() {
        // The world goes first, while its objects can still reach the container's services.
        World::Quit();
        container.End();
        parameters.reset();
        Assets::ReleaseUnused();
    }

    SDKConfiguration& Configs() { return *container.Find<SDKConfiguration>(); }
    /// What the game tells the kit.
    PipwhistleAPI::Delegates Game() {
        // Looks into the container at each call, so it gives the values of that moment. A name
        // that is no member of AnalyticsEventTypeEnum gets empty parameters.
        return {.GetParametersForEvent = [this](const std::string& name) {
            const auto event = EnumFrom<AnalyticsEventTypeEnum>(name);
            return event ? container.Find<AnalyticsContainer>()->GetParametersForEvent(*event)
                         : PipwhistleAPI::Parameters();
        }};
    }
    void StartKit() { StartKit(Game()); }
    static void StartKit(const PipwhistleAPI::Delegates& game) {
        MakeKit();
        PipwhistleAPI::InitializePipwhistle(game);
    }
    static void MakeKit() { Copy(Assets::Load<Template>("publishing/Pipwhistle")->Root()); }
    /// The program ends and starts anew.
    void RestartKit() {
        // The partners are a member and live on through this, and PartnerLog keeps its lines, so
        // counts continue over a restart.
        End();
        Begin();
        StartKit();
    }
    static void Play(double seconds) { Frame::RunFor(seconds, 0.1); }
    /// Plays until it holds; after so many seconds at the latest.
    template <class Condition>
    static double PlayUntil(const Condition& condition, double mostSeconds) {
        // The condition is tested before the first frame, so one that already holds costs no time.
        // The result is the time played, which can pass mostSeconds by about a frame.
        const double began = Clock::RealTime();
        while (!condition() && Clock::RealTime() < began + mostSeconds) Frame::Run(0.1);
        return Clock::RealTime() - began;
    }

    /// Which services heard of it, in order, a word each.
    static std::string WhoHeard(std::string_view text) {
        std::string services;
        for (const std::string& line : PartnerLog::Lines()) {
            if (line.find(text) == line.npos) continue;
            // The service stands between the first space and the next colon: "1 crash reports: x"
            // gives "crash reports ".
            const size_t start = line.find(' ') + 1;
            services += line.substr(start, line.find(':', start) - start) + " ";
        }
        return services;
    }

    Container& container = Container::Root();
    TestPartners partners;
    Random random{1};
    LogStore log;
    std::unique_ptr<QuillmereSDK::ParameterSystem::ParameterInstaller> parameters;
};
