using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Samples.Demos;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>
/// Puts a car for the player on the road: at the start, and whenever the player has flown and wants to drive again.
/// </summary>
sealed class DrivenCar(SimpleFollowCamera trail, Path[] lanes)
{
    /// <summary>
    /// Metres to the nearest other car that are enough for the player to brake. Places with more room than this aren't preferred.
    /// </summary>
    const float Gap = 25;
    const float FarthestView = 100; // metres from the camera to the place where the player looks, at most

    /// <summary>The places on each lane that are tried, as shares of its length.</summary>
    static readonly float[] shares = [0.5f, 0.4f, 0.6f, 0.3f, 0.7f];

    EntityManager Entities => DefaultWorldHolder.Of(trail.Host).Entities;

    public static void Add(Camera eye, RoadParent roads, SceneBootstrapBase start)
    {
        var trail = eye.Get<SimpleFollowCamera>()!;
        var car = new DrivenCar(trail, [.. TownPieces.PathsOf(roads).Where(IsDriven)]);
        TakesOverCar.Add(trail, car.Create, start);
    }

    static bool IsDriven(Path lane) => lane.WayPoints.Count > 1
        && !Town.IsOfDeadEnd(lane)
        && lane.ConnectedTrafficNode is { } end
        && !Town.IsOfDeadEnd(end)
        && !TownPieces.StandsBesideRoad(lane.SourceTrafficNode)
        && !TownPieces.StandsBesideRoad(end);

    /// <summary>
    /// Creates the car away from junctions, parking places and other cars, if there is such a place, and as near as possible to where the
    /// player looks.
    /// </summary>
    Entity Create()
    {
        var near = ViewedPlace();
        Vector3[] cars = [.. Entities.Query().All<CarTag, LocalTransform>().ToArray().Select(PlaceOf)];
        var (_, place, rotation) = lanes.SelectMany(PlacesOn)
            .OrderBy(static found => found.Lane.EnterOfCrossroad || found.Lane.PathRoadType != PathRoadType.StraightRoad)
            .ThenBy(static found => EditedNetwork.PieceOf(found.Lane)?.Parking.lineDatas.Count > 0)
            .ThenByDescending(found => cars.Select(car => Vector3.Distance(car, found.Place)).Append(Gap).Min())
            .ThenBy(found => Vector3.Distance(found.Place, near))
            .First();
        return PlainCar.Spawn(PlainCar.TemplatesFor(VehicleOwnerType.Player, Entities)[0], place, rotation, Entities);
    }

    Vector3 PlaceOf(Entity car) => Entities.Read<LocalTransform>(car).Position;

    static IEnumerable<(Path Lane, Vector3 Place, Quaternion Rotation)> PlacesOn(Path lane) =>
        shares.Select(share => (lane, PathHelper.GetPosition(lane, share, out var rotation), rotation));

    Vector3 ViewedPlace()
    {
        var eye = trail.Transform;
        var reach = eye.Forward.Y < 0 ? MathF.Min(eye.Position.Y / -eye.Forward.Y, FarthestView) : 0;
        return eye.Position + eye.Forward * reach;
    }
}
