/*
 * Lays an image on a canvas of its own above the rest for as long as the shield lives.
 */
#include "core/screens/TouchShield.h"

#include "platform/objects/World.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Image.h"
#include "platform/ui/RectTransform.h"

TouchShield::TouchShield() {
    SceneObject& object = World::NewAsleep("TouchShield", World::ActiveScene());
    object.AddComponent<RectTransform>();
    object.AddComponent<Canvas>().sortingOrder = 29'000;  // only what answers is above it
    // Fully transparent, so the player still sees the screen beneath.
    object.AddComponent<Image>().SetColour({0, 0, 0, 0});
    World::Wake({&object});
    World::KeepForever(object);
    cover = &object;
}

TouchShield::~TouchShield() {
    // The object may have gone before the shield.
    if (cover) World::Destroy(cover);
}
