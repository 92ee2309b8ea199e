#pragma once
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

/// The formula car, a boost for watching an ad.
namespace Managers::EventManager {

PER_GAME_BEGIN

inline Event<> OnFinishNonFormulaRewardedTimers;  // spare
inline Event<bool> FormulaSoundStatusChange;
inline Event<bool> FormulaStatusChanged;  // spare
inline Event<> FreshBuildForF1;
inline Event<> DisableF1Car;
inline Event<> EnableF1Car;

inline bool FormulaActive = false;

PER_GAME_END

/// Tells a player who wants to use his own car that he drives the race car. Answers whether he does.
bool IsRaceCarInTheWay();

inline void FinishNonFormulaRewardedTimers() { OnFinishNonFormulaRewardedTimers(); }  // spare
inline void ChangeFormulaSoundStatus(bool status) { FormulaSoundStatusChange(status); }
inline void FormulaStatusChange(bool status) { FormulaStatusChanged(status); }  // spare

}  // namespace Managers::EventManager
