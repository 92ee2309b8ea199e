/*
 * Plays a store in which purchases cost nothing. Purchase shows a card, and its button decides
 * between a sale, a cancellation and one of the listed problems. A payment is noted in a book on
 * the device and stays there until the game calls Finish, so GetUnfinished can still hand it over
 * after a restart. Offerings come from an asset unless a test has set packages, and a test can
 * order failures or silence.
 */
#include "platform/partners/standins/TestPurchases.h"

#include <algorithm>

#include "platform/assets/Assets.h"
#include "platform/data/Records.h"
#include "platform/data/Registry.h"
#include "platform/partners/PartnerLog.h"
#include "platform/storage/KeyFiles.h"
#include "platform/storage/Preferences.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"
#include "platform/time/Clock.h"

namespace {
constexpr const char* service = "store";

/// A problem, or none, while there are failures that a test has ordered.
std::optional<PurchaseError> TakeFailure(int& failures) {
    // At zero or below nothing fails and the count stays as it is.
    if (failures <= 0) return std::nullopt;
    failures--;
    return PurchaseError{10, "NETWORK_ERROR", "The store can't be reached", "No connection"};
}

/// What the store has on offer. A product that the game sells needs a row here.
struct TestStore : Asset {
    static constexpr const char* key = "partners/TestStore";
    std::vector<StorePackage> packages;
    FIELDS(packages)
};

/// What each button of the card but "Buy" and "Cancel" answers.
const struct {
    const char* button;
    PurchaseError error;
} problems[] = {
    {TestPurchases::payLater, {20, "PAYMENT_PENDING", "The payment is pending", "Deferred"}},
    {TestPurchases::owned, {6, "ALREADY_OWNED", "The player owns this already", "Owned"}},
    {TestPurchases::fail, {2, "STORE_PROBLEM", "The store had a problem", "Refused"}},
};
}  // namespace

REGISTER(TestStore)

void TestPurchases::Start(const PurchaseSettings& settings) { customer.userId = settings.userId; }

void TestPurchases::SetAttributionId(const std::string& id) {
    PartnerLog::Write(service, "set", {{"attribution", id}});
}

Task<LogInAnswer> TestPurchases::LogIn(std::string userId) {
    co_await RealSeconds(0.5);
    // A failed log-in leaves the customer as before and raises no event. The same count also
    // serves GetOffering, so whichever is called first uses it up.
    if (auto error = TakeFailure(failingAnswers)) co_return LogInAnswer{.error = std::move(error)};
    customer.userId = userId;
    OnCustomerChanged(customer);
    co_return LogInAnswer{.customer = customer};
}

Task<OfferingAnswer> TestPurchases::GetOffering() {
    co_await RealSeconds(0.5);
    OfferingAnswer answer{.error = TakeFailure(failingAnswers)};
    // The asset is read only while there are no packages, so those set by a test are kept.
    if (packages.empty() && Assets::Exists(TestStore::key)) {
        if (const auto usual = Assets::Load<TestStore>(TestStore::key)) packages = usual->packages;
    }
    // A closed store answers with neither an error nor packages, which the game must tell apart
    // from a failure.
    if (!answer.error && !isClosed) answer.packages = packages;
    co_return answer;
}

Task<PurchaseAnswer> TestPurchases::Purchase(StorePackage package) {
    TestCard card{.text = Text::Format("Buy {0} for {1} {2:F2}?\nThis is a test: it costs nothing.",
                                       package.product, package.currency, package.price),
                  .buttons = {buy, cancel}};
    // The order counts: "Buy" is 0 and "Cancel" 1, so the problems start at 2, and button 3 is
    // problems[1], the one for goods already owned.
    for (const auto& problem : problems) card.buttons.emplace_back(problem.button);
    const int button = co_await cards.Ask(std::move(card));
    if (button == 1) co_return PurchaseAnswer{.wasCancelled = true};
    if (button > 1) {
        const auto& problem = problems[button - 2];
        // This and the next line compare pointers, not texts. That works because the table holds
        // these very constants.
        if (problem.button == payLater) PayLater(package).Forget();
        // The answer is still an error, but the payment goes into the book, where GetUnfinished
        // finds it. Only a subscription is marked as restored.
        if (problem.button == owned) NotePayment(package, package.category == ProductCategory::Subscription);
        co_return PurchaseAnswer{.error = problem.error};
    }
    // Noted before the answer is given, so the payment isn't lost if the game ends before it has
    // handled the purchase.
    NotePayment(package);
    PartnerLog::Write(service, "sold " + package.product);
    co_return PurchaseAnswer{.customer = customer};
}

// Payments that the game has not finished.

namespace {
constexpr KeyFiles files("test-store-");
constexpr const char* bookKey = "payments";

struct Payments {
    std::vector<PaidPackage> unfinished;
    int number = 0;  // of the last one
    FIELDS(unfinished, number)
    SAVED_AS("(anonymous namespace)::Payments")
};

Payments Read() {
    // Once the book has been written to its own file, the older place is no longer looked at.
    if (const auto text = files.Get(bookKey)) return ReadRecord<Payments>(*text, bookKey);
    // The book was once among the game's saves, which know its numbers as given.
    constexpr const char* oldKey = "TestStorePayments";
    const std::string_view old = Preferences::GetText(oldKey);
    Payments payments = old.empty() ? Payments() : ReadRecord<Payments>(old, oldKey);
    // The older book kept its number under a separate key, so it is filled in here. Without it the
    // numbering would start again and payment ids could repeat.
    payments.number = Preferences::GetInt("TestStorePaymentNumber");
    return payments;
}
void Write(const Payments& payments) { files.Set(bookKey, WriteRecord(payments)); }
}  // namespace

// Counts all payments ever noted, finished ones too, as Finish leaves the number alone.
int TestPurchases::PaymentCount() { return Read().number; }

void TestPurchases::NotePayment(const StorePackage& package, bool isRestored) {
    Payments payments = Read();
    // The number is raised first: after 4 payments the next is "test-5". It never goes down, so an
    // id isn't used again after its payment is finished.
    payments.unfinished.push_back({"test-" + ToText(++payments.number), package.identifier, isRestored});
    Write(payments);
}

Task<> TestPurchases::PayLater(StorePackage package) {
    co_await RealSeconds(5);
    // In the book before the event is raised, so a handler that asks for unfinished payments can
    // find it.
    NotePayment(package);
    OnCustomerChanged(customer);
}

Task<std::vector<PaidPackage>> TestPurchases::GetUnfinished() {
    // With silentUntil at 12 and the clock at 10 the wait is 2 seconds; once that time has passed
    // it is 0.1.
    co_await RealSeconds(std::max(0.1, silentUntil - Clock::RealTime()));
    // The book is read after the wait, so payments noted meanwhile are included. Before emptyUntil
    // the list is empty, though the book keeps its payments.
    co_return Clock::RealTime() < emptyUntil ? std::vector<PaidPackage>() : Read().unfinished;
}

void TestPurchases::Finish(const std::string& payment) {
    Payments payments = Read();
    // An unknown or already finished payment removes nothing, so a second call does no harm.
    std::erase_if(payments.unfinished, [&](const PaidPackage& each) { return each.payment == payment; });
    Write(payments);
}
