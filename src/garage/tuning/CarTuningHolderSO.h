/*
 * Maps car types to their tuning and takes the questions of other code about steps. LoadExcel has
 * to run before the queries find anything. Callers name a car and a variant, and Ask forwards the
 * question to the CarTuningSO of that car.
 */
#pragma once
#include "core/data/tables/TableAsset.h"
#include "core/interfaces/ICarTuningHolderProvider.h"
#include "garage/tuning/CarTuningSO.h"
#include "platform/data/OrderedMap.h"

namespace Scriptables {

/// The tuning of all cars. The experiments with chests have steps of their own where their tables have rows.
class CarTuningHolderSO final : public TableAsset, public Interfaces::ICarTuningHolderProvider {
public:
    void LoadExcel() override;

    TuningItems* GetCarTuningItems(CarType car, CarVariantType variant) const override;
    TuningItem* GetFirstAvailableTuningItem(CarType car, CarVariantType variant) const override;
    bool IsTuningCompleted(CarType car, CarVariantType variant, int tuningID) const override;
    bool IsAnyTuningCompleted(CarType car, CarVariantType variant) const override;
    std::vector<TuningItem*> GetCompletedTuningItems(CarType car, CarVariantType variant) const override;
    bool IsTuningCompleted(CarType car, CarVariantType variant, CustomizationType type) const override;
    CarTuningSO* GetCarTuning(CarType car) const override;
    bool IsAllTuningCompleted(CarType car, CarVariantType variant) const override;
    int GetCompletedTuningCount(CarType car, CarVariantType variant) const override;
    std::pair<int, int> GetTuningCounts(CarType car, CarVariantType variant) const override;
    double GetAvailableTuningItemsTotalCost(CarType car, CarVariantType variant) const override;
    void SaveCurrentLevelData(CarType car, CarVariantType variant, const std::string& saveKey) override;
    void LoadCurrentLevelData(CarType car, CarVariantType variant, const std::string& saveKey) override;

private:
    void Check(const TableCheck& check) const override;
    /// An empty answer for a car without tuning.
    template <class Answer, class... Args>
    Answer Ask(CarType car, Answer (CarTuningSO::*query)(Args...), std::type_identity_t<Args>... args) const {
        // Args is deduced from the member pointer alone; type_identity_t keeps the arguments out
        // of the deduction, so they convert to what the method takes. Without an entry the answer
        // is nullptr, false, 0, an empty vector or the pair 0, 0. For saving and loading Answer is
        // void, where Answer() is valid as well.
        CarTuningSO* tuning = GetCarTuning(car);
        return tuning ? (tuning->*query)(args...) : Answer();
    }

    // Held by pointer, so a CarTuningSO and the steps in it keep their address when the map grows.
    OrderedMap<CarType, std::unique_ptr<CarTuningSO>> Tunings;
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
};

}  // namespace Scriptables
