/*
 * Connects to the store, matches its offers with the game's products, and sees each payment
 * through until the reward is given and the store may forget it. A customer change starts the
 * fetching of offers, and fetched offers start a search for payments left from before. Rewards are
 * given in GivePaid alone, from the store's list of unfinished payments; the answer to a purchase
 * only decides how long to go on asking. A mark per payment in Preferences prevents a second
 * reward, and awaited ties running purchases to their products.
 */
#include "publishing/StorePurchases.h"

#include <algorithm>
#include <cmath>

#include "core/data/rewards/Purchasable.h"
#include "platform/device/Device.h"
#include "platform/log/Log.h"
#include "platform/partners/IAttribution.h"
#include "platform/partners/ICrossPromotion.h"
#include "platform/partners/IGameAnalytics.h"
#include "platform/storage/Preferences.h"
#include "platform/tasks/AnswerWithin.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"
#include "platform/time/Clock.h"
#include "publishing/RunSafely.h"

namespace {

// The first attempt has no pause. The eight after it wait 1 << 1 = 2 up to 1 << 8 = 256 seconds,
// 510 in sum, besides the time the answers take.
constexpr int mostAttempts = 9;       // 2 to 256 seconds apart
constexpr double longestAnswer = 30;  // seconds

const PurchaseError timedOut = {.readableCode = "TimedOut", .message = "The store doesn't answer"};

template <class... Args>
void Warn(std::string_view pattern, const Args&... args) {
    Log::Warning("[Pipwhistle] ERROR: PurchaseService {}", Text::Format(pattern, args...));
}

std::string Explain(const PurchaseError& error) {
    return Text::Format("Error Code: {0}, Readable: {1}, Message: {2}, UnderlyingMessage: {3} ", error.code,
                        error.readableCode, error.message, error.underlyingMessage);
}

/// What the store throws is an answer like its others, or nobody would try again.
template <class Answer>
Task<Answer> Ask(std::function<Task<Answer>()> question) {
    try {
        co_return co_await question();
    } catch (const std::exception& error) {
        co_return Answer{.error = PurchaseError{.message = error.what()}};
    }
}

}  // namespace

void StorePurchases::Initialize(const PipwhistleAPI::Delegates& game) {
    getPurchasables = game.GetPurchasables;
    const PurchaseServiceConfiguration& config = configs->purchaseService;
    // Both listeners are in place before the store starts, so that a customer change raised by
    // Start or LogIn finds its listener.
    Listen(store->OnCustomerChanged, &StorePurchases::CustomerChanged);
    Listen(PipwhistleAPI::Purchase, &StorePurchases::Purchase);
    store->Start({.apiKey = config.useAmazon ? config.amazonApiKey : config.googleApiKey,
                  .userId = Device::This().uniqueId,
                  .storageName = config.userDefaultsSuiteName,
                  .usesAlternateStore = config.useAmazon,
                  .syncsByItself = config.autoSyncPurchases,
                  .isCompletedByGame = config.purchasesAreCompletedBy == "MyApp"});
    store->ForgetCustomer();
    LogIn().Forget();
    store->SetLogsAll(configs->pipwhistle.devMode);
    store->CollectAdServicesToken();
    PipwhistleAPI::AddDebugInfo(
        "PurchaseFetch", [this] { return ToText(purchaseOffersFetched); }, "");
    SetAttributionId().Forget();
}

Task<> StorePurchases::SetAttributionId() {
    const std::string id = co_await attribution->GetDeviceId();
    store->SetAttributionId(id);
    PipwhistleAPI::WriteLine("Setting AttributionID to PurchaseServiceSDK for S2S integrations: " + id);
}

Task<> StorePurchases::LogIn() {
    for (int attempt = 0; attempt < mostAttempts; attempt++) {
        if (attempt) co_await RealSeconds(1 << attempt);
        // A store that stays silent gives timedOut after 30 seconds, which is then handled like
        // any other failed attempt.
        const LogInAnswer answer = co_await AnswerWithin(
            longestAnswer, Ask<LogInAnswer>([this] { return store->LogIn(Device::This().uniqueId); }),
            LogInAnswer{.error = timedOut});
        if (!answer.error) {
            PipwhistleAPI::WriteLine("PurchaseService login success. " +
                                     (answer.customer ? answer.customer->userId : "Nobody is logged in."));
            co_return;
        }
        Warn("login failed. Attempt: {0}. Reason: {1}", attempt + 1, Explain(*answer.error));
        // A failed login counts as an answer, so that this partner looks ready without going
        // through all the attempts. After a success the flag is left to FetchOffers.
        hasAnswered = true;
    }
}

