#pragma once
class Component;
class SceneObject;

/// Makes a screen work before anybody lays it out: an unset reference of a component to something below it
/// takes what is named after the member. If there is nothing, and it is a widget, a scene object or a
/// rectangle, a new one of that kind goes into the column. Call it before the object wakes.
void AddMissingWidgets(Component& component, SceneObject& column);
