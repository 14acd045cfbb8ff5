using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>
/// A junction with two lanes in each direction, and a roundabout at the end of its eastern road. There are no traffic lights.
/// </summary>
sealed class TestGround
{
    const int Lanes = 2;

    public TestGround(Scene scene)
    {
        Town = new Town(scene, new(500, 0, 500));
        Cross = Town.Crossroad(100, 100, set: c =>
        {
            c.laneCount = Lanes;
            c.Lights.addTrafficLights = c.Lights.addPedestrianLights = false;
        });
        Town.DeadEnd(100, 190, yaw: 0, Lanes);
        Town.DeadEnd(100, 10, yaw: 180, Lanes);
        Town.DeadEnd(-40, 100, yaw: -90, Lanes);

        Town.Piece(RoadSegmentType.MergeStraightRoad, 170, 100, yaw: -90, c =>
        {
            c.laneCount = Lanes;
            c.subLaneCount = 1;
        });
        Ring = Town.Roundabout(250, 100);
        Town.DeadEnd(250, 170, yaw: 0, lanes: 1);
        Town.DeadEnd(320, 100, yaw: 90, lanes: 1);
        Town.DeadEnd(250, 30, yaw: 180, lanes: 1);
        Town.Finish(hasHouses: false);
    }

    public Town Town { get; }
    public TownPiece Cross { get; }
    public TownPiece Ring { get; }

    /// <summary>Returns the lane on which cars arrive at a junction.</summary>
    /// <param name="lane">0 is the lane next to the middle of the road.</param>
    public Path To(TrafficNode entrance, int lane) =>
        Town.Roads.Object.GetInChildren<Path>()
            .First(path => path.ConnectedTrafficNode == entrance && path.ConnectedLaneIndex == lane && path.IsExternal);

    /// <summary>Returns the path through a junction from one node to another.</summary>
    public static Path Through(TrafficNode from, TrafficNode to, int lane = 0) =>
        from.Lanes[lane].paths.First(path => path.ConnectedTrafficNode == to);

    /// <summary>Returns the path on the roundabout that passes an arm. Cars from this arm join it at its end.</summary>
    public Path Past(TrafficNode arm)
    {
        var joint = arm.Lanes[0].paths[0].ConnectedTrafficNode!;
        return Ring.Creator.createdTrafficNodes.Where(node => node != arm)
            .SelectMany(node => node.Lanes[0].paths).First(path => path.ConnectedTrafficNode == joint);
    }
}
