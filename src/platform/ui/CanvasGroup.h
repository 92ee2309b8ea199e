#pragma once
#include "platform/objects/Component.h"

/// Fades, disables or lets through everything on its object and below it.
class CanvasGroup final : public Component {
public:
    FIELDS(alpha, interactable, blocksRaycasts)

    float Alpha() const { return alpha; }
    void SetAlpha(float value) { alpha = value; }
    /// Off, buttons and other widgets look disabled and take no press; they still cover what is behind them.
    bool IsInteractable() const { return interactable; }
    void SetInteractable(bool value);
    /// Off, presses go through to what is behind.
    bool BlocksRaycasts() const { return blocksRaycasts; }
    void SetBlocksRaycasts(bool value) { blocksRaycasts = value; }
    /// All three at once: off, nothing is seen, and presses go through.
    void Show(bool isShown);

    /// Whether all groups that count for an object let its widgets be used.
    static bool Allow(const SceneObject& object);

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;
    void TellWidgets() const;

    float alpha = 1;
    bool interactable = true;
    bool blocksRaycasts = true;
};
