/*
 * Tags each spawn position with its kind of object; the position's Look number then picks a model
 * within that kind.
 */
namespace Streethaul.Features;

/// <summary>The kind of object that is created at a spawn position.</summary>
public enum SpawnClass
{
    /// <summary>
    /// Values are implicit from 0, so an unset SpawnClass equals Sidelamp, and inserting a member
    /// renumbers those after it.
    /// </summary>
    Sidelamp, RoadSign, BirchTree, BirchTreeBunch, PineTree, PineTreeBunch,
    Barrier, BarrierEnd, SoundProofBarrier, SoundProofBarrierEnd,
    MotorwayBlueSign, MotorwayGreenSign, MotorwayPavement, MotorwayPavementEnd,
    RoadLaneSeparator, MotorwayLaneSeparator, RoadPavement, RoadPavementEnd,
    BusStop, TrafficLight, BuildingEntrance, GardenFence, SimpleBalcony,
    /// <summary>
    /// Three sizes per height, in order: PremadeBuildingLowSmall is 23, PremadeBuildingMidSmall 26.
    /// </summary>
    PremadeBuildingLowSmall, PremadeBuildingLowMedium, PremadeBuildingLowLarge,
    PremadeBuildingMidSmall, PremadeBuildingMidMedium, PremadeBuildingMidLarge,
    PremadeBuildingHighSmall, PremadeBuildingHighMedium, PremadeBuildingHighLarge,
    BridgeRailing, BridgePier, QuayRailing,
}