void StorePurchases::CustomerChanged(const StoreCustomerInfo&) {
    // The fetch and the late search for payments that follows it share one token, so a new
    // customer change replaces them instead of adding another pair.
    fetch.Renew();
    FetchOffers(fetch.Token()).Forget();
}

Task<> StorePurchases::FetchOffers(CancelToken token) {
    for (int attempt = 0; attempt < mostAttempts; attempt++) {
        if (attempt) co_await RealSeconds(1 << attempt, token);
        const OfferingAnswer answer =
            co_await AnswerWithin(longestAnswer, Ask<OfferingAnswer>([this] { return store->GetOffering(); }),
                                  OfferingAnswer{.error = timedOut});
        hasAnswered = true;
        // No error and no packages means that the store has no current offering; that is tried
        // again like an error.
        if (!answer.packages) {
            Warn("couldn't fetch offers. Attempt: {0}. Reason: {1}", attempt + 1,
                 answer.error ? Explain(*answer.error) : "There is no current offering");
            continue;
        }
        // A product finds its package by PurchaseServiceID, which has to equal the package's
        // identifier. One that finds none keeps the package it had before.
        for (Purchasable* product : getPurchasables ? getPurchasables() : std::vector<Purchasable*>()) {
            const auto package = std::find_if(
                answer.packages->begin(), answer.packages->end(),
                [&](const StorePackage& p) { return p.identifier == product->PurchaseServiceID; });
            if (package != answer.packages->end()) {
                product->PurchaseServicePackage = *package;
            } else {
                Warn("has no offer for {0}", product->PurchaseServiceID);
            }
        }
        purchaseOffersFetched = true;
        PipwhistleAPI::OnPurchaseOffersFetched();
        co_return co_await GiveLatePaid(token);  // the last game may have ended before it was listed
    }
}

// Asks the game for its list at each call, so it goes by what is sold now. Answers nullptr for an
// unlisted id, and also when the game gave no list.
Purchasable* StorePurchases::FindProduct(const std::string& package) const {
    const auto products = getPurchasables ? getPurchasables() : std::vector<Purchasable*>();
    const auto product = std::ranges::find(products, package, &Purchasable::PurchaseServiceID);
    return product == products.end() ? nullptr : *product;
}

Task<> StorePurchases::GivePaid() {
    const std::vector<PaidPackage> paid = co_await store->GetUnfinished();  // however late
    // The list was read before this wait and may be old when it ends. The mark, tested below,
    // covers what another call has given meanwhile.
    co_await Until([] { return PipwhistleAPI::CanGivePurchases(); });
    // In the frame that gives a reward it is noted, so that a store which lists it once more changes nothing.
    for (const PaidPackage& each : paid) {
        const std::string mark = "GivenPayment" + each.payment;
        Purchasable* product = FindProduct(each.package);
        if (!product) {  // a later version may know it again
            Warn("has a payment for {0}, which the game doesn't sell", each.package);
            // Neither marked nor finished, so the store can list it again.
            continue;
        }
        // Calls of GivePaid overlap, as nobody waits for them. Between this test and the reward
        // nothing is awaited, so a second call with the same payment finds the mark. It is set
        // first, so that a reward which throws isn't repeated either.
        if (!Preferences::Has(mark)) {
            Preferences::Set(mark, 1);
            Preferences::Flush();
            if (product->Reward)
                RunSafely(std::function<void()>([product] { product->Reward->OnPurchaseComplete(); }));
            // A restored payment brings its reward again, but is no new revenue.
            if (!each.isRestored)
                RunSafely(std::function<void()>([this, product] { TrackPurchase(*product); }));
            // The map sorts downwards, so answered purchases come before unanswered ones and
            // higher numbers before lower. With {true, 2}, {true, 1} and {false, 3} for one
            // product, {true, 2} goes and purchase 2 stops waiting.
            const auto last = std::ranges::find(awaited, product, &decltype(awaited)::value_type::second);
            if (last != awaited.end()) awaited.erase(last);
        }
        // Done for payments with an older mark too: the program may have ended after the reward
        // but before the store was told.
        FinishOnceKept(each.payment, mark).Forget();
    }
}

