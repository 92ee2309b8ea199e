#pragma once
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

struct TimeSpan;
enum class InvestorType;

/// Investors, who slide in beside the road and pay for an ad.
namespace Managers::EventManager {

PER_GAME_BEGIN

inline Event<> OnInvestorScreenOpened;  // spare
inline Event<> OnInvestorScreenClosed;
inline Event<> OnInvestorOfferAccepted;
inline Event<> CalcucalteInvestorOffer;
inline Event<InvestorType> ShowInvestorOffer;
inline Event<InvestorType, bool> HideInvestorOffer;  // whose, whether at once
inline Event<> InvestorShown;
inline Event<> InvestorHid;
// Whose, and what is left of it from 1 to 0.
inline Event<InvestorType, float> InvestorDurationPublished;
inline Event<InvestorType> InvestorOfferClicked;
inline Event<InvestorType> InvestorOfferAccepted;
inline Event<InvestorType> ShowInvestorCounter;
inline Event<InvestorType, bool> HideInvestorCounter;               // whose, whether at once
inline Event<InvestorType, TimeSpan> InvestorCounterTimePublished;  // whose, how much is left

inline Provider<float(InvestorType)> GetInvestorPosY;

inline int InvestorIndex = 0;

PER_GAME_END

}  // namespace Managers::EventManager
