#include "platform/partners/TestPartners.h"

#include "platform/injection/Container.h"

void TestPartners::Bind(Container& container) {
    container.Bind<IAdMediation>().To(mediation).StandIn();
    container.Bind<ICrossPromotion>().To(crossPromotion).StandIn();
    container.Bind<IPurchases>().To(purchases).StandIn();
    container.Bind<TestCards>().To(cards);  // for tests that choose the answers
    container.Bind<ISignIn>().To(signIn).StandIn();
    container.Bind<IReview>().To(review).StandIn();
    container.Bind<ISocial>().To(social).StandIn();
    container.Bind<IAttribution>().To(attribution).StandIn();
    container.Bind<IGameAnalytics>().To(analytics).StandIn();
    container.Bind<ICrashReports>().To(crashReports).StandIn();
    container.Bind<IEventSender>().To(events).StandIn();
}
