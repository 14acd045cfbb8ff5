using System.Text.Json;
using System.Text.Json.Serialization;

namespace Streethaul.Splines;

/// <summary>The centre lines of streets, as they are stored in a file.</summary>
public sealed class AllRoads
{
    /// <summary>
    /// The largest coordinate, in metres, of a point of a road that is built. Longer roads would take too long, because the road builder
    /// moves along them in steps of a few metres.
    /// </summary>
    const float Farthest = 20_000;

    [JsonInclude]
    public List<PackedRoad> allRoads = [];

    /// <param name="areBuilt">
    /// False if the lines are only drawn and no roads are built from them. Then they may lie as densely and as far away as they like.
    /// </param>
    /// <exception cref="JsonException">The text is faulty. The message says why.</exception>
    public static AllRoads Parse(string text, bool areBuilt = true)
    {
        var roads = JsonSerializer.Deserialize<AllRoads>(text) ?? throw new JsonException("There are no roads.");
        if (roads.allRoads is null)
            throw new JsonException("The list of roads is missing.");
        for (var i = 0; i < roads.allRoads.Count; i++)
            if (FindFault(roads.allRoads[i], areBuilt ? Farthest : float.MaxValue) is { } fault)
                throw new JsonException($"Road {i} {fault}.");
        if (areBuilt && RoadDensity.FindExcess(roads.allRoads) is { } excess)
            throw new JsonException($"{excess} would take too long to build.");
        return roads;
    }

    /// <exception cref="JsonException">The file is faulty. The message contains its name and the reason.</exception>
    public static AllRoads Read(string file, bool areBuilt = true)
    {
        try
        {
            return Parse(File.ReadAllText(file), areBuilt);
        }
        catch (JsonException e)
        {
            throw new JsonException($"{file} can't be used: {e.Message}", e);
        }
    }

    /// <summary>Draws the roads as debug lines for one frame.</summary>
    public void Draw(Color color)
    {
        if (!DebugDraw.IsOn)
            return;
        foreach (var points in allRoads.Select(static road => road.Points))
            for (var i = 1; i < points.Count; i++)
                DebugDraw.Line(points[i - 1], points[i], color);
    }

    static string? FindFault(PackedRoad? road, float farthest)
    {
        if (road?.roadX is null || road.roadZ is null)
            return "has no points";
        if (road.roadX.Count != road.roadZ.Count)
            return $"has {road.roadX.Count} x coordinates but {road.roadZ.Count} z coordinates";
        if (road.roadX.Count < 2)
            return "has fewer than two points";
        return road.roadX.Concat(road.roadZ).All(x => MathF.Abs(x) <= farthest) ? null : "has a point that is too far away";
    }
}
