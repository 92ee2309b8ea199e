#pragma once
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "platform/data/DataReader.h"

class Component;
class Scene;
class SceneObject;

/// A content file on its way into the game: knows assets by key, and builds scene objects.
///
///     { "name": "Car", "position": [0, 0, 5],
///       "components": [ { "type": "Spinner", "speed": 3, "wheel": "Wheel" } ],
///       "children": [ { "name": "Wheel", "template": "cars/Wheel" } ] }
///
/// A reference to a scene object or component is the object's path, looked for below the component's own
/// object first, then below each object above it, then among the roots. In what comes from a template, a
/// component or child that is there already is changed, others are added; a child's name can be a path,
/// "Panel/Title". `"widgets": "auto"` finds or makes the widgets that the named components still lack, or
/// `"widgets": "Panel"`, to make them there.
class ContentReader : public DataReader {
public:
    using DataReader::DataReader;

    /// Builds objects asleep, without the values of their components.
    void BuildObjects(const Json& list, Scene& scene, std::vector<SceneObject*>& roots);
    /// Reads the values of the components, once all objects stand that they may refer to.
    void FillComponents(const std::vector<SceneObject*>& roots);
    /// An object with its values.
    SceneObject& BuildObject(const Json& from, Scene& scene);
    /// Changes an object and adds to it, without values as yet.
    void ExtendObject(const Json& from, SceneObject& object);
    /// Logs what was wrong.
    void Report() const;

private:
    void ReadReference(const Json& from, const Type& type, void* to) override;
    void ReadAsset(const Json& from, const Type& type, void* to) override;

    SceneObject& Build(const Json& from, Scene& scene, SceneObject* parent);
    Component* FindOrAddComponent(const Json& from, SceneObject& object, std::vector<Component*>& taken);
    SceneObject* Resolve(std::string_view path) const;

    std::vector<std::pair<const Json*, Component*>> unfilled;
    std::vector<std::pair<Component*, SceneObject*>> lacking;  // wait for missing widgets, and where
    const std::vector<SceneObject*>* among = nullptr;          // the roots, while components are filled
    const SceneObject* asker = nullptr;                        // whose component is filled now
};

/// A content file that makes something together with others.
struct ContentPart {
    Json content;
    ContentReader reader;

    /// All files of a folder, in the order of their names.
    static std::vector<ContentPart> ReadAll(const std::string& folder);
};
