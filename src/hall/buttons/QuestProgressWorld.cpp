/*
 * Shows the completed and total quest counts as a text and a bar. It reads both counts afresh when
 * a garage opens, when CompleteQuest is raised and when it is made visible, and keeps no copy.
 */
#include "hall/buttons/QuestProgressWorld.h"

#include <fmt/format.h>

#include "core/hub/QuestEventManager.h"
#include "core/hub/events/Garages.h"
#include "platform/data/Registry.h"

using QuestSystem::QuestEventManager;

REGISTER(QuestProgressWorld)

void QuestProgressWorld::OnEnabled() {
    Listen(Managers::EventManager::OnGarageOpened, &QuestProgressWorld::Initialize);
    Listen(QuestEventManager::CompleteQuest, [this] { SetCurrentProgress(); });
}

void QuestProgressWorld::SetVisibility(bool visible) {
    visibilityObject->SetActive(visible);
    if (visible) SetCurrentProgress();
}

void QuestProgressWorld::SetCurrentProgress() {
    const int completed = QuestEventManager::CompletedQuestCount(false);
    const int total = QuestEventManager::TotalQuestCount();
    progressText->SetText(fmt::format("{}/{}", completed, total));
    // With 3 of 4 quests done the bar is filled to 0.75; without the casts, whole-number division
    // would give 0. No quests at all leave it empty.
    progressBar->SetFillAmount(total > 0 ? static_cast<float>(completed) / static_cast<float>(total) : 0);
}
