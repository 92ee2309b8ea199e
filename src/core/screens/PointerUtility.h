#pragma once
class SceneObject;

class PointerUtility {
public:
    /// The foremost part of the user interface under the first finger, or under the pressed mouse where that
    /// stands in for one. None without either.
    static SceneObject* GetUIObjectUnderPointer();
};
