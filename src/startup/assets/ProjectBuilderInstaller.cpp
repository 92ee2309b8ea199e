/*
 * Loads the template, copies its root and binds the ProjectBuilder found on that copy to the
 * container. A missing template and a missing component end in the same exception, before anything
 * is bound.
 */
#include "startup/assets/ProjectBuilderInstaller.h"

#include <stdexcept>

#include "platform/assets/Assets.h"
#include "platform/assets/Template.h"
#include "platform/injection/Container.h"
#include "startup/assets/ProjectBuilder.h"

namespace MarigroveAPI::Scripts::Utils {

void ProjectBuilderInstaller::InstallBindings(Container& container) {
    const auto original = ::Assets::Load<Template>("assets/ProjectBuilder");
    auto* builder = original ? Copy(original->Root()).GetComponent<ProjectBuilder>() : nullptr;
    if (!builder) throw std::runtime_error("The game's assets are missing");
    container.Bind<ProjectBuilder>().To(*builder);
}

}  // namespace MarigroveAPI::Scripts::Utils
