/*
 * Turns parsed content into scene objects in two passes. The first finds or makes objects and
 * components, asleep, and queues each component with its JSON; the second reads the values, once
 * every object that a path may name is there. Paths are resolved from the object whose component
 * is being filled, which is known only during the second pass. The queue points into the JSON, so
 * the content has to outlive FillComponents. Mistakes are noted with their place, and reading goes
 * on.
 */
#include "platform/assets/ContentReader.h"

#include <algorithm>

#include "platform/assets/Assets.h"
#include "platform/assets/Template.h"
#include "platform/data/Registry.h"
#include "platform/data/TypeName.h"
#include "platform/log/Log.h"
#include "platform/objects/Copy.h"
#include "platform/objects/World.h"
#include "platform/ui/AutoWidgets.h"

namespace {
/// What an object in a content file can say of itself.
struct ObjectFields {
    // ExtendObject sets these members by position, so their order here and there must agree.
    std::string name = "Object";
    std::string tag;
    int layer = 0;
    bool active = true;
    glm::vec3 position{0};
    glm::quat rotation{1, 0, 0, 0};
    glm::vec3 scale{1};
    FIELDS(name, tag, layer, active, position, rotation, scale)
};
}  // namespace

void ContentReader::Report() const {
    for (const std::string& error : errors) Log::Error("{}", error);
}

void ContentReader::BuildObjects(const Json& list, Scene& scene, std::vector<SceneObject*>& roots) {
    if (list.kind != Json::Kind::List) NoteUnexpected(list, "a list of objects");
    for (const Json& object : list.Items()) roots.push_back(&Build(object, scene, nullptr));
}

SceneObject& ContentReader::BuildObject(const Json& from, Scene& scene) {
    SceneObject& root = Build(from, scene, nullptr);
    // This object is the only root offered, so its paths can't lead to other objects of the scene.
    FillComponents({&root});
    return root;
}

// Picks the object that the entry describes: a child already there under that name, else a copy of
// the template, else an empty object. For a child that is found, "template" is not looked at.
// Roots have no parent to search and are therefore made anew.
SceneObject& ContentReader::Build(const Json& from, Scene& scene, SceneObject* parent) {
    const Json* name = from.Find("name");
    const std::string path = name && name->AsText() ? *name->AsText() : "";
    SceneObject* object = parent ? parent->Find(path) : nullptr;
    // When "Panel/Title" isn't there yet, "Panel" is looked up and becomes the parent of the new
    // object. If that is missing too, the mistake is noted and the object goes under the original
    // parent.
    if (const size_t slash = path.rfind('/'); parent && !object && slash != path.npos) {
        SceneObject* above = parent->Find(path.substr(0, slash));
        if (!above) NoteUnexpected(*name, "a name, after the path of an object that is there");
        if (above) parent = above;
    }
    if (const Json* key = from.Find("template"); key && !object) {
        const std::string* text = key->AsText();
        const auto original = text ? Assets::Load<Template>(*text) : nullptr;
        if (original && !original->IsWhole()) {
            Note(*key, "the template " + *text + " contains itself");
        } else if (original) {
            object = &CopyAsleep(original->Root(), scene, parent);
        } else {
            NoteUnexpected(*key, "the key of a template");
        }
    }
    // Also reached when the template failed, so that the entry's children and components still
    // have an object to belong to.
    if (!object) object = &World::NewAsleep("Object", scene, parent);
    ExtendObject(from, *object);
    return *object;
}

void ContentReader::ExtendObject(const Json& from, SceneObject& object) {
    // Starting from the object's present values lets those from a template stand wherever the file
    // names none.
    ObjectFields fields{object.name,
                        object.tag,
                        object.layer,
                        object.IsActiveSelf(),
                        object.transform.LocalPosition(),
                        object.transform.LocalRotation(),
                        object.transform.LocalScale()};
    // The keys listed here are no fields of the object; Build and the code below deal with them.
    ReadFields(from, FieldsOf<ObjectFields>(&fields), &fields,
               {"type", "template", "components", "children", "widgets"});
    // "Panel/Title" leaves "Title". Without a slash, rfind gives npos, and adding one wraps to 0,
    // which keeps the whole name.
    object.name = fields.name.substr(fields.name.rfind('/') + 1);
    object.tag = fields.tag;
    object.layer = fields.layer;
    object.SetActive(fields.active);
    object.transform.SetLocalPosition(fields.position);
    object.transform.SetLocalRotation(fields.rotation);
    object.transform.SetLocalScale(fields.scale);

    // Components that entries of this object have already claimed, so that two entries of one
    // class never end up at the same component.
    std::vector<Component*> named;
    if (const Json* components = from.Find("components")) {
        for (const Json& entry : components->Items()) {
            if (Component* component = FindOrAddComponent(entry, object, named)) {
                unfilled.emplace_back(&entry, component);
            }
        }
    }
    if (const Json* children = from.Find("children")) {
        for (const Json& child : children->Items()) Build(child, object.GetScene(), &object);
    }
    // Comes after the children, because the path may name one that was built just now.
    if (const Json* widgets = from.Find("widgets")) {
        const std::string* where = widgets->AsText();
        SceneObject* column = !where ? nullptr : *where == "auto" ? &object : object.Find(*where);
        if (!column) return NoteUnexpected(*widgets, "\"auto\" or the path of a child");
        for (Component* component : named) lacking.emplace_back(component, column);
    }
}

