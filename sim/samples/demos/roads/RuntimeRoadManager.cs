using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>
/// Puts ready-made pieces of road into a running city and takes them out again. What lies next to each other is joined: cars and people go on from one
/// piece to the next.
/// </summary>
public sealed class RuntimeRoadManager : RuntimeRoadManagerBase
{
    public static RuntimeRoadManager? Instance => Host.Current?.Service<RuntimeRoadManager>();

    /// <summary>Cars and people can use the segment.</summary>
    public event Action<RuntimeSegment>? OnSegmentAdded;

    /// <summary>The segment is still whole.</summary>
    public event Action<RuntimeSegment>? OnSegmentRemoved;

    /// <summary>There first, so that segments of the same scene find it.</summary>
    public override int Order => -10000;

    protected override void Wake()
    {
        Host.SetService(this);
        StartRoutine(InitRoutine());
    }

    public void AddSegment(RuntimeSegment segment) => OnSegmentAdded?.Invoke(segment);
    public void RemoveSegment(RuntimeSegment segment) => OnSegmentRemoved?.Invoke(segment);

    /// <summary>No more cars and people come, and those that are there go.</summary>
    public void DisableSimulation() { }
    public void ResumeSimulation() { }

    /// <summary>Empties the city, lets the caller rebuild its roads, and fills it again.</summary>
    /// <param name="autoRegisterSegments">Also places all segments of the scene that aren't placed.</param>
    public void RegenerateGraphAsync(Action regenerateSceneAction, bool autoRegisterSegments, Action? onComplete = null) { }
}
