#pragma once
#include <vector>

#include "platform/objects/Component.h"

class ArcadeGarageCarPoint;
class CityDataHolderSO;
class QuestProgressWorld;

/// A part of the hall with stands of its own, behind a gate until it is open. The first one always is.
class GarageArea : public Component {
public:
    Ref<::QuestProgressWorld> QuestProgressWorld;  // on the gate, while the player's quests open it
    std::vector<Ref<ArcadeGarageCarPoint>> carPoints;
    int garageAreaID = 1;
    Ref<SceneObject> lockedOverlay, unlockedOverlay, lockedOverlayCanvas;
    FIELDS(QuestProgressWorld, carPoints, garageAreaID, lockedOverlay, unlockedOverlay, lockedOverlayCanvas)

    void Initialize();
    void UpdateVisuals();
    void Unlock();
    bool IsUnlocked() const { return _isUnlocked; }
    /// Whether the player works on opening it. It is kept.
    bool IsHighlighted() const;
    void SetHighlighted(bool isHighlighted);

private:
    Inject<CityDataHolderSO> cityDataHolder{this};
    bool _isUnlocked = false;
};
