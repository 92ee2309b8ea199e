#pragma once
#include "core/save/SaveSystem.h"

/// How far the player is with his customers, as the number of a garage; 0 before the first. Each is saved in
/// the frame in which their talk ends, so a talk that was cut short comes again.
namespace ServedCustomers {

inline int Ordered() { return Managers::SaveSystem::Load<int>("OrderedGarage"); }
inline void SetOrdered(int garage) { Managers::SaveSystem::Save("OrderedGarage", garage); }
inline int Delivered() { return Managers::SaveSystem::Load<int>("DeliveredGarage"); }
inline void SetDelivered(int garage) { Managers::SaveSystem::Save("DeliveredGarage", garage); }

}  // namespace ServedCustomers
