/*
 * Completes a tutorial after its fields are read: a missing save key becomes the name of its type,
 * and messages and actions are checked to be equally many.
 */
#include "tutorials/TutorialDataSO.h"

#include "core/data/tables/ContentCheck.h"
#include "platform/data/Registry.h"

namespace Tutorial::Scriptables {

REGISTER(TutorialDataSO)

void TutorialDataSO::Read(const Json& content, DataReader& reader) {
    Asset::Read(content, reader);
    if (SaveKey.empty()) SaveKey = NameOf(TutorialType);
    const ContentCheck check(content, reader);
    check.That(MessageActions.size() == TutorialMessages.size(), "MessageActions",
               "every message has an action");
}

}  // namespace Tutorial::Scriptables
