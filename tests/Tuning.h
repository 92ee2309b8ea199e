#pragma once
#include "GameTest.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "garage/tuning/CarTuningSO.h"

/// Every tuning step of a car is done: of the player's, unless it is another.
inline void CompleteTuning(const LevelData* other = nullptr) {
    auto& cars = Get<Interfaces::ICarModificationProvider>();
    const LevelData& car = other ? *other : *cars.GetCurrentLevelData();
    for (TuningItem& step : cars.GetSelectedCarTuningItems(car)->TuningItemList) step.IsCompleted = true;
    cars.SaveTuningData(car);
}
