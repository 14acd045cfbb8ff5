using Streethaul.Features;
using Streethaul.Tiles;

namespace Streethaul.Content;

/// <summary>Puts its object onto the nearest street and moves it from street to street, always as straight on as possible.</summary>
public sealed class StreetTravel : SceneComponent
{
    const float Speed = 25, SameCrossing = 15;

    public CityView Start = null!;

    Vector3[] way = [];
    int next;

    /// <summary>Stands on a street.</summary>
    public bool HasArrived => way.Length > 0;

    protected override void EachFrame()
    {
        if (!HasArrived) Begin();
        else if (PilotOrder.Of(Host).IsOn) Move(Speed * Host.Time.Delta);
    }

    void Begin()
    {
        if (!TileData.IsReferencePointSet) return;
        var place = TileData.Origin.ToScene(Start.Latitude, Start.Longitude);
        Transform.Position = place;
        if (NearestStreet(place) is not { } street) return;
        way = street.featureWorldPoints;
        var index = Enumerable.Range(1, way.Length - 1).MinBy(i => Vector3.Distance((way[i] + way[i - 1]) / 2, place));
        var wanted = Vector3.Transform(Vector3.UnitZ, Rotations.Yaw(Start.Heading));
        if (Vector3.Dot(way[index] - way[index - 1], wanted) < 0)
        {
            way = [.. way.Reverse()];
            index = way.Length - index;
        }
        next = index;
        Transform.Place(way[index - 1], Rotations.Look(way[index] - way[index - 1]));
    }

    static Road? NearestStreet(Vector3 place) => Streets().MinBy(r => r.featureWorldPoints.Min(p => Vector3.Distance(p, place)));

    static List<Road> Streets()
    {
        var all = new List<Road>();
        TileData.ForAllReadyTiles(tile => all.AddRange(tile.GetFeatures<Road>(Road.Slot) ?? []));
        return all;
    }

    void Move(float metres)
    {
        while (metres > 0)
        {
            if (next >= way.Length) TakeNextStreet();
            var left = Vector3.Distance(Transform.Position, way[next]);
            if (left <= metres) Transform.Position = way[next++];
            else Transform.Position += (way[next] - Transform.Position) * (metres / left);
            metres -= left;
        }
        if (next >= way.Length) return;
        var direction = (way[next] - Transform.Position).OnGround();
        if (direction.LengthSquared() > 0.01f) Transform.Rotation = Quaternion.Slerp(Transform.Rotation, Rotations.Look(direction), Math.Min(1, 4 * Host.Time.Delta));
    }

    void TakeNextStreet()
    {
        var (end, heading) = (way[^1], (way[^1] - way[^2]).Normalized());
        way = Streets().SelectMany(r => new[] { r.featureWorldPoints, [.. r.featureWorldPoints.Reverse()] })
            .Where(w => w.Length > 1 && Vector3.Distance(w[0], end) < SameCrossing)
            .MaxBy(w => Vector3.Dot((w[1] - w[0]).Normalized(), heading) + Math.Min(1, Vector3.Distance(w[0], w[^1]) / 50))!;
        next = 0;
    }
}
