using System.Numerics;

namespace Streethaul.Features;

/// <summary>Places beside a road at which something may stand. The three lists run side by side.</summary>
public sealed class RoadSpawns
{
    /// <summary>Which side edge the place belongs to.</summary>
    public readonly List<int> spawnToEdge = [];
    public readonly List<Vector3> spawnPoints = [];

    /// <summary>Where an object looks: towards the road.</summary>
    public readonly List<Vector3> spawnDirections = [];

    public void Add(Vector3 point, Vector3 direction, int edge)
    {
        spawnPoints.Add(point);
        spawnDirections.Add(direction);
        spawnToEdge.Add(edge);
    }
}
