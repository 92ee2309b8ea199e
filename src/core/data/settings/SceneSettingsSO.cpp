#include "platform/assets/Asset.h"
#include "platform/data/Registry.h"

namespace Scriptables {

/// The settings of a scene, of which there are none yet.
class SceneSettingsSO : public Asset {};

REGISTER(SceneSettingsSO)  // spare

}  // namespace Scriptables
