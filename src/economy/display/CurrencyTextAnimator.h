#pragma once
#include <optional>
#include <string>
#include <vector>

#include "platform/assets/Asset.h"
#include "platform/assets/Template.h"
#include "platform/motion/Sequence.h"
#include "platform/objects/Component.h"
#include "platform/objects/ObjectPool.h"

class Label;

/// Lets the amounts of payments pop up, rise and fade. A change of screen or scene ends all of them.
class CurrencyTextAnimator final : public Component {
public:
    AssetRef<Template> worldText;
    int initialSize = 10;    // texts that are made at the start
    float moveDuration = 1;  // seconds
    float fadeDuration = 0.5f;
    FIELDS(worldText, initialSize, moveDuration, fadeDuration)

    void Clear();

private:
    struct Text {
        Ref<SceneObject> object;
        Ref<Label> label;
        bool isInWorld;
        Sequence flight;
    };

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { Clear(); }

    void ShowCurrencyGain(const std::string& amount, SceneObject* start, SceneObject* end, bool isBoosted);
    void ShowMoneyRacePointsGain(const std::string& points, SceneObject* start, SceneObject* end);
    void ShowIncomeCurrencyGain(const std::string& amount, SceneObject* start, SceneObject* end,
                                bool isBoosted, bool isOvertake);
    class UpgradeButtonCurrencyDisplayerWorld& PlaceInWorld(SceneObject& start);
    void RiseInWorld(UpgradeButtonCurrencyDisplayerWorld& text, SceneObject& end);
    /// Once it has faded, it returns to its pool.
    void Fly(SceneObject& object, bool isInWorld, Label& label, Tween grow, Tween rise);
    /// Those below it are gone before the next one has grown.
    void HurryAwayFrom(const SceneObject& anchor);
    void ReturnAfter(const Sequence& flight, SceneObject& object);
    void Return(const Text& text);

    std::optional<ObjectPool> pool;
    std::vector<Text> flying;
};
