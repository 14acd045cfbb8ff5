using System.Text.Json;
using System.Text.Json.Serialization;

namespace Streethaul.Splines;

/// <summary>Centre lines of streets, as a file holds them.</summary>
public sealed class AllRoads
{
    /// <summary>Metres from the world's middle. The road builder walks every line in steps of a few metres.</summary>
    const float Farthest = 20_000;

    /// <summary>What makes a quarter within a few seconds: the time grows with the square of all of these.</summary>
    const int MostRoads = 200, MostMetres = 15_000, MostAtOnePoint = 12;

    [JsonInclude]
    public List<PackedRoad> allRoads = [];

    /// <param name="areBuilt">Of lines that are only drawn there may be more.</param>
    /// <exception cref="JsonException">It says what is wrong.</exception>
    public static AllRoads Parse(string text, bool areBuilt = true)
    {
        var roads = JsonSerializer.Deserialize<AllRoads>(text) ?? throw new JsonException("There are no roads.");
        if (roads.allRoads is null)
            throw new JsonException("The list of roads is missing.");
        for (var i = 0; i < roads.allRoads.Count; i++)
            if (MistakeIn(roads.allRoads[i]) is { } mistake)
                throw new JsonException($"Road {i} {mistake}.");
        if (areBuilt && Excess(roads.allRoads) is { } excess)
            throw new JsonException($"{excess} would take too long to build.");
        return roads;
    }

    /// <exception cref="JsonException">It names the file and says what is wrong.</exception>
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

    /// <summary>As debug lines, for one frame.</summary>
    public void Draw(Color color)
    {
        if (!DebugDraw.IsOn)
            return;
        foreach (var points in allRoads.Select(static road => road.Points))
            for (var i = 1; i < points.Count; i++)
                DebugDraw.Line(points[i - 1], points[i], color);
    }

    static string? MistakeIn(PackedRoad? road)
    {
        if (road?.roadX is null || road.roadZ is null)
            return "lacks its points";
        if (road.roadX.Count != road.roadZ.Count)
            return $"has {road.roadX.Count} x for {road.roadZ.Count} z";
        if (road.roadX.Count < 2)
            return "leads nowhere";
        return road.roadX.Concat(road.roadZ).All(static place => MathF.Abs(place) <= Farthest) ? null : "leads out of the world";
    }

    static string? Excess(List<PackedRoad> roads)
    {
        if (roads.Count > MostRoads)
            return $"More than {MostRoads} roads";
        if (roads.Sum(static road => road.Length) > MostMetres)
            return $"Roads of more than {MostMetres / 1000} km";
        var crowds = roads.SelectMany(static road => road.Points.Distinct()).GroupBy(static point => point);
        return crowds.Any(static crowd => crowd.Count() > MostAtOnePoint) ? $"More than {MostAtOnePoint} roads through one point" : null;
    }
}
