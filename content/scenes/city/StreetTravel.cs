using Streethaul.Features;
using Streethaul.Tiles;

namespace Streethaul.Content;

/// <summary>Puts its object onto the nearest street and moves it from street to street, always as straight on as possible.</summary>
public sealed class StreetTravel : SceneComponent
{
    const float Speed = 25, SameCrossing = 15, RoomToPark = 22;

    public CityView Start = null!;

    Vector3[] way = [];
    int next;

    /// <summary>Stands on a street.</summary>
    public bool HasArrived => way.Length > 0;

    protected override void EachFrame()
    {
        if (Start.Portrait is not null && !PilotOrder.Of(Host).IsOn)
            Park();
        else if (!HasArrived)
            Begin();
        else if (PilotOrder.Of(Host).IsOn)
            Move(Speed * Host.Time.Delta);
    }

    void Begin()
    {
        if (!TileData.IsReferencePointSet)
            return;
        var place = TileData.Origin.ToScene(Start.Latitude, Start.Longitude);
        Transform.Position = place;
        if (NearestStreet(place) is not { } street)
            return;
        way = street.featureWorldPoints;
        var index = Enumerable.Range(1, way.Length - 1).MinBy(i => Vector3.Distance((way[i] + way[i - 1]) / 2, place));
        if (Vector3.Dot(way[index] - way[index - 1], Wanted) < 0)
        {
            way = [.. way.Reverse()];
            index = way.Length - index;
        }
        next = index;
        var along = way[index] - way[index - 1];
        Transform.Place(
            way[index - 1] + along * Math.Clamp(Vector3.Dot(place - way[index - 1], along) / along.LengthSquared(), 0, 1),
            Rotations.Look(along));
    }

    Vector3 Wanted => Vector3.Transform(Vector3.UnitZ, Rotations.Yaw(Start.Heading));

    /// <summary>
    /// On the nearest stretch that is straight for long enough to hold a truck
    /// with its trailer. Any tile that comes may bring a nearer one.
    /// </summary>
    void Park()
    {
        if (!TileData.IsReferencePointSet || Get<TilesAround>()!.IsBuilt)
            return;
        var place = TileData.Origin.ToScene(Start.Latitude, Start.Longitude);
        var closest = float.MaxValue;
        Transform.Position = place;
        foreach (var tile in TileData.ReadyTiles)
            foreach (var road in tile.GetFeatures<Road>(Road.Slot) ?? [])
                foreach (var (from, to) in road.featureWorldPoints.Zip(road.featureWorldPoints.Skip(1)))
                {
                    var length = Vector3.Distance(from, to);
                    var along = (to - from).Normalized();
                    if (length < 2 * RoomToPark)
                        continue;
                    var spot = from + along * Math.Clamp(Vector3.Dot(place - from, along), RoomToPark, length - RoomToPark);
                    if (Vector3.Distance(spot, place) >= closest)
                        continue;
                    closest = Vector3.Distance(spot, place);
                    way = [from, to];
                    Transform.Place(spot, Rotations.Look(Vector3.Dot(along, Wanted) < 0 ? -along : along));
                }
    }

    static Road? NearestStreet(Vector3 place)
    {
        Road? nearest = null;
        var closest = float.MaxValue;
        TileData.ForAllReadyTiles(tile =>
        {
            foreach (var road in tile.GetFeatures<Road>(Road.Slot) ?? [])
                foreach (var point in road.featureWorldPoints)
                    if (Vector3.DistanceSquared(point, place) is var distance && distance < closest)
                    {
                        nearest = road;
                        closest = distance;
                    }
        });
        return nearest;
    }

    void Move(float metres)
    {
        while (metres > 0)
        {
            if (next >= way.Length)
                TakeNextStreet();
            var left = Vector3.Distance(Transform.Position, way[next]);
            if (left <= metres)
                Transform.Position = way[next++];
            else
                Transform.Position += (way[next] - Transform.Position) * (metres / left);
            metres -= left;
        }
        if (next >= way.Length)
            return;
        var direction = (way[next] - Transform.Position).OnGround();
        if (direction.LengthSquared() > 0.01f)
            Transform.Rotation = Quaternion.Slerp(Transform.Rotation, Rotations.Look(direction), Math.Min(1, 4 * Host.Time.Delta));
    }

    /// <summary>Of the streets that meet here, the one that leads on, or back when there is no other.</summary>
    void TakeNextStreet()
    {
        var end = way[^1];
        var heading = (way[^1] - way[^2]).Normalized();
        var best = float.MinValue;
        Vector3[] chosen = way;
        TileData.ForAllReadyTiles(tile =>
        {
            foreach (var road in tile.GetFeatures<Road>(Road.Slot) ?? [])
            {
                var points = road.featureWorldPoints;
                Consider(points, points[0], points[1]);
                Consider(points, points[^1], points[^2]);
            }
        });
        way = Vector3.Distance(chosen[0], end) < SameCrossing ? chosen : [.. chosen.Reverse()];
        next = 0;

        void Consider(Vector3[] points, Vector3 from, Vector3 to)
        {
            if (Vector3.DistanceSquared(from, end) > SameCrossing * SameCrossing)
                return;
            var rating = Vector3.Dot((to - from).Normalized(), heading) + Math.Min(1, Vector3.Distance(points[0], points[^1]) / 50);
            if (rating > best)
            {
                chosen = points;
                best = rating;
            }
        }
    }
}
