/*
 * Buys through a test store and follows each sale to its end: paid, revenue and success, or else
 * fail or dismiss. The fixture has one product that the store sells and one that it does not, and
 * its callbacks write into diary, which Buy returns and empties. reward->given is a running total,
 * so it shows a lost reward as well as a double one. Several tests let a payment show up late,
 * after a failure or even after a restart.
 */
#include <stdexcept>

#include "KitTest.h"
#include "core/data/rewards/Purchasable.h"
#include "platform/log/Log.h"
#include "platform/storage/Preferences.h"
#include "platform/tasks/Waits.h"

namespace {
struct Reward : PurchasableReward {
    void OnPurchaseComplete() override { given++; }
    int given = 0;
};

/// Breaks off its first answer of each kind.
struct BrokenStore : TestPurchases {
    using TestPurchases::TestPurchases;
    template <class T>
    static Task<T> BreakOff(bool& isBroken, Task<T> answer) {
        // Waits for the real answer before throwing: the store has done its part, which for a sale
        // means that it is paid, but the caller hears only the error.
        T whole = co_await answer;
        // The exchange clears the flag, so the next call of this kind goes through.
        if (std::exchange(isBroken, false)) throw std::runtime_error("No connection");
        co_return whole;
    }
    Task<LogInAnswer> LogIn(std::string id) override {
        // Thrown by the call itself, as this is no coroutine; the other two put the error into
        // their task.
        if (std::exchange(isLogInBroken, false)) throw std::runtime_error("No connection");
        return TestPurchases::LogIn(id);
    }
    Task<OfferingAnswer> GetOffering() override {
        return BreakOff(isOfferingBroken, TestPurchases::GetOffering());
    }
    Task<PurchaseAnswer> Purchase(StorePackage package) override {
        return BreakOff(isSaleBroken, TestPurchases::Purchase(package));
    }
    bool isLogInBroken = true, isOfferingBroken = true, isSaleBroken = true;
};
}  // namespace

class PurchaseTest : public KitTest {
protected:
    PurchaseTest() {
        // The same id as that of the package below, which is how the two find each other. The
        // other product gets no id here and is not on offer.
        product->PurchaseServiceID = "gold1";
        product->Reward = std::shared_ptr<PurchasableReward>(reward);
        partners.purchases.packages = {{"gold1", "store.gold1", 0.99f, "EUR"}};
        PipwhistleAPI::OnPurchaseRevenuePaidGlobal.Add(this, &PurchaseTest::Paid);
        PipwhistleAPI::CanGivePurchases.Add(this, &PurchaseTest::IsReady);
    }
    void Paid(const Purchasable& sold) { diary += "revenue:" + sold.PurchaseServiceID + " "; }
    bool IsReady() { return isReady; }
    void Open() {
        PipwhistleAPI::Delegates game = Game();
        game.GetPurchasables = [this] { return std::vector<Purchasable*>{product.get(), unknown.get()}; };
        StartKit(game);
        // Gives the store time to fetch its offers; a purchase before that fails.
        Play(3);
    }
    std::string Buy(Purchasable& wanted) {
        const auto note = [this](const char* word) {
            // Copies word, because the callback is called after note has returned.
            return [this, word] { diary += std::string(word) + " "; };
        };
        wanted.Purchase({note("paid"), note("success"), note("fail"), note("dismiss")});
        Play(3);
        // Also holds what was written since the last Buy, so a late revenue stands at the front of
        // the next result.
        return std::exchange(diary, "");
    }

    std::shared_ptr<Purchasable> product = std::make_shared<Purchasable>(),
                                 unknown = std::make_shared<Purchasable>();
    std::shared_ptr<Reward> reward = std::make_shared<Reward>();
    std::string diary;
    bool isReady = true;
};

