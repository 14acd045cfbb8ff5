using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Samples.Debug;

/// <summary>One lane on which a debugger puts a test car.</summary>
public sealed class TrafficSpawnTestInfo
{
    public TrafficLightCrossroad? RelatedTrafficLightCrossroad;
    public Path? Path;

    /// <summary>Shows the lane while the debugger's panel is open.</summary>
    public bool HighLight = true;

    /// <summary>The car stands still instead of driving off.</summary>
    public bool IdleCar;

    /// <summary>Only the first request makes a car here.</summary>
    public bool SpawnOnce;

    /// <summary>Used while every lane has a model of its own.</summary>
    public int CarModel;

    /// <summary>0 is the start of the path, 1 its end.</summary>
    public float NormalizedPathPosition;

    /// <summary>Seconds from the request to the car.</summary>
    public float SpawnDelay;

    /// <summary>
    /// Where the path is, should its reference be lost: the node in its crossroad, the inner lane, and the place in that lane. -1 for none.
    /// </summary>
    public int TrafficNodeIndex = -1, PathLaneIndex = -1, PathIndexInLane = -1;

    /// <summary>A path that starts on no lane can't have a car.</summary>
    internal bool HasLane => Path.Exists() && Path.SourceLaneIndex >= 0;
}
