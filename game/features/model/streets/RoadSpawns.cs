using System.Numerics;

namespace Streethaul.Features;

/// <summary>Positions for objects beside a road. The three lists have one entry each for every position.</summary>
public sealed class RoadSpawns
{
    /// <summary>The index of the side line's edge beside which the position lies.</summary>
    public readonly List<int> spawnToEdge = [];
    public readonly List<Vector3> spawnPoints = [];

    /// <summary>The direction in which an object faces, which is towards the road.</summary>
    public readonly List<Vector3> spawnDirections = [];

    public void Add(Vector3 point, Vector3 direction, int edge)
    {
        spawnPoints.Add(point);
        spawnDirections.Add(direction);
        spawnToEdge.Add(edge);
    }
}
