#include "platform/assets/Template.h"

#include "platform/assets/ContentReader.h"
#include "platform/data/Registry.h"
#include "platform/objects/World.h"

REGISTER(Template)

namespace {
/// Where originals sleep. It belongs to no list of scenes, so that no search finds them.
Scene& Originals() {
    static Scene& scene = *new Scene("Originals");
    return scene;
}
}  // namespace

Template::~Template() {
    if (root) World::DestroyNow(root);
}

void Template::Read(const Json& content, DataReader& reader) {
    root = &static_cast<ContentReader&>(reader).BuildObject(content, Originals());
    if (!content.Find("name")) root->name = Name();
    std::vector<ContentPart> parts = ContentPart::ReadAll(Key());
    for (ContentPart& part : parts) part.reader.ExtendObject(part.content, *root);
    for (ContentPart& part : parts) {
        part.reader.FillComponents({root});
        part.reader.Report();
    }
}
