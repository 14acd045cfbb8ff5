using Clipper2Lib;

namespace Streethaul.Content.Samples;

/// <summary>What stands beside the road of a tile, wherever there is room: houses with their fronts to the street, lamps, trees and bushes.</summary>
sealed record TileGarden
{
    const float ToKerb = 2.3f, LampFromKerb = 0.45f, LampSpacing = 14, TreeSpacing = 3.4f;

    /// <summary>Two windows deep. Houses of neighbouring tiles share their back walls.</summary>
    static readonly HouseModel[] models =
    [
        new(3, 2, Roof.Hip, 0, bayDepth: 2), new(2, 2, Roof.Flat, 1, bayDepth: 2), new(3, 1, Roof.Flat, 3, bayDepth: 2), new(2, 2, Roof.Hip, 2, bayDepth: 2),
    ];

    const float HouseDepth = 2 * HouseModel.Bay;

    public int Houses { get; init; } = 2;

    /// <summary>Picks the houses and trees.</summary>
    public int Seed { get; init; } = 1;

    public readonly record struct House(HouseModel Model, Vector3 Place, float Yaw);

    public List<House> PlaceHouses(RoadSurface surface, Vector2 half, PathsD taken)
    {
        var random = new Random(Seed);
        var placed = new List<House>();
        var edges = surface.Outlines(ToKerb).SelectMany(ring => ring.Select((point, i) => (From: point, To: ring[(i + 1) % ring.Length])));

        // In most tiles the west side ends up behind the road, as the player looks at it.
        foreach (var (from, to) in edges.OrderBy(edge => edge.From.X + edge.To.X)) AddRow(from, to);
        return placed;

        void AddRow(Vector2 from, Vector2 to)
        {
            var length = Vector2.Distance(from, to);
            var along = (to - from) / length;
            if (MathF.Abs(along.X * along.Y) > 0.01f) return; // houses at an angle would reach into the next tile
            for (var way = 0f; way < length && placed.Count < Houses; way += 0.8f)
            {
                var model = models[random.Next(models.Length)];
                var back = new Vector2(along.Y, -along.X);
                var middle = from + along * (way + model.Width / 2) + back * (HouseDepth / 2);
                if (!HasRoom(middle, along, model.Width)) continue;
                placed.Add(new(model, new(middle.X, 0, middle.Y), Rotations.Degrees(MathF.Atan2(-back.X, -back.Y))));
                way += model.Width;
            }
        }

        bool HasRoom(Vector2 middle, Vector2 along, float width)
        {
            var across = new Vector2(along.Y, -along.X) * (HouseDepth / 2);
            var side = along * (width / 2);
            Vector2[] corners = [middle - side - across, middle + side - across, middle + side + across, middle - side + across];
            const float overlap = 0.9f;
            if (corners.Any(c => MathF.Abs(c.X) > half.X + overlap || MathF.Abs(c.Y) > half.Y + overlap)) return false;
            PathsD plot = [[.. corners.Select(c => new PointD(c.X, c.Y))]];
            if (Clipper.Area(Clipper.Intersect(plot, taken, FillRule.NonZero)) > 1.5) return false;
            taken.AddRange(Clipper.InflatePaths(plot, 0.4, JoinType.Miter, EndType.Polygon));
            return true;
        }
    }

    /// <summary>One on each side of the street, where it reaches over the road.</summary>
    public static IEnumerable<(Vector3 Place, float Yaw)> PlaceLamps(RoadSurface surface, Vector2 half, Transform[] parkingPlaces)
    {
        const float room = 4.5f;
        foreach (var ring in surface.Outlines())
        {
            Vector3[] closed = [.. ring.Append(ring[0]).Select(point => new Vector3(point.X, 0, point.Y))];
            var kerb = new RoadLine(closed);
            var sinceLast = LampSpacing / 2;
            for (var way = 0f; way < kerb.Length; way += 1, sinceLast += 1)
            {
                var place = kerb.At(way);
                if (MathF.Abs(place.X) > half.X - 2 || MathF.Abs(place.Z) > half.Y - 2)
                {
                    sinceLast = LampSpacing / 2;
                    continue;
                }
                if (sinceLast < LampSpacing || parkingPlaces.Any(parked => Vector3.Distance(parked.Position, place) < room)) continue;
                sinceLast = 0;
                var away = (kerb.At(way + 1) - kerb.At(way - 1)).RightOnGround().Normalized();
                yield return (place + away * LampFromKerb, Rotations.Degrees(MathF.Atan2(-away.X, -away.Z)));
            }
        }
    }

    /// <summary>Fills the rest of the lawn.</summary>
    /// <param name="drawn">What stands or lies there already.</param>
    public void GrowPlants(MeshBuilder plants, Vector2 half, PathsD taken, IReadOnlyList<Mesh> drawn)
    {
        var random = new Random(Seed);
        for (var x = -half.X + 1.3f; x < half.X - 1; x += TreeSpacing)
            for (var z = -half.Y + 1.3f; z < half.Y - 1; z += TreeSpacing)
            {
                var place = new Vector2(x + random.NextSingle(), z + random.NextSingle());
                var plant = random.Next(5);
                if (taken.Any(figure => IsWithin(figure, place, plant < 3 ? 1.4 : 0.8)) || drawn.Any(mesh => IsCovered(mesh, place))) continue;
                var mesh = plant switch
                {
                    0 or 1 => TreeModels.Limes[random.Next(3)],
                    2 => TreeModels.Birch,
                    _ => TreeModels.Bush,
                };
                plants.Add(mesh, new(place.X, 0, place.Y), random.Next(360));
            }
    }

    static bool IsWithin(PathD figure, Vector2 place, double margin)
    {
        var disc = Clipper.Ellipse(new PointD(place.X, place.Y), margin, margin, 8);
        return Clipper.Intersect([figure], [disc], FillRule.NonZero).Count > 0;
    }

    static bool IsCovered(Mesh mesh, Vector2 place)
    {
        const float margin = 0.8f;
        for (var i = 0; i < mesh.Triangles.Length; i += 3)
        {
            var (a, b, c) = (mesh.Positions[mesh.Triangles[i]], mesh.Positions[mesh.Triangles[i + 1]], mesh.Positions[mesh.Triangles[i + 2]]);
            var (min, max) = (Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)));
            if (place.X > min.X - margin && place.X < max.X + margin && place.Y > min.Z - margin && place.Y < max.Z + margin) return true;
        }
        return false;
    }
}
