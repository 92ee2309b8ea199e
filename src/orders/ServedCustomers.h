#pragma once
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/save/SaveSystem.h"

/// How far the player is with his customers, as the number of a garage; 0 before the first. Each is saved in
/// the frame in which their talk ends, so a talk that was cut short comes again.
namespace ServedCustomers {

inline int Ordered() { return Managers::SaveSystem::Load<int>("OrderedGarage"); }
inline void SetOrdered(int garage) { Managers::SaveSystem::Save("OrderedGarage", garage); }
inline int Delivered() { return Managers::SaveSystem::Load<int>("DeliveredGarage"); }
inline void SetDelivered(int garage) { Managers::SaveSystem::Save("DeliveredGarage", garage); }
/// He has ordered, and still wants to say something about the car that comes first.
inline bool HasWordsForCar() { return Managers::SaveSystem::Load<bool>("CarWordsDue"); }
inline void SetHasWordsForCar(bool value) { Managers::SaveSystem::Save("CarWordsDue", value); }

/// Whose customer waits for his cars, whichever car the player is with.
inline int Waiting(const Interfaces::ICurrentLevelProvider& level) { return level.GetActiveGarageCount(); }

}  // namespace ServedCustomers
