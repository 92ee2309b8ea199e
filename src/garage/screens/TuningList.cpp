/*
 * Shows the tuning steps of the current car in rows taken from a pool. Rows are copied from the
 * template when the pool runs short and hidden when there are too many, so the pool grows but
 * never shrinks.
 */
#include "garage/screens/TuningList.h"

#include "core/data/tables/rows/LevelData.h"
#include "core/hub/events/Tutorials.h"
#include "core/vocabulary/Tutorials.h"
#include "platform/objects/Copy.h"

namespace UI::Tuning {

bool TuningList::Show(const Interfaces::ICarModificationProvider& cars) {
    const LevelData* level = cars.GetCurrentLevelData();
    // No level or no tuning items counts as zero steps: all rows are hidden and the answer is
    // false.
    TuningItems* tunings = level ? cars.GetSelectedCarTuningItems(*level) : nullptr;
    const size_t count = tunings ? tunings->TuningItemList.size() : 0;
    for (size_t i = 0; i < count; i++) {
        TuningItem& item = tunings->TuningItemList[i];
        Section(i).Initialize(&item, tunings->GetConnectedTuningItem(item), *level);
    }
    // After a car with five steps, one with three reuses rows 0 to 2 and hides rows 3 and 4.
    for (size_t i = count; i < _buttonPool.size(); i++) _buttonPool[i]->Object().SetActive(false);
    return count > 0;
}

TuningSection& TuningList::Section(size_t index) {
    if (index < _buttonPool.size()) {
        _buttonPool[index]->Object().SetActive(true);
        return *_buttonPool[index];
    }
    SceneObject& object = Copy(section->Root(), content);
    auto& made = object.Need<TuningSection>();
    // Show asks for rows from index 0 upwards, so the first row ever made is the one for the first
    // step, and it alone carries the tutorial.
    if (_buttonPool.empty())
        Managers::EventManager::AddTutorial(object, TutorialType::FirstTuning, made.button, &object, 1,
                                            made.TutorialHighlightObject);
    _buttonPool.push_back(&made);
    return made;
}

}  // namespace UI::Tuning
