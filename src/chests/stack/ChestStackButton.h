#pragma once
#include "core/hub/QXButton.h"
#include "platform/motion/Tween.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

/// A stack of chests on the idle screen. It shows how many there are and the best one, and wobbles until the
/// player opens it.
class ChestStackButton : public Component {
public:
    Ref<QXButton> openButton;
    Ref<Image> chestIcon;
    Ref<Label> countText;
    Ref<SceneObject> animatedParent;
    Ref<CanvasGroup> canvasGroup;
    FIELDS(openButton, chestIcon, countText, animatedParent, canvasGroup)

protected:
    void OnEnabled() override;
    void OnDisabled() override;

    virtual int GetChestCount() const = 0;
    virtual void ShowBestChest() = 0;
    virtual void Open() = 0;

    void UpdateVisuals();
    void SetVisibility(bool visible);
    void Animation();

    // Chests that fly here show one by one as they land.
    void FlyRequested();
    void ChestLanded(bool isLast);
    void EndFly() { _currencyFlyInProgress = false; }
    /// Also while another screen shows: what flies here may land then.
    void BlockDisplay(bool block) { _blockDisplayUpdate = block; }

private:
    void OnOpenButtonClicked();
    void KillAnimation();

    Tween _scaleLoop, _rotationLoop;
    bool _blockDisplayUpdate = false, _currencyFlyInProgress = false;
};
