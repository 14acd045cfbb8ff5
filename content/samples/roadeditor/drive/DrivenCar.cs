using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Samples.Demos;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>Places a car for the player beside a road, where it blocks no traffic.</summary>
sealed class DrivenCar : SceneComponent
{
    const float Room = 2.6f; // metres round the middle of the car that have to be free
    const float Step = 3; // metres between the places that are tried

    /// <summary>Distances in metres from the middle of the lane that are tried. All are beyond the pavement.</summary>
    static readonly float[] besideLane = [7.5f, 9, 11, 14];

    SimpleFollowCamera trail = null!;

    /// <summary>The lanes beside which the car can stand, the best first, and all on which cars drive.</summary>
    Path[] lanes = [], driven = [];

    /// <summary>The car stands beside the road that is nearest to the given position, but not at a junction.</summary>
    public static void Add(Scene scene, Camera eye, RoadParent roads, Vector3 near) => scene.Create("Player's car").Add<DrivenCar>(c =>
    {
        c.trail = eye.Get<SimpleFollowCamera>()!;
        c.driven = [.. TownPieces.PathsOf(roads).Where(static path => path.WayPoints.Count > 1)];
        c.lanes =
        [
            .. c.driven.Where(static path => path.PathRoadType == PathRoadType.StraightRoad && !Town.IsOfDeadEnd(path))
                .OrderBy(static path => path.EnterOfCrossroad)
                .ThenBy(path => Vector3.Distance(path.GetMiddlePosition(), near)),
        ];
    });

    protected override void FirstFrame()
    {
        var (place, rotation) = FreePlaces().First();
        var entities = DefaultWorldHolder.Of(Host).Entities;
        var template = PlainCar.TemplatesFor(VehicleOwnerType.Player, entities)[0];
        TakenWheel.Add(trail, PlainCar.Spawn(template, place, rotation, entities));
    }

    /// <summary>If there is no free place at all, the last result is one on the nearest lane.</summary>
    IEnumerable<(Vector3 Place, Quaternion Rotation)> FreePlaces()
    {
        PhysicsWorld.Of(Host).Sync();
        foreach (var lane in lanes)
            foreach (var beside in besideLane)
                for (var along = Step; along < lane.GetPathLength() - Step; along += Step)
                {
                    var place = PathHelper.GetPosition(lane, along / lane.GetPathLength(), out var rotation);
                    place += Vector3.Transform(Vector3.UnitX, rotation) * beside;
                    if (IsFree(place) && IsFree(place - Vector3.Transform(Vector3.UnitZ, rotation) * TakenWheel.Behind))
                        yield return (place, rotation);
                }
        yield return (PathHelper.GetPosition(lanes[0], 0.5f, out var onLane), onLane);
    }

    bool IsFree(Vector3 place)
    {
        List<Collider> found = [];
        var notGround = Layers.Everything & ~Layers.Mask(Layers.Ground, Layers.TrafficNode, Layers.PedestrianNode);
        PhysicsWorld.Of(Host).FindInBall(place + new Vector3(0, 1, 0), Room, found, notGround);
        return found.Count == 0 && !driven.Any(lane => Vector3.Distance(PathHelper.GetAttachPoint(lane, place), place) < besideLane[0] - 1);
    }
}
