#include "core/hub/PipwhistleRecords.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/parameters/GenericParameter.h"
#include "platform/data/Registry.h"
#include "platform/objects/Component.h"
#include "platform/partners/IAttribution.h"
#include "platform/storage/Preferences.h"
#include "platform/tasks/Waits.h"

/// Tells analytics at each start which car the player drives, and once that the first car is there.
class AnalyticsEventInitializer : public Component {
    void OnStarted() override { StartAsync().Forget(); }

    Task<> StartAsync() {
        co_await Frames(2);
        carID->SetValue(currentLevel->GetMainCarID());
        if (currentLevelID->Value() != 1 || Preferences::GetInt("FirstBootFAE", 1) != 1) co_return;
        garageID->SetValue(1);
        Preferences::Set("FirstBootFAE", 0);
        PipwhistleAPI::TrackEvent("carUnl");
    }

    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<GenericParameter<int>> carID{this, "carID"};
    Inject<GenericParameter<int>> currentLevelID{this, "CurrentLevelID"};
    Inject<GenericParameter<int>> garageID{this, "garageID"};
};

/// Keeps for analytics which variant of the game the player got, and which network brought the player.
class AbGroupAnalyticsAttacher : public Component {
    void OnStarted() override { Attach().Forget(); }

    Task<> Attach() {
        co_await Until([] { return PipwhistleAPI::IsInitialized(); });
        if (const auto group = PipwhistleAPI::TryGetExperiments().Primary)
            abGroupName->SetValue(group->Value);
        playerNetworkName->SetValue((co_await attribution->GetAttribution()).network);
    }

    Inject<IAttribution> attribution{this};
    Inject<GenericParameter<std::string>> abGroupName{this, "abGroupName"};
    Inject<GenericParameter<std::string>> playerNetworkName{this, "playerNetworkName"};
};

REGISTER(AnalyticsEventInitializer)
REGISTER(AbGroupAnalyticsAttacher)