// Matches by exact class, not by base class. If a template brings one Spinner and the file lists
// two, the first entry changes the existing one and the second adds another.
Component* ContentReader::FindOrAddComponent(const Json& from, SceneObject& object,
                                             std::vector<Component*>& taken) {
    const Json* type = from.Find("type");
    const ClassInfo* info = type && type->AsText() ? Registry::Find(*type->AsText()) : nullptr;
    for (Component* component : object.Components()) {
        const bool isFree = std::find(taken.begin(), taken.end(), component) == taken.end();
        if (isFree && info && Registry::Find(typeid(*component)) == info)
            return taken.emplace_back(component);
    }
    std::unique_ptr<Described> made = Make(from);
    auto* component = dynamic_cast<Component*>(made.get());
    if (!component) {
        if (made) NoteUnexpected(*type, "the name of a component");
        return nullptr;
    }
    // The object owns the component from here on, so the unique_ptr must not delete it.
    static_cast<void>(made.release());
    object.Attach(*component);
    return taken.emplace_back(component);
}

void ContentReader::FillComponents(const std::vector<SceneObject*>& roots) {
    // Points to the caller's list, which may be a temporary as in BuildObject, and so is cleared
    // again before returning.
    among = &roots;
    // Taking the queue out leaves it empty, so a later call doesn't fill the same components
    // again.
    for (const auto& [from, component] : std::exchange(unfilled, {})) {
        asker = &component->Object();
        // Goes through SetEnabled rather than a described field, which is why ReadObject is told
        // to pass over the key.
        if (const Json* value = from->Find("enabled")) {
            bool enabled = true;
            Read(*value, enabled);
            component->SetEnabled(enabled);
        }
        ReadObject(*from, *component, {"type", "enabled"});
    }
    asker = nullptr;
    among = nullptr;
    // Only now is it known which widgets the file has named itself; any earlier, those would seem
    // to be missing.
    for (const auto& [component, column] : std::exchange(lacking, {})) AddMissingWidgets(*component, *column);
}

// The nearest match wins. "Wheel", asked for by a component of Car, is sought below Car, then
// below each object above it, and last as a root of that name. For "Car/Wheel" the last step takes
// a root called Car and looks for Wheel below it; if it has none, the search goes on with the next
// root of the same name.
SceneObject* ContentReader::Resolve(std::string_view path) const {
    if (path == ".") return const_cast<SceneObject*>(asker);
    for (const SceneObject* above = asker; above; above = above->Parent()) {
        if (SceneObject* found = above->Find(path)) return found;
    }
    const size_t slash = path.find('/');
    for (SceneObject* root : *among) {
        if (root->name != path.substr(0, slash)) continue;
        if (SceneObject* found = slash == path.npos ? root : root->Find(path.substr(slash + 1))) return found;
    }
    return nullptr;
}

void ContentReader::ReadReference(const Json& from, const Type& type, void* to) {
    // An explicit null clears the reference, even one that a template had set.
    if (from.IsNull()) return void(type.pointer->set(to, nullptr));
    const std::string* path = from.AsText();
    SceneObject* object = path ? Resolve(*path) : nullptr;
    if (!object) return NoteUnexpected(from, "the path of a scene object");
    if (!PointAt(*type.pointer, to, *object))
        Note(from, object->name + " has no " + TypeName(*type.pointer->target));
}

void ContentReader::ReadAsset(const Json& from, const Type& type, void* to) {
    const std::string* key = from.AsText();
    if (!key && from.kind != Json::Kind::Object) return NoteUnexpected(from, "the key of an asset");
    // A text is the key of a shared asset, while an object is an asset of its own, written in
    // place.
    const std::shared_ptr<Asset> asset = key ? Assets::Load(*key) : Assets::Read(from, *this);
    if (!asset && !key) return;  // noted
    if (!asset) return Note(from, "there is no asset \"" + *key + '"');
    // The setter refuses an asset of another class, and an AssetRef then keeps what it held
    // before.
    if (!type.pointer->set(to, asset.get()))
        Note(from, asset->Key() + " is no " + TypeName(*type.pointer->target));
}

// A file that can't be read or parsed is logged by ReadFile and left out, without holding up the
// others. Each part gets its own reader, so its messages name the right file.
std::vector<ContentPart> ContentPart::ReadAll(const std::string& folder) {
    std::vector<ContentPart> parts;
    for (const std::string& key : Assets::List(folder)) {
        if (std::optional<Json> content = Assets::ReadFile(key + ".json"))
            parts.emplace_back(std::move(*content), ContentReader(key + ".json"));
    }
    return parts;
}
