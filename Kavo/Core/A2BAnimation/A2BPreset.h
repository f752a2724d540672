#pragma once

#include "Kavo/Core/A2BAnimation/FlightPattern.h"
#include "Kavo/Core/Vibration/VibrationRequest.h"

namespace Kavo::Core {

// All settings of a flight from A to B. A variation is the most by which an item may differ from the set value.
// Distances are canvas units, rotations Euler angles.
struct A2BPreset {
    int Amount = 0;
    float Duration = 0;           // of each flight, in seconds
    float DurationVariation = 0;  // a share of Duration
    float SpawnDelayMs = 0;       // from one item to the next; 0 sends one in each frame
    float SpawnDelayVariation = 0;

    Core::FlightPatternType FlightPatternType = Core::FlightPatternType::Linear;
    Curve EaseCurve = Curve::Straight({0, 0}, {1, 1});
    Vector2 QuadraticBezierControlPoint;
    Vector2 CubicBezierControlPointA;
    Vector2 CubicBezierControlPointB;
    Curve PathCurveX;
    Curve PathCurveY;
    float StartVariation = 0;
    float EndVariation = 0;
    float PathVariation = 0;

    float ModelInitialScale = 1;  // multiplies the two scales below for items that fly through the world
    float StartScale = 0;
    float EndScale = 0;
    Curve ScaleCurve = Curve::Straight({0, 0}, {1, 1});
    Vector3 StartRotation;
    Vector3 EndRotation;
    Curve RotationCurve = Curve::Straight({0, 0}, {1, 1});
    bool FollowPathOrientation = false;

    // Whether the phone vibrates for each item that arrives.
    bool HasHapticFeedback = false;
    Core::VibrationType VibrationType = Core::VibrationType::Soft;
    float VibrationIntensity = 1;
};
BOOST_DESCRIBE_STRUCT(A2BPreset, (),
                      (Amount, Duration, DurationVariation, SpawnDelayMs, SpawnDelayVariation, FlightPatternType,
                       EaseCurve, QuadraticBezierControlPoint, CubicBezierControlPointA, CubicBezierControlPointB,
                       PathCurveX, PathCurveY, StartVariation, EndVariation, PathVariation, ModelInitialScale,
                       StartScale, EndScale, ScaleCurve, StartRotation, EndRotation, RotationCurve,
                       FollowPathOrientation, HasHapticFeedback, VibrationType, VibrationIntensity))

// The milliseconds from the item before to the one with this index. An index gets the same delay each time.
float CalculateSpawnDelay(const A2BPreset& preset, int index);
// In seconds.
float CalculateDuration(const A2BPreset& preset, Random& random);

// The presets that code asks for by name.
namespace PresetIds {
inline constexpr auto InRoundChestReward3D = "InRoundChestReward3D";
inline constexpr auto LastChanceFreeBoosterRelease3D = "LastChanceFreeBoosterRelease3D";
inline constexpr auto QuestReward3D = "QuestReward3D";
inline constexpr auto PowerUpToCell = "PowerUpToCell";
inline constexpr auto PowerUpToCellGacha = "PowerUpToCell_Gacha";
inline constexpr auto PowerUpToCellBomb = "PowerUpToCell_Bomb";
}  // namespace PresetIds

}  // namespace Kavo::Core
