using Clipper2Lib;

namespace Streethaul.Content.Samples;

/// <summary>Places small houses beside the road of a tile, wherever there is room. Their fronts face the street.</summary>
static class TileHouses
{
    /// <summary>Distance in metres from the front of a house to the kerb.</summary>
    const float ToKerb = 2.3f;

    /// <summary>Depth of a house in metres. There is room for two windows.</summary>
    const float Depth = 2 * HouseModel.Bay;

    /// <summary>Metres by which a back wall may lie beyond the tile's edge. There it touches the houses of the next tile.</summary>
    const float BeyondEdge = 0.9f;

    /// <summary>Area in square metres by which a house may cover the pavement.</summary>
    const float OnPavement = 1.5f;

    static readonly HouseModel[] models =
    [
        New(3, 2, Roof.Hip, 0), New(2, 2, Roof.Flat, 1), New(3, 1, Roof.Flat, 3), New(2, 2, Roof.Hip, 2),
    ];

    static HouseModel New(int bays, int storeys, Roof roof, int awning) => new(bays, storeys, roof, awning, bayDepth: 2, hasDoor: true);

    public readonly record struct House(HouseModel Model, Vector3 Place, float Yaw);

    /// <param name="taken">Areas on which no house may stand. Those of the new houses are added.</param>
    public static List<House> Place(RoadSurface surface, Vector2 half, PathsD taken, int count)
    {
        var random = new Random(1);
        var placed = new List<House>();
        var edges = surface.Outlines(ToKerb).SelectMany(ring => ring.Select((point, i) => (From: point, To: ring[(i + 1) % ring.Length])));

        // The west side comes first. If the tile is rotated by 90 degrees, this is the far side, where houses don't hide the road.
        foreach (var (from, to) in edges.OrderBy(edge => edge.From.X + edge.To.X))
            AddRow(from, to);
        return placed;

        void AddRow(Vector2 from, Vector2 to)
        {
            var length = Vector2.Distance(from, to);
            var along = (to - from) / length;
            if (MathF.Abs(along.X * along.Y) > 0.01f)
                return; // a slanted house would reach into the next tile
            var back = new Vector2(along.Y, -along.X);
            for (var distance = 0f; distance < length && placed.Count < count; distance += 0.8f)
            {
                var model = models[random.Next(models.Length)];
                var middle = from + along * (distance + model.Width / 2) + back * (Depth / 2);
                if (!TryToReserve(middle, along * (model.Width / 2), back * (Depth / 2), half, taken))
                    continue;
                placed.Add(new(model, new(middle.X, 0, middle.Y), Rotations.Degrees(MathF.Atan2(-back.X, -back.Y))));
                distance += model.Width;
            }
        }
    }

    static bool TryToReserve(Vector2 middle, Vector2 side, Vector2 back, Vector2 half, PathsD taken)
    {
        Vector2[] corners = [middle - side - back, middle + side - back, middle + side + back, middle - side + back];
        if (corners.Any(corner => MathF.Abs(corner.X) > half.X + BeyondEdge || MathF.Abs(corner.Y) > half.Y + BeyondEdge))
            return false;
        PathsD plot = [[.. corners.Select(corner => new PointD(corner.X, corner.Y))]];
        if (Clipper.Area(Clipper.Intersect(plot, taken, FillRule.NonZero)) > OnPavement)
            return false;
        taken.AddRange(Clipper.InflatePaths(plot, 0.4, JoinType.Miter, EndType.Polygon));
        return true;
    }
}
