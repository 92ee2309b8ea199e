#pragma once
#include <optional>
#include <string>
#include <vector>

#include "platform/data/Enum.h"
#include "platform/data/Fields.h"
#include "platform/events/Event.h"
#include "platform/tasks/Task.h"

struct PurchaseSettings {
    std::string apiKey;
    std::string userId;
    std::string storageName;
    bool usesAlternateStore = false;
    bool syncsByItself = true;
    bool isCompletedByGame = false;  // else by the service
};

ENUM(ProductCategory, NonSubscription, Subscription, Unknown)

/// Something that the store sells, and the name under which the game offers it.
struct StorePackage {
    std::string identifier;
    std::string product;  // as the store calls it
    float price = 0;
    std::string currency;  // "EUR"
    ProductCategory category = ProductCategory::NonSubscription;
    FIELDS(identifier, product, price, currency, category)
};

struct PurchaseError {
    int code = 0;
    std::string readableCode;
    std::string message;
    std::string underlyingMessage;
};

struct StoreCustomerInfo {
    std::string userId;
};

struct LogInAnswer {
    std::optional<PurchaseError> error;
    std::optional<StoreCustomerInfo> customer;
    bool isNew = false;
};
struct OfferingAnswer {
    std::optional<PurchaseError> error;
    std::optional<std::vector<StorePackage>> packages;  // none when nothing is on offer now
};
struct PurchaseAnswer {
    bool wasCancelled = false;
    std::optional<PurchaseError> error;
    std::optional<StoreCustomerInfo> customer;
};

/// What the player has paid for, until the game says that he has it.
struct PaidPackage {
    std::string payment;      // its number at the store
    std::string package;      // `StorePackage::identifier`
    bool isRestored = false;  // a subscription that he had already, on another device
    FIELDS(payment, package, isRestored)
    SAVED_AS("PaidPackage")
};

/// Sells products through the device's store. A sale ends in two steps, so that nothing which is paid for
/// gets lost: the store lists it as unfinished, also after a restart, until the game has given it and
/// finishes it.
class IPurchases {
public:
    virtual ~IPurchases() = default;
    virtual void Start(const PurchaseSettings& settings) = 0;
    virtual void SetLogsAll(bool all) = 0;
    virtual void ForgetCustomer() = 0;  // what it has kept of it
    virtual void CollectAdServicesToken() = 0;
    virtual void SetAttributionId(const std::string& id) = 0;

    virtual Task<LogInAnswer> LogIn(std::string userId) = 0;
    virtual Task<OfferingAnswer> GetOffering() = 0;
    virtual void SyncPurchases() = 0;
    virtual Task<PurchaseAnswer> Purchase(StorePackage package) = 0;
    /// Also what was paid later, and subscriptions that this device doesn't know yet, but no renewals: a
    /// member stays one.
    virtual Task<std::vector<PaidPackage>> GetUnfinished() = 0;
    virtual void Finish(const std::string& payment) = 0;

    /// After a log-in, and whenever something of it changes: a late payment has arrived.
    Event<const StoreCustomerInfo&> OnCustomerChanged;
};
