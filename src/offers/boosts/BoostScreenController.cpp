/*
 * Shows the active boosts in a popup with a row for each, and their common multiplier both there
 * and in an indicator on the road. The popup builds its rows in Initialize, and each row then
 * keeps its remaining time up to date by itself. The common multiplier is fetched once at the
 * start and after that follows TotalBoostMultiplierChanged. Everything is read from the boost
 * manager, and nothing here changes a boost.
 */
#include "core/hub/events/Offers.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IBoostManager.h"
#include "core/screens/CanvasUtilities.h"
#include "core/screens/IInitializable.h"
#include "core/time/TimeLeft.h"
#include "core/util/FormatMultiplier.h"
#include "core/util/FormatTime.h"
#include "core/vocabulary/Offers.h"
#include "core/vocabulary/Screens.h"
#include "platform/assets/Template.h"
#include "platform/data/Registry.h"
#include "platform/objects/Copy.h"
#include "platform/objects/World.h"
#include "platform/ui/Button.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Label.h"

namespace Hub = Managers::EventManager;

/// One boost in the list, with what is left of it.
class BoostElementUI final : public Component {
public:
    BoostType boostType{};
    Ref<Label> headerText, durationText, multiplierText;
    FIELDS(boostType, headerText, durationText, multiplierText)

    void Initialize(BoostType type) {
        // Show reads the type, so it has to be set before the timer can call it.
        boostType = type;
        TellTimeLeft(*this, &BoostElementUI::Show);
    }

private:
    void Show() {
        const auto item = boosts->GetBoost(boostType);
        // Without a boost to ask, the row keeps the texts that it had.
        if (!item) return;
        headerText->SetText(item->name);
        // A blank and not an empty text for a boost without end: the next line skips empty ones,
        // and the text from the template would stay.
        const std::string left = item->isInfinite ? " " : Utilities::FormatTime(item->remaining);
        if (!left.empty()) durationText->SetText(left);  // what has ended keeps its last second
        multiplierText->SetText(Utilities::FormatMultiplier(item->value));
    }
    Inject<Boosters::IBoostManager> boosts{this};
};

/// Lists the boosts that are active, and what they multiply the income by together.
class BoostScreenController final : public Component, public Interfaces::IInitializable {
public:
    AssetRef<Template> element;
    Ref<SceneObject> boosterContent;
    Ref<Label> totalMultiplierText;
    Ref<Button> closeButton;
    FIELDS(element, boosterContent, totalMultiplierText, closeButton)

    void Initialize() override {
        // Goes over a copy of the list, since destroying a child changes the original. They are
        // destroyed at once so that the layout below doesn't count them.
        for (SceneObject* old : std::vector(boosterContent->Children())) World::DestroyNow(old);
        // Takes the types from the names of the enum, so a boost added there is listed without a
        // change here.
        for (const EnumNames::Member& boost : EnumNamesOf(BoostType{}).members) {
            const auto type = static_cast<BoostType>(boost.value);
            if (boosts->IsBoostActive(type))
                Copy(element->Root(), boosterContent).Need<BoostElementUI>().Initialize(type);
        }
        // Comes after the rows are made, since it arranges what the content holds at that moment.
        Utilities::CanvasUtilities::LayoutArranger(boosterContent.Get());
        // The event reports changes only, so the first value has to be fetched.
        UpdateMultiplierText(boosts->TotalMultiplier());
    }

private:
    void OnEnabled() override {
        Listen(Hub::TotalBoostMultiplierChanged, &BoostScreenController::UpdateMultiplierText);
        Listen(closeButton->onClick, &BoostScreenController::Close);
    }
    void Close() { Hub::HidePopupScreen(ScreenType::Booster); }
    void UpdateMultiplierText(float multiplier) {
        totalMultiplierText->SetText(Utilities::FormatMultiplier(multiplier));
    }
    Inject<Boosters::IBoostManager> boosts{this};
};

/// Tells on the road what the active boosts multiply the income by together, while there are any.
class BoostIndicator final : public Component {
public:
    Ref<CanvasGroup> canvasGroup;
    Ref<Label> multiplierText;
    FIELDS(canvasGroup, multiplierText)

private:
    void OnEnabled() override {
        Listen(Hub::TotalBoostMultiplierChanged, &BoostIndicator::UpdateMultiplierText);
        // The multiplier may have changed while this was disabled and not listening.
        UpdateMultiplierText(boosts->TotalMultiplier());
    }
    void UpdateMultiplierText(float multiplier) {
        // A multiplier of 1 leaves the income as it is, so the indicator is hidden; 1.5 shows it.
        const bool isBoosted = multiplier > 1;
        canvasGroup->Show(isBoosted);
        multiplierText->SetText(Utilities::FormatMultiplier(multiplier));
    }
    Inject<Boosters::IBoostManager> boosts{this};
};

REGISTER(BoostElementUI)
REGISTER(BoostScreenController)
REGISTER(BoostIndicator)
