#pragma once
#include "platform/assets/Asset.h"
#include "platform/objects/Copy.h"

/// An object with its components and children, ready to be copied into a scene:
///
///     { "type": "Template", "components": [ ... ], "children": [ ... ] }
///
/// Its own object never wakes. `Copy(taxi->Root())` makes a taxi. What lies in a folder of its name, such as
/// `Taxi/Sign.json`, adds components and children to the same object: each part of the game can have a file.
class Template : public Asset {
public:
    ~Template() override;
    SceneObject& Root() const { return *root; }
    /// Not yet while it is being read.
    bool IsWhole() const { return root; }

private:
    void Read(const Json& content, DataReader& reader) override;
    SceneObject* root = nullptr;
};
