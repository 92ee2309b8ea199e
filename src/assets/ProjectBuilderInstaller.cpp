/*
 * Loads the library's template, copies it and binds the copy's component; a missing template and
 * one without the component end in the same error.
 */
#include <stdexcept>

#include "assets/ProjectBuilder.h"
#include "platform/assets/Assets.h"
#include "platform/assets/Template.h"
#include "platform/injection/Installer.h"

/// Makes the asset library, which then serves the whole program.
INSTALLER(ProjectBuilderInstaller) {
    const auto original = ::Assets::Load<Template>("assets/ProjectBuilder");
    auto* builder = original ? Copy(original->Root()).GetComponent<ProjectBuilder>() : nullptr;
    if (!builder) throw std::runtime_error("The game's assets are missing");
    container.Bind<ProjectBuilder>().To(*builder);
}
