#include "platform/partners/TestPartners.h"

#include "platform/injection/Container.h"

void TestPartners::Bind(Container& container) {
    container.Bind<IAdMediation>().To(mediation);
    container.Bind<ICrossPromotion>().To(crossPromotion);
    container.Bind<IPurchases>().To(purchases);
    container.Bind<TestCards>().To(cards);  // for tests that choose the answers
    container.Bind<ISignIn>().To(signIn);
    container.Bind<IReview>().To(review);
    container.Bind<ISocial>().To(social);
    container.Bind<IAttribution>().To(attribution);
    container.Bind<IGameAnalytics>().To(analytics);
    container.Bind<ICrashReports>().To(crashReports);
    container.Bind<IEventSender>().To(events);
}