Task<> StorePurchases::GiveLatePaid(CancelToken token) {
    // The pauses add up: it looks at once, after 60 seconds and after 360. GivePaid isn't awaited,
    // so a slow store doesn't delay the next look.
    for (const int seconds : {0, 60, 300}) {
        co_await RealSeconds(seconds, token);
        GivePaid().Forget();
    }
}

/// What the store forgets before the disk has it would be lost with the next crash.
Task<> StorePurchases::FinishOnceKept(std::string payment, std::string mark) {
    // Both strings are copies, since this task outlives the loop that started it.
    co_await Until([&mark] { return Preferences::IsDurable(mark); });
    store->Finish(payment);
}

// Looks for the payment after pauses of 2, 4, 8, 16 and 32 seconds, then every 60, with no last
// attempt. A purchase without an entry under {true, purchase} gets a single GivePaid, and the task
// ends.
Task<> StorePurchases::GiveAwaited(int purchase) {
    constexpr double longestPause = 60;  // seconds
    double pause = 1;
    do {
        GivePaid().Forget();
        pause = std::min(2 * pause, longestPause);
        const double next = Clock::RealTime() + pause;
        // Wakes early when any GivePaid removes the entry, not only the one started here.
        co_await Until([&] { return !awaited.contains({true, purchase}) || Clock::RealTime() >= next; });
    } while (awaited.contains({true, purchase}));
}

void StorePurchases::Purchase(Purchasable& product, const PurchaseCallbacks& callbacks) {
    RunPurchase(product, callbacks).Forget();
}

Task<> StorePurchases::RunPurchase(Purchasable& product, PurchaseCallbacks callbacks) {
    // Holds a product that a shared_ptr owns until the task ends; the reference alone wouldn't.
    const auto kept = product.weak_from_this().lock();  // however long the player thinks about it
    const int number = ++purchases;
    // Entered before the store is asked, because the reward may come through GivePaid before the
    // answer does.
    awaited[{false, number}] = &product;
    const PurchaseAnswer answer = co_await Ask<PurchaseAnswer>([this, &product] {
        store->SyncPurchases();
        return store->Purchase(*product.PurchaseServicePackage);
    });
    // False when GivePaid has taken the entry meanwhile: the reward is already there and nothing
    // is left to wait for. Erasing it also clears up after a cancelled or failed purchase.
    const bool isOwed = awaited.erase({false, number}) > 0;
    if (answer.wasCancelled) {
        RunSafely(callbacks.onDismiss);
        co_return;
    }
    if (answer.error) {
        Warn("couldn't purchase package: {0}.", answer.error->message);
        RunSafely(callbacks.onFail);
        // The empty token ties this search to no fetch, so a customer change doesn't cut it short.
        co_return co_await GiveLatePaid({});  // he may own it already, or have paid before it failed
    }
    if (isOwed) awaited[{true, number}] = &product;
    // onPaid follows the store's answer, onSuccess only the end of the wait for the reward.
    RunSafely(callbacks.onPaid);
    co_await GiveAwaited(number);
    RunSafely(callbacks.onSuccess);
    product.AfterPurchaseCallback();
}

void StorePurchases::TrackPurchase(const Purchasable& product) {
    PipwhistleAPI::OnPurchaseRevenuePaidGlobal(product);
    if (product.HasMMPEvent) PipwhistleAPI::TrackMeasurementEvent(product.MMPEvent);
    // The global revenue event and the product's own measurement event are sent in any case; the
    // reports below are for products with built-in events.
    if (!product.HasBuiltInEvents) return;
    const std::string id = product.PurchaseServiceID, category = product.ProductCategory();
    const std::string currency = product.CurrencyCode();
    const float price = product.StorePrice();
    crossPromotion->TrackPurchase("Google Play Store", currency, price, id, category);
    // The price goes out in hundredths and has to be rounded: 4.99f * 100 is slightly below 499,
    // and a plain cast would give 498.
    analytics->TrackPurchase(currency, static_cast<int>(std::lrintf(price * 100)), category, id, "shop");
    if (product.IsSubscription) PipwhistleAPI::TrackUAEvent("subscribe", {});
    PipwhistleAPI::TrackUAEvent("inapp_purchase", {{"currency", currency},
                                                   {"revenue", ToText(price)},
                                                   {"product_id", id},
                                                   {"product_category", category}});
}
