#pragma once
#include "core/hub/QXButton.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/ILevelUpgradeSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "garage/tuning/CarTuningSO.h"
#include "platform/tasks/Task.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace Scriptables {
class TuningMappingSO;
}

namespace UI::Tuning {

/// A step of tuning, and its price in wrenches. Where it is paid otherwise, a class of its own says how.
class TuningSection : public Component {
public:
    Ref<Label> headerText, costText, connectedQuestInfoText;
    Ref<QXButton> button;
    Ref<Button> missingButton;  // in its place while he can't pay: tells where wrenches come from
    Ref<SceneObject> connectedQuestInfoLabel, completedLabel;
    Ref<Image> buttonImage, tuningImage;
    Sprite buttonPassiveSprite, buttonActiveSprite;
    Ref<SceneObject> TutorialHighlightObject;
    FIELDS(headerText, costText, connectedQuestInfoText, button, connectedQuestInfoLabel, completedLabel,
           buttonImage, tuningImage, buttonPassiveSprite, buttonActiveSprite, TutorialHighlightObject,
           missingButton)

    virtual void Initialize(TuningItem* item, const TuningItem* connectedTuningItem, const LevelData& level);

protected:
    /// A class that overrides it calls it.
    void OnEnabled() override;
    void UpdateButtonActivity();

    virtual double GetCost(const LevelData& level, const TuningItem& item) const;
    virtual double GetBalance() const;
    virtual void Pay(double cost) const;
    /// The car has the step now.
    virtual void OnBought() { AskForRating(); }

private:
    void UpdateVisuals();
    void ShowCompleted(bool completed);
    void SetUsable(bool usable);
    void HideTuningButton() { SetUsable(false); }
    void OnButtonClick();
    void TellWhatPaysWrenches() const;
    /// The first tuning that the player buys by himself is a good reason to ask for a rating.
    void AskForRating() const;

    Inject<Scriptables::TuningMappingSO> tuningMapping{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Inject<Interfaces::ILevelUpgradeSettingsProvider> levelUpgradeSettings{this};
    // For analytics.
    Inject<GenericParameter<int>> tuningUpgradeCount{this, "tuningUpgradeCount"};
    Inject<GenericParameter<int>> tuningUpgradeId{this, "tuningUpgradeId"};
    Ref<TuningItem> _item;
    Ref<const TuningItem> _connectedTuningItem;
    double _tuningCost = 0;
};

}  // namespace UI::Tuning
