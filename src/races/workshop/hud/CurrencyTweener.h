#pragma once
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <vector>

#include "core/util/Singleton.h"
#include "platform/assets/Template.h"
#include "platform/motion/Ease.h"
#include "platform/tasks/Task.h"
#include "races/workshop/data/WorkshopAsset.h"

class Random;
class RectTransform;

namespace RaceMechanics::Scripts::UI {

/// Pays money of the workshop as coins that fly to its counter. Each brings its share.
class CurrencyTweener : public Extensions::Singleton<CurrencyTweener> {
public:
    AssetRef<Template> coin;
    Ref<SceneObject> target;
    int maxCurrency = 20;                                            // coins that can fly at once
    float minAnimationDuration = 0.6f, maxAnimationDuration = 1.1f;  // seconds
    ::Ease ease = ::Ease::InQuad;
    float spread = 120;  // pixels to each side, at first
    FIELDS(coin, target, maxCurrency, minAnimationDuration, maxAnimationDuration, ease, spread)

    /// From a place on the screen. Coins begin with the given size. What finds no coin is paid at once.
    void Animate(glm::vec3 startPosition, int amount, float totalMoney, glm::vec2 sizeDelta);
    /// Ten coins, which begin as the icon on the screen that they come from.
    void Animate(const RectTransform& icon, int money);

    /// What the player has won, but not got yet. If the game ends before, the next scene pays it.
    static Scriptables::Stored<double> Owed() { return {"OwedMoney"}; }

private:
    void OnCreated() override;
    Task<> Fly(Ref<RectTransform> flying, glm::vec3 start, float share);
    void Arrive(RectTransform& arrived, float share);
    static void Pay(double money);

    Inject<Random> random{this};
    std::vector<Ref<RectTransform>> _currencyQueue;  // idle coins
};

}  // namespace RaceMechanics::Scripts::UI
