/*
 * Passes the static calls of `Orrick` on to the one `OrrickMono`.
 */
#include "core/time/Orrick.h"

#include "core/time/OrrickMono.h"

using namespace OrrickSDK;

// Can be asked before the component exists. The calls below use `Instance` directly and need it to
// be there.
bool Orrick::IsInitialized() { return OrrickMono::Instance && OrrickMono::Instance->IsInitialized(); }
bool Orrick::TimeFetchedFromServer() { return OrrickMono::Instance->IsTimeFetchedFromServer(); }
bool Orrick::IsReliable() { return OrrickMono::Instance->IsReliable(); }
DateTime Orrick::GetTime() { return OrrickMono::Instance->GetTime(); }
void Orrick::Shift(TimeSpan span) { OrrickMono::Instance->Shift(span); }
