#pragma once

// The driving model refers to itself in circles: who needs only a pointer includes this.

struct TrafficPattern;

namespace QuillmereSDK::ParameterSystem {
template <class T>
class GenericParameter;
}
using QuillmereSDK::ParameterSystem::GenericParameter;

namespace Interfaces {
class IGameSettingsProvider;
class ILevelSettingsProvider;
class IPathSettingsProvider;
class ITrafficSettingsProvider;
}  // namespace Interfaces

namespace Mechanic {
namespace Camera {
class CameraController;
}
namespace Car {
struct ICameraContext;
struct ICarContext;
class ICarParameterProvider;
}  // namespace Car
namespace Path {
class CameraPathFollower;
class PathFollower;
class PlayerPathFollower;
struct PathProperties;
struct TargetProperties;
}  // namespace Path
namespace Target {
class TargetSlot;
}
namespace Traffic {
enum class WayType;
class DummyNpcController;
class ICarTrafficView;
class NpcGroup;
class TrafficSlot;
}  // namespace Traffic
}  // namespace Mechanic
