#pragma once
#include <vector>

#include "core/data/tables/rows/LiveEvents.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"

class CanvasGroup;
class ICurrencyFlyActionHandler;
class Image;
class Label;
namespace Events::Model {
class EventConfigurationSettings;
}

namespace Events::UI {

/// A challenge of the weekend, with what it gives and what it gives on top with the pass.
class WeekendItem final : public Component {
public:
    struct Reward {
        Ref<Image> icon;
        Ref<Label> amountLabel;
        Ref<CanvasGroup> canvasGroup, checkmarkCanvasGroup;  // one of them shows
        Ref<ICurrencyFlyActionHandler> flyHandler;
        FIELDS(icon, amountLabel, canvasGroup, checkmarkCanvasGroup, flyHandler)

        void OpenCheckmark(bool open) const;
    };
    Reward freeReward, passReward;
    Ref<Label> challengeLabel, progressLabel, carLabel;
    Ref<Image> progressBar;
    std::vector<Ref<Image>> eventImages;  // look like the event
    Ref<SceneObject> passLockObject;
    std::vector<Ref<SceneObject>> goldOutlineObjects, chestOutlineObjects;  // around rewards of that kind
    FIELDS(freeReward, passReward, challengeLabel, progressLabel, carLabel, progressBar, eventImages,
           passLockObject, goldOutlineObjects, chestOutlineObjects)

    void Initialize(const WeekendEventData& challenge, EventTypes country, bool passActive);
    /// The reward gives way to its mark. Comes back when that begins to show.
    static Task<> ShowAsTaken(const Reward& reward, CancelToken token);

private:
    Inject<Model::EventConfigurationSettings> settings{this};
};

}  // namespace Events::UI
