#pragma once
#include <glm/vec3.hpp>
#include <vector>

#include "platform/assets/Asset.h"

namespace Scriptables {

/// The course of a road: its length, and the points through which it leads.
class RoadSetSO : public Asset {
public:
    int setID = 0;
    float length = 0;  // metres
    std::vector<glm::vec3> checkpoints;
    FIELDS(setID, length, checkpoints)

    void ResetCheckPoints() {  // spare
        checkpoints.clear();
        length = 0;
    }
    void SetCheckPoint(float x, float y, float z) { checkpoints.emplace_back(x, y, z); }  // spare
    void SetLength(float metres) { length = metres; }                                     // spare
};

}  // namespace Scriptables
