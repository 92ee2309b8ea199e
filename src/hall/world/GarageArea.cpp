/*
 * Shows one area of the hall as locked, as locked with quest progress, or as open, and carries out
 * the opening. The unlocked state comes from the city data holder and is cached in the area, while
 * the highlight lives in the save under a key per area. UpdateVisuals derives the whole look from
 * these two.
 */
#include "hall/world/GarageArea.h"

#include "core/hub/events/Garages.h"
#include "core/hub/events/Hall.h"
#include "core/save/SaveSystem.h"
#include "hall/buttons/QuestProgressWorld.h"
#include "hall/world/ArcadeGarageCarPoint.h"
#include "hall/world/CityDataHolderSO.h"
#include "platform/data/Registry.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;

REGISTER(GarageArea)

namespace {
constexpr int city = 0;  // there is one so far
constexpr int firstArea = 1;

std::string HighlightedKey(int area) { return "GarageAreaHighlighted" + std::to_string(area); }
void Show(const Ref<SceneObject>& object, bool isShown) {
    if (object) object->SetActive(isShown);
}
}  // namespace

bool GarageArea::IsHighlighted() const { return SaveSystem::Load<int>(HighlightedKey(garageAreaID)) == 1; }
// Only writes the save; the gate keeps its look until UpdateVisuals runs.
void GarageArea::SetHighlighted(bool isHighlighted) {
    SaveSystem::Save(HighlightedKey(garageAreaID), isHighlighted ? 1 : 0);
}

void GarageArea::Initialize() {
    _isUnlocked = garageAreaID == firstArea || cityDataHolder->IsGarageUnlocked(city, garageAreaID);
    UpdateVisuals();
}

void GarageArea::UpdateVisuals() {
    for (const Ref<ArcadeGarageCarPoint> point : carPoints) point->GarageArea = this;
    Show(lockedOverlay, !_isUnlocked);
    Show(unlockedOverlay, _isUnlocked);
    // On a locked area the quest display takes the place of the locked canvas. An open area shows
    // neither, even if its highlight is still saved.
    const bool showsQuests = !_isUnlocked && IsHighlighted();
    if (QuestProgressWorld) QuestProgressWorld->SetVisibility(showsQuests);
    Show(lockedOverlayCanvas, !_isUnlocked && !showsQuests);
}

void GarageArea::Unlock() {
    // The holder and the cached flag change before the events go out, so a listener that asks
    // IsUnlocked gets true.
    cityDataHolder->UnlockGarage(city, garageAreaID);
    _isUnlocked = true;
    UpdateVisuals();
    Hub::OnGarageAreaOpened();
    Hub::NewGarageUnlocked();
    SaveSystem::SaveCommonParameterAssets();
}
