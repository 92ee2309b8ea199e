/*
 * Fills a component's unset references before anybody has laid out its screen. `AddMissingWidgets`
 * walks the registered fields: for an unset reference it first looks for an object named after the
 * field, and failing that builds a widget in a column on the given object and stores its address
 * in the field. `FindBelow` does the search, `MakeWidget` settles the class, and `MakeColumn`
 * prepares the parent.
 */
#include "platform/ui/AutoWidgets.h"

#include "platform/data/Registry.h"
#include "platform/objects/World.h"
#include "platform/ui/Button.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/LayoutElement.h"
#include "platform/ui/LayoutGroups.h"
#include "platform/ui/RectTransform.h"
#include "platform/ui/ScrollView.h"
#include "platform/ui/Style.h"

namespace {
template <class T>
T& Attach(SceneObject& object) {
    auto* component = new T;
    object.Attach(*component);
    return *component;
}

/// What already stands on the object keeps its place; only what follows goes into the column.
void MakeColumn(SceneObject& object) {
    // The group added at the end doubles as the mark that this has run. Without this return, a
    // second new widget would find the first one among the children and take it out of the layout.
    if (object.GetComponent<LayoutGroup>()) return;
    for (SceneObject* child : object.Children()) {
        if (RectTransform::Of(*child)) Attach<LayoutElement>(*child).ignoreLayout = true;
    }
    if (!RectTransform::Of(object)) Attach<RectTransform>(object).Fill();
    if (!object.GetComponent<Graphic>()) {
        auto& ground = Attach<Image>(object);  // text has to be readable on any scene
        ground.SetSprite(Style::ground);
        ground.raycastTarget = false;
    }
    auto& column = Attach<VerticalLayoutGroup>(object);
    column.padding = {2 * Style::gap, 2 * Style::gap, 2 * Style::gap, 2 * Style::gap};
    column.spacing = Style::gap;
    column.expandWidth = true;
}

/// A component of the class that a reference asks for; none if that is no widget.
Component* MakeWidget(const std::type_info& target) {
    // `Graphic` has a pure `Paint` and cannot be made itself, so an image serves for it.
    if (target == typeid(Graphic)) return new Image;
    if (target == typeid(Selectable)) return new Button;
    if (target == typeid(Component)) return nullptr;
    const ClassInfo* info = Registry::Find(target);
    if (!info) return nullptr;
    // The class is known only at run time, so an instance is made to test its bases; one that fits
    // none is deleted again.
    Described* made = info->make();
    if (dynamic_cast<Graphic*>(made) || dynamic_cast<Selectable*>(made) || dynamic_cast<ScrollView*>(made) ||
        dynamic_cast<RectTransform*>(made) || dynamic_cast<CanvasGroup*>(made))
        return static_cast<Component*>(made);
    delete made;
    return nullptr;
}

// Goes depth first: with children A and Title, a Title inside A is found before the one beside A.
// The object itself is not tested.
SceneObject* FindBelow(const SceneObject& object, std::string_view name) {
    for (SceneObject* child : object.Children()) {
        if (child->name == name) return child;
        if (SceneObject* found = FindBelow(*child, name)) return found;
    }
    return nullptr;
}

/// A plain thing to see for what has no look of its own.
void AddPlate(SceneObject& object, std::string_view words) {
    Attach<Image>(object).SetSprite(Style::panel);
    Label& label = Attach<Label>(object);
    label.SetText(words);
    label.SetColour(Style::quietText);
    label.autoSize = true;
}
}  // namespace

void AddMissingWidgets(Component& component, SceneObject& object) {
    const auto [start, fields] = Registry::Open(component);
    for (const Field& field : fields) {
        if (field.type->kind != Type::Kind::Reference) continue;
        void* const member = field.In(start);
        const PointerAccess& pointer = *field.type->pointer;
        if (pointer.get(member)) continue;
        SceneObject* present = FindBelow(component.Object(), field.name);
        if (present && PointAt(pointer, member, *present)) continue;
        const bool wantsObject = *pointer.target == typeid(SceneObject);
        Component* widget = wantsObject ? nullptr : MakeWidget(*pointer.target);
        if (!widget && !wantsObject) continue;

        // The column comes only here, so a component with nothing to add leaves the object as it
        // was.
        MakeColumn(object);
        SceneObject& child = World::NewAsleep(std::string(field.name), object.GetScene(), &object);
        if (widget) child.Attach(*widget);
        const std::string words = Style::WordsOf(field.name);
        if (auto* label = dynamic_cast<Label*>(widget)) {
            label->SetText(words);
            label->autoSize = true;
        } else if (auto* image = dynamic_cast<Image*>(widget)) {
            image->SetSprite(Style::picture);
        } else if (!dynamic_cast<Selectable*>(widget) && !dynamic_cast<ScrollView*>(widget)) {
            // Reached by scene objects, rectangles and canvas groups, and by graphics other than
            // labels and images.
            AddPlate(child, words);
        }
        auto& element = Attach<LayoutElement>(child);
        element.min = {0, 24};
        // `LayoutElement` skips negative values, so -1 leaves the width to the other measures.
        element.preferred = {
            -1, widget && dynamic_cast<ScrollView*>(widget) ? 4 * Style::rowHeight : Style::rowHeight};
        pointer.set(member, wantsObject ? static_cast<Described*>(&child) : widget);
    }
}
