#pragma once
#include <string>

#include "core/parameters/GenericParameter.h"
#include "platform/ui/Button.h"

enum class ButtonTypeForAnalytics;
inline namespace Enums {
enum class SoundType;
}

/// The game's button: it sounds when it is tapped, dull if it can't be used now, and notes for analytics
/// which one it was.
class QXButton : public Button {
public:
    SoundType soundType{};
    ButtonTypeForAnalytics buttonType{};
    FIELDS_AFTER(Button, soundType, buttonType)

    void PlaySound() const;
    void SendAnalyticEvent();

protected:
    /// A class that overrides it calls it.
    void OnStarted() override;
    void OnPointerDown(const PointerEvent& event) override;

private:
    void OnClicked();

    Inject<GenericParameter<std::string>> uiButtonType{this, "uiButtonType"};
};
