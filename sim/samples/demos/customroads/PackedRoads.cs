using System.Text.Json;
using System.Text.Json.Serialization;

namespace Streethaul.Sim.Samples.Demos.CustomRoads;

/// <summary>Centre lines of streets, as their file holds them.</summary>
public sealed class AllRoads
{
    /// <summary>Metres from the world's middle. The road builder walks every line in steps of a few metres.</summary>
    const float Farthest = 20_000;

    [JsonInclude]
    public List<PackedRoad> allRoads = [];

    /// <summary>Takes only what roads can be built from.</summary>
    /// <exception cref="JsonException">It says what is wrong.</exception>
    public static AllRoads Parse(string text)
    {
        var roads = JsonSerializer.Deserialize<AllRoads>(text) ?? throw new JsonException("There are no roads.");
        if (roads.allRoads is null)
            throw new JsonException("The list of roads is missing.");
        for (int i = 0; i < roads.allRoads.Count; i++)
            if (MistakeIn(roads.allRoads[i]) is { } mistake)
                throw new JsonException($"Road {i} {mistake}.");
        return roads;
    }

    static string? MistakeIn(PackedRoad? road)
    {
        if (road?.roadX is null || road.roadZ is null)
            return "lacks its points";
        if (road.roadX.Count != road.roadZ.Count)
            return $"has {road.roadX.Count} x for {road.roadZ.Count} z";
        return road.roadX.Concat(road.roadZ).All(static place => MathF.Abs(place) <= Farthest) ? null : "leads out of the world";
    }
}

/// <summary>One line: its points' places east and north, in metres.</summary>
public sealed class PackedRoad
{
    [JsonInclude]
    public List<float> roadX = [], roadZ = [];

    internal List<Vector3> Points => [.. roadX.Zip(roadZ, static (x, z) => new Vector3(x, 0, z))];
}
