/*
 * Fades each listed graphic to the tint of the button's new state.
 */
#include "core/hub/QXButtonMultiGraphic.h"

#include "core/vocabulary/Buttons.h"
#include "core/vocabulary/Presentation.h"
#include "platform/data/Registry.h"

REGISTER(QXButtonMultiGraphic)  // spare

void QXButtonMultiGraphic::OnStateChanged(SelectionState state, bool instant) {
    // Selected gets the default Colour, not an entry of the palette.
    const Colour colour = state == SelectionState::Selected ? Colour() : colours.Of(state);
    for (Graphic* graphic : graphicsList) {
        // Empty entries are skipped.
        if (graphic) graphic->FadeTint(colour, instant ? 0 : colours.fadeDuration);
    }
}
