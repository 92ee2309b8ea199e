/*
 * Binds the two configuration assets and the kit's shared objects in the container, from which
 * Inject members such as PipwhistleMono's configs and remoteValues are filled. The three objects
 * are marked eager.
 */
#include "platform/assets/BindAsset.h"
#include "platform/injection/Installer.h"
#include "publishing/RemoteValues.h"
#include "publishing/SDKConfiguration.h"
#include "publishing/ads/AdManager.h"
#include "publishing/debug/DebugConsole.h"

INSTALLER(PublishingInstaller) {
    BindAsset<SDKConfiguration>(container, "PipwhistleConfigurations");
    BindAsset<PipwhistleRemoteConfigs>(container, "PipwhistleRemoteConfigs");
    container.Bind<DebugConsole>().New<DebugConsole>().Eager();
    container.Bind<RemoteValues>().New<RemoteValues>().Eager();
    container.Bind<Managers::IAdManager>().New<Managers::AdManager>().Eager();
}
