/*
 * Generates the streets of a test town as six straight lines, each 220 m long, which cross or meet
 * at nine points. Build turns them into one multi-segment under a common road parent, without
 * traffic lights or pedestrian lights. The path data is baked last, when all segments exist.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Tests.Sim;

/// <summary>Four blocks of houses with streets around and between them, generated from the lines of the streets.</summary>
static class StreetGrid
{
    const float End = 110; // m

    public static void Build(SceneObject root, SharedLightStateContainer cycles)
    {
        var roads = root.Scene.Create("Roads", root).Add<RoadParent>();
        var config = new RoadSegmentCreatorConfig
        {
            TrafficNodeTemplate = TrafficNodeTemplate.Default,
            AddTrafficLights = false,
            AddPedestrianLights = false
        };
        var streets = new RoadSceneUtils.SegmentSettings(connectCrosswalks: true) { LaneWidth = 3.5f };
        // Each of the coordinates -110, 0 and 110 gives one street along Z and one along X.
        RoadSceneUtils.CreateMultiSegment(
            root.Scene,
            RoadSegmentTemplate.Create(config, cycles),
            [.. ((float[])[-End, 0, End]).SelectMany(side =>
                new[] { Street(new(side, 0, -End), new(side, 0, End)), Street(new(-End, 0, side), new(End, 0, side)) })],
            streets,
            new() { Resolution = 1 },
            roads.Transform);
        roads.BakePathData();
    }

    /// <summary>
    /// The middle point halves the line: a street from -110 to 110 gets one at 0, where it meets a
    /// crossing street.
    /// </summary>
    static RoadSceneUtils.RawPathData Street(Vector3 start, Vector3 end) =>
        new(
            [start, (start + end) / 2, end],
            new() { LaneWidth = 3.5f, SpeedLimit = 50, GenerateInnerTrafficSpawnNodes = true, AddPedestrianAlongLine = true });
}
