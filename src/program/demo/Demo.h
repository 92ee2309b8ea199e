#pragma once
#include "platform/motion/SplineFollower.h"
#include "platform/ui/Button.h"
#include "platform/ui/Label.h"

/// Drives a follower along its path. Held, the car goes faster.
class DemoDriver : public Component {
public:
    Ref<SplineFollower> car;
    float cruiseSpeed = 18;  // metres per second
    float topSpeed = 45;
    float acceleration = 12;
    Ref<Label> speedLabel;
    FIELDS(car, cruiseSpeed, topSpeed, acceleration, speedLabel)

private:
    void OnFrame() override;
    float speed = 0;
    int shown = -1;
};

/// Follows its target from behind.
class DemoChase : public Component {
public:
    Ref<SceneObject> target;
    glm::vec3 seat{0, 3.4f, -8};  // from the target
    float stiffness = 5;
    FIELDS(target, seat, stiffness)

private:
    void OnLateFrame() override;
    bool placed = false;
};

/// Plants copies of a template on both sides of a path.
class DemoAlley : public Component {
public:
    Ref<SplinePath> path;
    Ref<SceneObject> tree;
    float spacing = 18;
    float distance = 10;  // from the middle of the road
    FIELDS(path, tree, spacing, distance)

private:
    void OnCreated() override;
};

/// Counts the taps on a button.
class DemoCounter : public Component {
public:
    Ref<Button> button;
    Ref<Label> label;
    FIELDS(button, label)

private:
    void OnEnabled() override { Listen(button->onClick, &DemoCounter::Count); }
    void Count();
    int taps = 0;
};
