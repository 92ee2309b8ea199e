#pragma once
#include "platform/partners/standins/TestAdMediation.h"
#include "platform/partners/standins/TestAnalytics.h"
#include "platform/partners/standins/TestAttribution.h"
#include "platform/partners/standins/TestCards.h"
#include "platform/partners/standins/TestCrossPromotion.h"
#include "platform/partners/standins/TestEventSender.h"
#include "platform/partners/standins/TestPurchases.h"
#include "platform/partners/standins/TestSignIn.h"
#include "platform/partners/standins/TestSocial.h"

class Container;

/// Stand-ins for all outside services, which behave as the real ones do in test mode. Each always answers,
/// and a test can choose what: `partners.cards.Choose(TestPurchases::cancel)`,
/// `partners.mediation.rewarded.failingLoads = 2`.
struct TestPartners {
    TestCards cards;
    TestAdMediation mediation{cards};
    TestCrossPromotion crossPromotion{cards};
    TestPurchases purchases{cards};
    TestSignIn signIn{cards};
    TestReview review{cards};
    TestSocial social;
    TestAttribution attribution;
    TestGameAnalytics analytics;
    TestCrashReports crashReports;
    TestEventSender events;

    /// Makes them the game's services, where no installer binds a real one. They have to outlive the
    /// container's bindings.
    void Bind(Container& container);
};
