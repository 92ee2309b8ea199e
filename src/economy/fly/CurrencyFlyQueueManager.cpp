/*
 * Starts queued flights in order. Enqueue adds a request and sets Process going unless it runs
 * already; Process takes requests until none is left. For each, Start waits for its condition and
 * then its delay, and launches the animation without waiting for it to end.
 */
#include "economy/fly/CurrencyFlyQueueManager.h"
#include "platform/log/Log.h"
#include "platform/tasks/Waits.h"

void CurrencyFlyQueueManager::Enqueue(CurrencyFlight flight, CurrencyFlyOptions options) {
    queue.push_back({flight, std::move(options)});
    if (!isProcessing) Process().Forget();
}

Task<> CurrencyFlyQueueManager::Process() {
    isProcessing = true;
    while (!queue.empty()) {
        Request request = std::move(queue.front());
        // It leaves the queue before it starts, so that a request which throws isn't tried again.
        queue.pop_front();
        try {
            co_await Start(std::move(request));
        } catch (...) {
            // A closed screen or an error ends this one; the next still fly.
            if (const auto reason = CaughtFailure()) Log::Error("A reward could not fly: {}", *reason);
        }
    }
    isProcessing = false;
}

Task<> CurrencyFlyQueueManager::Start(Request request) {
    const CurrencyFlyOptions& options = request.options;
    if (options.waitUntil) co_await Until(options.waitUntil, options.token);
    if (options.delay > 0) co_await Seconds(options.delay, options.token);
    if (!options.token.IsCancelled()) animator->AnimateCurrencyTransfer(request.flight, options).Forget();
}
