#pragma once
class Component;

/// Makes a screen work before anybody lays it out: gives each unset reference of a component to a widget, a
/// scene object or a rectangle a new child of that kind, named after the member, in a column that fills the
/// component's object. References to the game's other components stay unset. Call it before the object wakes.
void AddMissingWidgets(Component& component);
