#pragma once
#include <glm/vec3.hpp>
#include <span>
#include <vector>

#include "platform/assets/Template.h"
#include "platform/motion/Ease.h"
#include "races/workshop/data/WorkshopAsset.h"

namespace RaceMechanics::Scripts::Scriptables {

/// A thing on the road of a designed level.
struct LevelObjectData {
    AssetRef<Template> Object;
    glm::vec3 Position{0}, Rotation{0}, Scale{1};
    FIELDS(Object, Position, Rotation, Scale)
};

/// Traffic in one lane of a road piece.
struct RoadLane {
    float XPosition = 0;  // metres beside the middle
    int CarAmount = 0;
    float CarSpeed = 0;
    FIELDS(XPosition, CarAmount, CarSpeed)
};

/// Traffic on a road piece; metres.
struct RoadTraffic {
    bool HasTraffic = false;
    std::vector<RoadLane> RoadLanes;
    float CarCreateDistance = 0;
    float MinSpacing = 0, MaxSpacing = 0;
    float CarMinZPosition = 0, CarMaxZPosition = 0;
    FIELDS(HasTraffic, RoadLanes, CarCreateDistance, MinSpacing, MaxSpacing, CarMinZPosition, CarMaxZPosition)
};

/// How an obstacle moves.
struct ObstacleMotion {
    float ActionStartDelay = 0;  // seconds

    bool Rotate = false;  // to and fro
    glm::vec3 StartRotation{0}, EndRotation{0};
    float RotateTime = 1;
    Ease RotateEase = Ease::Linear;

    bool ContinuousRotate = false;
    float ContinuousRotateSpeed = 0;  // degrees a second
    glm::vec3 RotateAxis{0, 1, 0};

    bool Move = false;                           // to and fro between two places in the world,
    bool OnX = false, OnY = false, OnZ = false;  // along these axes
    glm::vec3 StartPosition{0}, EndPosition{0};
    float MoveTime = 1;
    Ease MoveEase = Ease::Linear;

    bool LocalMove = false;
    glm::vec3 LocalStartPosition{0}, LocalEndPosition{0};
    float LocalMoveTime = 1;
    Ease LocalMoveEase = Ease::Linear;

    bool ActivateWithTrigger = false;  // only once a car is this near
    float ActivateDistance = 0;        // metres

    FIELDS(ActionStartDelay, Rotate, StartRotation, EndRotation, RotateTime, RotateEase, ContinuousRotate,
           ContinuousRotateSpeed, RotateAxis, Move, OnX, OnY, OnZ, StartPosition, EndPosition, MoveTime,
           MoveEase, LocalMove, LocalStartPosition, LocalEndPosition, LocalMoveTime, LocalMoveEase,
           ActivateWithTrigger, ActivateDistance)
};

struct RoadObjectData : LevelObjectData {
    bool Decoration = false;
    RoadTraffic Traffic;
    FIELDS_AFTER(LevelObjectData, Decoration, Traffic)
};
struct ObstacleObjectData : LevelObjectData {
    ObstacleMotion Motion;
    FIELDS_AFTER(LevelObjectData, Motion)
};
struct PropObjectData : LevelObjectData {};

/// A level that somebody designed.
struct LevelSettings {
    int LevelID = 0;
    std::vector<Scriptables::RoadObjectData> RoadObjectData;
    std::vector<Scriptables::ObstacleObjectData> ObstacleObjectData;
    std::vector<Scriptables::PropObjectData> PropObjectData;
    float OceanHeight = 0;
    FIELDS(LevelID, RoadObjectData, ObstacleObjectData, PropObjectData, OceanHeight)
};

/// The designed levels, and at which of them the player is.
class LevelDataSO final : public WorkshopAsset<LevelDataSO> {
public:
    static constexpr auto path = "races/workshop/Levels";

    std::vector<LevelSettings> Levels;
    bool ForceLevel = false;
    int ForceLevelID = 0;
    bool PlayLastCreatedLevel = false;
    bool IsTutorialLevelPlayed = false;
    FIELDS(Levels, ForceLevel, ForceLevelID, PlayLastCreatedLevel, IsTutorialLevelPlayed)

    /// From 0 on, and beyond the last level, which the first one follows. What is written shows only while
    /// content forces no other.
    int LevelID() const;
    void SetLevelID(int levelID) { StoredLevelID() = levelID; }

    // None when there are no levels.

    const LevelSettings* GetCurrentLevel() const { return GetLevelByID(LevelID()); }
    const LevelSettings* GetPreviousLevel() const { return GetLevelByID(LevelID() - 1); }  // spare
    const LevelSettings* GetLevelByID(int levelID) const;

    void LoadExcel() {}
    static int GetHighestValue(std::span<const int> list);  // spare

    // For those who design levels.

    void AddLevel(LevelSettings settings) { Levels.push_back(std::move(settings)); }
    void ReplaceLevel(LevelSettings settings, int levelID);

private:
    static Stored<int> StoredLevelID() { return {"LevelID"}; }
    int IndexOf(int levelID) const;
};

/// Where a level comes together before it joins the others.
class LevelGenerationDataSO final : public Asset {
public:
    std::vector<Scriptables::RoadObjectData> RoadObjectData;
    std::vector<Scriptables::ObstacleObjectData> ObstacleObjectData;
    std::vector<Scriptables::PropObjectData> PropObjectData;
    float OceanHeight = 0;
    int LevelID = 0;  // the level to replace
    FIELDS(RoadObjectData, ObstacleObjectData, PropObjectData, OceanHeight, LevelID)

    void AddRoadObject(const Scriptables::RoadObjectData& data) { RoadObjectData.push_back(data); }  // spare
    void AddObstacleObject(const Scriptables::ObstacleObjectData& data) {                            // spare
        ObstacleObjectData.push_back(data);
    }
    void AddProbObject(const Scriptables::PropObjectData& data) { PropObjectData.push_back(data); }  // spare
    void Clear();
    void SaveToLevelData();  // spare
    void ReplaceLevel();

private:
    /// Takes all that was collected.
    LevelSettings TakeLevel();
};

}  // namespace RaceMechanics::Scripts::Scriptables