TEST_F(PurchaseTest, EachEndIsTold) {
    EXPECT_EQ(Buy(*product), "fail ");  // the store is not open yet
    Open();
    EXPECT_EQ(product->StorePriceStringWithCurrency(), "EUR 0.99");
    EXPECT_EQ(Buy(*unknown), "fail ");
    for (const auto& [button, ending] :
         {std::pair(TestPurchases::cancel, "dismiss "), {TestPurchases::fail, "fail "}}) {
        // A choice serves one purchase. The last Buy below makes none and is paid.
        partners.cards.Choose(button);
        EXPECT_EQ(Buy(*product), ending);
        EXPECT_EQ(reward->given, 0);
    }
    EXPECT_EQ(Buy(*product), "paid revenue:gold1 success ");
    EXPECT_EQ(reward->given, 1);
}

TEST_F(PurchaseTest, AStoreThatThrowsHasFailedAndGivesWhatWasPaid) {
    BrokenStore store(partners.cards);
    store.packages = partners.purchases.packages;
    container.Bind<IPurchases>().To(store);
    Open();
    // Long enough to get over the broken log-in and the broken offering, so that only the sale
    // still throws.
    Play(400);
    store.emptyUntil = Clock::RealTime() + 30;
    EXPECT_EQ(Buy(*product), "fail ");
    Play(60);
    // The first revenue belongs to the sale that seemed to fail and was found once the store was
    // no longer empty. The rest is the new sale.
    EXPECT_EQ(Buy(*product), "revenue:gold1 paid revenue:gold1 success ");
    // More time must not give either payment again: the total stays at 2.
    Play(300);
    EXPECT_EQ(reward->given, 2);
}

TEST_F(PurchaseTest, WhatIsPaidIsGivenWhateverAnalyticsDo) {
    struct : TestGameAnalytics {
        void TrackPurchase(const std::string&, int, const std::string&, const std::string&,
                           const std::string&) override {
            throw std::runtime_error("No analytics");
        }
    } broken;
    container.Bind<IGameAnalytics>().To(broken);
    Open();
    LogCapture log;
    // The error is logged and goes no further, so the diary reads as for any good sale.
    EXPECT_EQ(Buy(*product), "paid revenue:gold1 success ");
    EXPECT_EQ(log.Count("No analytics", LogLevel::Error), 1);
}

TEST_F(PurchaseTest, ServicesLearnWhatWasSold) {
    product->IsSubscription = product->HasMMPEvent = true;
    product->MMPEvent = "zqaa01";
    Open();
    Buy(*product);
    EXPECT_EQ(WhoHeard("gold1"), "store cross-promotion analytics mediation ");
    // The price of 0.99 is told as 99 cents.
    EXPECT_EQ(PartnerLog::Count("cents=99 category=non-sub"), 1);
    EXPECT_EQ(WhoHeard("subscribe"), "mediation ");
    EXPECT_EQ(WhoHeard("event zqaa01"), "attribution ");
}

TEST_F(PurchaseTest, WhatIsPaidIsGivenWhateverTheScreenDoes) {
    Open();
    LogCapture log;
    // The other three callbacks stay empty, which a purchase has to accept.
    product->Purchase({.onSuccess = [] { throw std::runtime_error("The shop is gone"); }});
    Play(3);
    EXPECT_EQ(log.Count("The shop is gone", LogLevel::Error), 1);
    EXPECT_EQ(reward->given, 1);
}

TEST_F(PurchaseTest, ALatePaymentIsGivenOnceAndOneForWhatIsOwnedAtOnce) {
    Open();
    partners.cards.Choose(TestPurchases::payLater);
    EXPECT_EQ(Buy(*product), "fail ");
    EXPECT_EQ(reward->given, 0);
    Play(6);
    EXPECT_EQ(reward->given, 1);
    partners.cards.Choose(TestPurchases::owned);
    // The leading revenue comes from the late payment during Play(6). The purchase of what is
    // owned then reports fail, yet its reward is given and its revenue told.
    EXPECT_EQ(Buy(*product), "revenue:gold1 fail revenue:gold1 ");
    EXPECT_EQ(reward->given, 2);
    product->PurchaseServicePackage->category = ProductCategory::Subscription;  // restored, not paid again
    partners.cards.Choose(TestPurchases::owned);
    EXPECT_EQ(Buy(*product), "fail ");
    EXPECT_EQ(reward->given, 3);
}

