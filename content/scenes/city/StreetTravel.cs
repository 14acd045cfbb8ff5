/*
 * Puts the scene's traveller on the roads of the loaded map tiles and drives it along them. With a
 * portrait and no pilot, each frame parks it on a long straight stretch. Otherwise it looks for a
 * starting street until one is found, and from then on drives if the pilot is on. Driving works
 * through streetPoints, with next as the index of the point ahead, and picks another street when
 * the points are used up. Nothing is placed until TileData has its reference point, for which
 * TilesAround requests the start tile.
 */
using Streethaul.Features;
using Streethaul.Tiles;

namespace Streethaul.Content;

/// <summary>
/// Puts its object on the nearest street. With --drive, moves it along one street after another, as straight on as possible.
/// </summary>
public sealed class StreetTravel : SceneComponent
{
    /// <summary>
    /// Speed is in metres per second, the others are in metres. Street ends within SameJunction
    /// count as connected, and ParkingSpace is kept free towards both ends of a stretch.
    /// </summary>
    const float Speed = 25, SameJunction = 15, ParkingSpace = 22;

    public CityView Start = null!;

    /// <summary>
    /// In driving order. This can be a road's own array, so reversing must make a new one rather
    /// than change it in place.
    /// </summary>
    Vector3[] streetPoints = [];
    int next;

    /// <summary>Whether the object stands on a street yet.</summary>
    public bool HasArrived => streetPoints.Length > 0;

    protected override void EachFrame()
    {
        if (Start.Portrait is not null && !PilotSettings.Of(Host).IsOn)
            Park();
        else if (!HasArrived)
            Begin();
        else if (PilotSettings.Of(Host).IsOn)
            Move(Speed * Host.Time.Delta);
    }

    void Begin()
    {
        if (!TileData.IsReferencePointSet)
            return;
        var place = TileData.Origin.ToScene(Start.Latitude, Start.Longitude);
        // The object moves here even before a street is found, so that TilesAround loads the tiles
        // round this place. Begin runs again each frame until a road is there.
        Transform.Position = place;
        if (NearestStreet(place) is not { } street)
            return;
        streetPoints = street.featureWorldPoints;
        // A stretch is known by the index of its end point, so the first is 1. The distance to its
        // middle decides which one is nearest.
        var index = Enumerable.Range(1, streetPoints.Length - 1)
            .MinBy(i => Vector3.Distance((streetPoints[i] + streetPoints[i - 1]) / 2, place));
        if (Vector3.Dot(streetPoints[index] - streetPoints[index - 1], WantedDirection) < 0)
        {
            streetPoints = [.. streetPoints.Reverse()];
            // Finds the same stretch from the other end: of 5 points, stretch 1 joins the first
            // two, which are the last two after the reversal, so it becomes 5 - 1 = 4.
            index = streetPoints.Length - index;
        }
        next = index;
        var along = streetPoints[index] - streetPoints[index - 1];
        // Projects the place onto the stretch. The share is held between 0 and 1, so the object
        // can't land beyond either end.
        Transform.Place(
            streetPoints[index - 1] + along * Math.Clamp(Vector3.Dot(place - streetPoints[index - 1], along) / along.LengthSquared(), 0, 1),
            Rotations.Look(along));
    }

    Vector3 WantedDirection => Vector3.Transform(Vector3.UnitZ, Rotations.Yaw(Start.Heading));

    /// <summary>
    /// Puts the object on the nearest straight stretch that is long enough for a truck with its trailer.
    /// This is repeated until all tiles are there, as each tile may bring a nearer stretch.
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
                    // This also keeps the clamp below valid, as its lower limit must not exceed
                    // the upper one. A stretch of 60 metres allows places from 22 to 38 metres
                    // along it.
                    if (length < 2 * ParkingSpace)
                        continue;
                    var candidate = from + along * Math.Clamp(Vector3.Dot(place - from, along), ParkingSpace, length - ParkingSpace);
                    if (Vector3.Distance(candidate, place) >= closest)
                        continue;
                    closest = Vector3.Distance(candidate, place);
                    streetPoints = [from, to];
                    Transform.Place(candidate, Rotations.Look(Vector3.Dot(along, WantedDirection) < 0 ? -along : along));
                }
    }

    /// <summary>
    /// Compares the points of the roads, not the stretches between them. Returns null while no
    /// ready tile has a road.
    /// </summary>
    static Road? NearestStreet(Vector3 place)
    {
        Road? nearest = null;
        var closest = float.MaxValue;
        TileData.ForAllReadyTiles(tile =>
        {
            foreach (var road in tile.GetFeatures<Road>(Road.Slot) ?? [])
                foreach (var point in road.featureWorldPoints)
                {
                    var distance = Vector3.DistanceSquared(point, place);
                    if (distance >= closest)
                        continue;
                    nearest = road;
                    closest = distance;
                }
        });
        return nearest;
    }

    /// <summary>
    /// Uses up the distance point by point, so a long frame can pass several. With 2.5 metres to go
    /// and a point 1 metre ahead, the object jumps to that point and 1.5 metres remain for the
    /// next.
    /// </summary>
    void Move(float metres)
    {
        while (metres > 0)
        {
            if (next >= streetPoints.Length)
                TakeNextStreet();
            var left = Vector3.Distance(Transform.Position, streetPoints[next]);
            if (left <= metres)
                Transform.Position = streetPoints[next++];
            else
                Transform.Position += (streetPoints[next] - Transform.Position) * (metres / left);
            metres -= left;
        }
        // Without a point ahead there is no direction to turn to. The next call takes a new street
        // first.
        if (next >= streetPoints.Length)
            return;
        var direction = (streetPoints[next] - Transform.Position).OnGround();
        if (direction.LengthSquared() > 0.01f)
            Transform.Rotation = Quaternion.Slerp(Transform.Rotation, Rotations.Look(direction), Math.Min(1, 4 * Host.Time.Delta));
    }

    /// <summary>Takes the street that leads most nearly straight on from here. If there is none, the object turns back.</summary>
    void TakeNextStreet()
    {
        var end = streetPoints[^1];
        var heading = (streetPoints[^1] - streetPoints[^2]).Normalized();
        var best = float.MinValue;
        // Stays the current street if nothing is rated. Its start is normally far from here, so it
        // gets reversed below and leads back.
        var chosen = streetPoints;
        TileData.ForAllReadyTiles(tile =>
        {
            foreach (var road in tile.GetFeatures<Road>(Road.Slot) ?? [])
            {
                var points = road.featureWorldPoints;
                Consider(points, points[0], points[1]);
                Consider(points, points[^1], points[^2]);
            }
        });
        streetPoints = Vector3.Distance(chosen[0], end) < SameJunction ? chosen : [.. chosen.Reverse()];
        // Starts at 0, not 1, because the new street may begin some metres away from here.
        next = 0;

        void Consider(Vector3[] points, Vector3 from, Vector3 to)
        {
            if (Vector3.DistanceSquared(from, end) > SameJunction * SameJunction)
                return;
            // Adds up to 1 for length, so that short stubs lose. A street of 10 metres straight on
            // gets 1 + 0.2, but one of 50 metres at 45 degrees gets about 0.71 + 1 and wins.
            var rating = Vector3.Dot((to - from).Normalized(), heading) + Math.Min(1, Vector3.Distance(points[0], points[^1]) / 50);
            if (rating > best)
            {
                chosen = points;
                best = rating;
            }
        }
    }
}
