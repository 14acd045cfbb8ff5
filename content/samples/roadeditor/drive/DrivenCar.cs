using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Content.Samples;

/// <summary>Puts a car at the kerb that the player can drive.</summary>
sealed class DrivenCar : SceneComponent
{
    const float FromLane = 2.3f; // metres from the middle of the lane beside it

    SimpleFollowCamera trail = null!;
    Vector3 place;
    Quaternion rotation;

    /// <summary>Beside the road nearest to a place, but on no junction.</summary>
    public static void Add(Scene scene, Camera eye, RoadParent roads, Vector3 near)
    {
        var lane = TownPieces.PathsOf(roads)
            .Where(static path => path.PathRoadType == PathRoadType.StraightRoad && path.WayPoints.Count > 1)
            .OrderBy(static path => path.EnterOfCrossroad)
            .ThenBy(path => Vector3.Distance(path.GetMiddlePosition(), near))
            .First();
        var middle = PathHelper.GetPosition(lane, 0.5f, out var along);
        scene.Create("Player's car").Add<DrivenCar>(c =>
        {
            c.trail = eye.Get<SimpleFollowCamera>()!;
            c.place = middle + Vector3.Transform(Vector3.UnitX, along) * FromLane;
            c.rotation = along;
        });
    }

    protected override void FirstFrame()
    {
        var entities = DefaultWorldHolder.Of(Host).Entities;
        var template = PlainCar.TemplatesFor(VehicleOwnerType.Player, entities)[0];
        TakenWheel.Add(trail, PlainCar.Put(template, place, rotation, entities));
    }
}