TEST_F(PurchaseTest, TheStoresBookGoesOnFromThatOfAnOldSave) {
    // One payment is already made and marked as given. If the store counted from 1 again, the new
    // sale would bear the marked name and given would stay 0.
    Preferences::Set("TestStorePaymentNumber", 1);
    Preferences::Set("GivenPaymenttest-1", 1);
    Open();
    Buy(*product);
    EXPECT_EQ(reward->given, 1);
}

TEST_F(PurchaseTest, APaymentWaitsUntilTheGameCanTakeIt) {
    isReady = false;
    Open();
    EXPECT_EQ(Buy(*product), "paid ");
    EXPECT_EQ(reward->given, 0);
    isReady = true;
    // Readiness is asked again while frames run, so the payment needs neither a restart nor
    // another purchase.
    Play(1);
    EXPECT_EQ(reward->given, 1);
}

TEST_F(PurchaseTest, WhatTheStoreListsLateIsGivenInTheSameRun) {
    Open();
    int bought = 0;
    for (double TestPurchases::*late : {&TestPurchases::silentUntil, &TestPurchases::emptyUntil}) {
        for (const double seconds : {40, 300}) {
            // The two purchases play 3 seconds each, so Play(seconds - 10) ends 4 seconds before
            // the store recovers and Play(70) ends 66 after. For 40 that is at 36 and at 106.
            partners.purchases.*late = Clock::RealTime() + seconds;
            EXPECT_EQ(Buy(*product), "paid ");
            EXPECT_EQ(Buy(*product), "paid ");  // he thinks that it went wrong
            Play(seconds - 10);
            EXPECT_EQ(reward->given, bought);
            Play(70);
            EXPECT_EQ(reward->given, bought += 2);
            EXPECT_EQ(std::exchange(diary, ""), "revenue:gold1 revenue:gold1 success success ");
        }
    }
    for (double TestPurchases::*late : {&TestPurchases::silentUntil, &TestPurchases::emptyUntil}) {
        partners.purchases.*late = Clock::RealTime() + 300;
        Buy(*product);
        // Paid but not yet given. The store is part of partners and still knows the payment after
        // the restart. With 3 + 3 + 280 seconds it is not yet 300, and 90 more go past it.
        End();  // the game is killed
        Begin();
        Open();
        Play(280);
        EXPECT_EQ(reward->given, bought);
        Play(90);
        EXPECT_EQ(reward->given, ++bought);
    }
}

TEST_F(PurchaseTest, ALatePaymentIsNotTakenForTheOneThatHeIsAskedAbout) {
    Open();
    partners.purchases.emptyUntil = Clock::RealTime() + 300;
    EXPECT_EQ(Buy(*product), "paid ");
    partners.purchases.emptyUntil = 0;
    // Tells the kit that the store has news. The older payment must end with its own revenue and
    // success before the new sale says paid.
    partners.purchases.OnCustomerChanged({});
    EXPECT_EQ(Buy(*product), "revenue:gold1 success paid revenue:gold1 success ");
}

TEST_F(PurchaseTest, TheStoreIsAskedAgainWhenItFails) {
    partners.purchases.failingAnswers = 2;
    Open();
    EXPECT_TRUE(PipwhistleAPI::IsInitialized());
    EXPECT_FALSE(product->OfferFetchedSuccessfully());
    // Both failures are overcome within these 8 seconds; the 3 that Open played were not enough.
    Play(2 + 4 + 2);
    EXPECT_TRUE(product->OfferFetchedSuccessfully());
}

TEST_F(PurchaseTest, PretendedDiscounts) {
    Open();
    product->PurchaseServicePackage->price = 4.99f;
    // A pretended 50 percent gives 9.98, half of which is the real 4.99. For 100 and 150 there is
    // no such price, so the real one is shown.
    const std::tuple<bool, float, const char*> cases[] = {
        {false, 50, "EUR 4.99"}, {true, 50, "EUR 9.98"}, {true, 100, "EUR 4.99"}, {true, 150, "EUR 4.99"}};
    for (const auto& [has, percentage, text] : cases) {
        product->HasFakeDiscountPercentage = has;
        product->FakeDiscountPercentage = percentage;
        EXPECT_EQ(product->GetFakePrice(), text);
    }
}
