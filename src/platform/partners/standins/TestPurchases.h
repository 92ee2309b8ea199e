#pragma once
#include <DeveloperBuild.h>

#include "platform/partners/IPurchases.h"
#include "platform/partners/standins/TestCards.h"

/// A store that asks before it sells, and takes no money. What is paid later is paid some seconds later. Its
/// book lies apart from the game's saves, so a payment outlives whatever becomes of them.
class TestPurchases : public IPurchases, public StandIn {
public:
    explicit TestPurchases(TestCards& cards) : cards(cards) {}

    // The buttons of its card.
    static constexpr const char *buy = "Buy", *cancel = "Cancel", *payLater = "Pay later",
                                *owned = "Already owned", *fail = "Payment fails";

    /// What is on offer; `content/partners/TestStore.json` unless a test says otherwise.
    std::vector<StorePackage> packages;
    bool isClosed = !DEVELOPER_BUILD;  // nothing is: players must not get for nothing what costs money
    int failingAnswers = 0;            // how many of the next log-ins and questions for the offering fail
    // Some stores list what was paid minutes later: until this real time it doesn't answer, or lists nothing.
    double silentUntil = 0, emptyUntil = 0;

    void Start(const PurchaseSettings& settings) override;
    void SetLogsAll(bool) override {}
    void ForgetCustomer() override {}
    void CollectAdServicesToken() override {}
    void SetAttributionId(const std::string& id) override;
    Task<LogInAnswer> LogIn(std::string userId) override;
    Task<OfferingAnswer> GetOffering() override;
    void SyncPurchases() override {}
    Task<PurchaseAnswer> Purchase(StorePackage package) override;
    Task<std::vector<PaidPackage>> GetUnfinished() override;
    void Finish(const std::string& payment) override;

    /// How many it has in its book, with those of earlier starts.
    static int PaymentCount();

private:
    static void NotePayment(const StorePackage& package, bool isRestored = false);
    Task<> PayLater(StorePackage package);

    TestCards& cards;
    StoreCustomerInfo customer;
};
