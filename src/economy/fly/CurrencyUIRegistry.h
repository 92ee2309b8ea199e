#pragma once
#include <map>
#include <string>
#include <vector>

#include "core/vocabulary/Rewards.h"
#include "core/vocabulary/Screens.h"
#include "platform/objects/Component.h"
#include "platform/ui/Label.h"
#include "platform/ui/RectTransform.h"

/// A counter to which the icons of a reward can fly.
struct CurrencyUIBinding {
    RewardType type = RewardType::None;
    bool isForEventChests = false;  // of all weekends, in place of a type
    Ref<RectTransform> target;
    Ref<Label> counter;
    float animationSpeedMultiplier = 1;
    float delayBetweenCurrencies = 0.075f;     // seconds between two icons, and of a step of the counter
    float scaleFactor = 1;                     // of the icons
    std::string currencyStringFormat = "{0}";  // empty where others write the text
    FIELDS(type, isForEventChests, target, counter, animationSpeedMultiplier, delayBetweenCurrencies,
           scaleFactor, currencyStringFormat)
};

/// Knows the counters of all screens.
class CurrencyUIRegistry {
public:
    struct Counter : CurrencyUIBinding {
        Ref<RectTransform> parent;  // within which icons fly
    };
    void Set(ScreenType screen, const CurrencyUIBinding& binding, RectTransform& parent);
    /// None unless all that it needs is still there.
    const Counter* Find(RewardType type, ScreenType screen) const;
    /// Those of all screens.
    std::vector<const Counter*> FindAll(RewardType type) const;

private:
    std::map<std::pair<RewardType, ScreenType>, Counter> counters;
};

/// Makes the counters of its screen known.
class UICurrencyPanel final : public Component {
public:
    ScreenType screen{};
    std::vector<CurrencyUIBinding> bindings;
    FIELDS(screen, bindings)

private:
    void OnCreated() override;
    void Add(const CurrencyUIBinding& binding) const;
    Inject<CurrencyUIRegistry> registry{this};
};
