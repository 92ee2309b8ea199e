#include "core/hub/FreeMoment.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/ITutorialConditionProvider.h"
#include "platform/data/Registry.h"
#include "platform/ui/LayoutElement.h"
#include "tutorials/BaseTutorial.h"

namespace Hub = Managers::EventManager;

/// Says a word about the fuel, on its display, as soon as a car comes that has some.
class FuelTutorial : public BaseTutorial {
protected:
    void OnEnabled() override {
        BaseTutorial::OnEnabled();
        const bool canStart = !gameSettings->IsTutorialSkipped() && Hub::GameStarted && !_isTutorialTriggered;
        if (canStart && currentLevelID->Value() >= FirstLevel()) Explain().Forget();
    }
    virtual int FirstLevel() const {
        return tutorialCondition->GetTutorialConditionValue(::TutorialType::EnergySystem);
    }
    virtual void Begin() {}
    virtual bool IsReady() const { return true; }
    virtual void Reveal() {}

private:
    Task<> Explain() {
        _isTutorialTriggered = true;
        Begin();
        co_await FreeMomentIf([this] { return IsReady(); }, {}, Visitor::Expected);
        Reveal();
        HighlightAutoProceed();
        HighlightObject = nullptr;  // the marker stays
        TriggerTutorial();
    }
    bool _isTutorialTriggered = false;
};

/// What the display shows.
class EnergySystemTutorial final : public FuelTutorial {
    bool IsReady() const override { return Hub::IsTutorialCompleted(::TutorialType::InventoryInside); }
    void Reveal() override { Show(false); }
};
REGISTER(EnergySystemTutorial)

/// A car later: from now on it runs out.
class EnergySystemActivatedTutorial final : public FuelTutorial {
    int FirstLevel() const override { return FuelTutorial::FirstLevel() + 1; }
    void Begin() override { featureData->FeatureUnlocked(FeatureType::EnergySystem); }
};
REGISTER(EnergySystemActivatedTutorial)

/// Variants that are switched off. They leave what they stand on as it is, and in the layout.
class RestingFuelTutorial : public BaseTutorial {
public:
    Ref<LayoutElement> layoutElement;
    FIELDS_AFTER(BaseTutorial, layoutElement)

protected:
    void OnEnabled() override {
        if (!gameSettings->IsTutorialSkipped()) SetEnabled(false);
    }
    void OnDestroyed() override {
        BaseTutorial::OnDestroyed();
        if (layoutElement) layoutElement->ignoreLayout = false;
    }
};
class EnergySystemTutorial3 final : public RestingFuelTutorial {};
class EnergySystemActivatedTutorial2 final : public RestingFuelTutorial {};
/// When it goes, its target has its full size.
class EnergySystemActivatedTutorial3 final : public RestingFuelTutorial {
    void OnDestroyed() override {
        SetInitialScale(glm::vec3(1));
        RestingFuelTutorial::OnDestroyed();
    }
};
REGISTER(EnergySystemTutorial3)           // spare
REGISTER(EnergySystemActivatedTutorial2)  // spare
REGISTER(EnergySystemActivatedTutorial3)  // spare
