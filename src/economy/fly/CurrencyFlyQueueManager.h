#pragma once
#include <deque>

#include "economy/fly/CurrencyFlyAnimatorService.h"

/// Lets flights start one after another: each waits until the one before has started, not until it has
/// landed.
class CurrencyFlyQueueManager : public Injectable {
public:
    void Enqueue(CurrencyFlight flight, CurrencyFlyOptions options);

private:
    struct Request {
        CurrencyFlight flight;
        CurrencyFlyOptions options;
    };
    Task<> Process();
    Task<> Start(Request request);

    Inject<CurrencyFlyAnimatorService> animator{this};
    std::deque<Request> queue;
    bool isProcessing = false;
};
