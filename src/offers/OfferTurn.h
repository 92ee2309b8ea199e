#pragma once
#include "platform/memory/PerGame.h"
#include "platform/objects/Component.h"

/// Who shows an offer at the edge of the idle screen that goes again after a while. One at a time does.
class OfferTurn {
public:
    static bool IsFree() { return !holder; }
    static bool Has(const Component& who) { return holder == &who; }
    static void Take(Component& who) { holder = &who; }
    static void End(const Component& who) {
        if (Has(who)) holder = nullptr;
    }

private:
    PER_GAME inline static Ref<Component> holder;
};
