#include "startup/assets/ProjectBuilderInstaller.h"

#include <stdexcept>

#include "core/interfaces/IObjectPools.h"
#include "platform/assets/Assets.h"
#include "platform/assets/Template.h"
#include "platform/injection/Container.h"
#include "startup/assets/ProjectBuilder.h"

namespace MarigroveAPI::Scripts::Utils {

namespace {
struct ObjectPools : Interfaces::IObjectPools {
    SceneObject& GetObjectFromPool(std::string_view key) override {
        return ProjectBuilder::GetObjectFromPool(key);
    }
    void ReleaseObjectToPool(SceneObject& object) override { ProjectBuilder::ReleaseObjectToPool(object); }
    void ClearAllPools() override { ProjectBuilder::ClearAllPools(); }
};
}  // namespace

void ProjectBuilderInstaller::InstallBindings(Container& container) {
    const auto original = ::Assets::Load<Template>("assets/ProjectBuilder");
    auto* builder = original ? Copy(original->Root()).GetComponent<ProjectBuilder>() : nullptr;
    if (!builder) throw std::runtime_error("The game's assets are missing");
    container.Bind<ProjectBuilder>().To(*builder);
    container.Bind<Interfaces::IObjectPools>().New<ObjectPools>();
}

}  // namespace MarigroveAPI::Scripts::Utils
