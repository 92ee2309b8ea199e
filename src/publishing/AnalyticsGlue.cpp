#include "core/hub/PipwhistleRecords.h"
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
        _carID->SetValue(_currentLevelID->Value());
        if (_currentLevelID->Value() != 1 || Preferences::GetInt("FirstBootFAE", 1) != 1) co_return;
        _garageID->SetValue(1);
        Preferences::Set("FirstBootFAE", 0);
        PipwhistleAPI::TrackEvent("carUnl");
    }

    Inject<GenericParameter<int>> _carID{this, "carID"};
    Inject<GenericParameter<int>> _currentLevelID{this, "CurrentLevelID"};
    Inject<GenericParameter<int>> _garageID{this, "garageID"};
};

/// Keeps for analytics which variant of the game the player got, and which network brought the player.
class AbGroupAnalyticsAttacher : public Component {
    void OnStarted() override { Attach().Forget(); }

    Task<> Attach() {
        co_await Until([] { return PipwhistleAPI::IsInitialized(); });
        if (const auto group = PipwhistleAPI::TryGetExperiments().Primary)
            _abGroupName->SetValue(group->Value);
        _playerNetworkName->SetValue((co_await attribution->GetAttribution()).network);
    }

    Inject<IAttribution> attribution{this};
    Inject<GenericParameter<std::string>> _abGroupName{this, "abGroupName"};
    Inject<GenericParameter<std::string>> _playerNetworkName{this, "playerNetworkName"};
};

REGISTER(AnalyticsEventInitializer)
REGISTER(AbGroupAnalyticsAttacher)
