using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Samples.Debug;

/// <summary>A lane on which a debugger spawns a test car, with its settings.</summary>
public sealed class TrafficSpawnTestInfo
{
    public TrafficLightCrossroad? RelatedTrafficLightCrossroad;
    public Path? Path;

    /// <summary>Whether the lane is highlighted while the debugger's panel is open.</summary>
    public bool HighLight = true;

    /// <summary>Whether the car stands still instead of driving off.</summary>
    public bool IdleCar;

    /// <summary>Whether only the first request spawns a car here.</summary>
    public bool SpawnOnce;

    /// <summary>Used if every lane has a model of its own.</summary>
    public int CarModel;

    /// <summary>Where the car spawns: 0 is the start of the path, 1 its end.</summary>
    public float NormalizedPathPosition;

    /// <summary>Seconds between the request and the car.</summary>
    public float SpawnDelay;

    // ---- indexes by which the path can be found if the reference to it is lost; -1 for none ----

    public int TrafficNodeIndex = -1; // in the road piece
    public int PathLaneIndex = -1; // among the node's inner lanes
    public int PathIndexInLane = -1;

    /// <summary>Whether the path starts on a lane. Only such a path can have a car.</summary>
    internal bool HasLane => Path.Exists() && Path.SourceLaneIndex >= 0;
}
