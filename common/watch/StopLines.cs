using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Common;

/// <summary>A line at which cars wait for their light.</summary>
/// <param name="Forward">The direction in which cars cross it.</param>
/// <param name="IsGreen">Whether cars needn't stop. At yellow, the light is neither green nor red.</param>
readonly record struct StopLineAhead(Vector3 Place, Vector3 Forward, bool IsRed, bool IsGreen)
{
    /// <summary>Whether the driver looks at an arrow that only some of the cars on his lane obey.</summary>
    public bool IsArrow { get; init; }

    public bool IsBehind(Vector3 place) => Vector3.Dot(place - Place, Forward) > 0;
}

/// <summary>Finds the stop line before each car.</summary>
sealed class StopLines(EntityManager entities)
{
    readonly RuleMemory<(int Path, Entity Line)> tracks = new();

    TrafficNodeResolverSystem.RuntimePathDataRef Paths => entities.Singleton<TrafficNodeResolverSystem.RuntimePathDataRef>();

    /// <summary>
    /// Returns the next line with a light on the car's path, or null if there is none. Once the middle of the car has crossed the line, it
    /// is returned one last time. Has to be called once for each car between two calls of <see cref="EndMoment"/>.
    /// </summary>
    public StopLineAhead? Before(Entity car, Vector3 middle, int path)
    {
        if (!tracks.Knows(car, out var track))
            track = (-1, Entity.Null);
        // A car's path changes shortly before the stop line, so the old line is kept until the car has crossed it, or has changed lanes.
        if (track.Path != path && (track.Line == Entity.Null || Paths.TryToGetSourceNode(path) != track.Line))
            track = (path, LineAt(car, path, middle));
        var line = track.Line == Entity.Null ? (StopLineAhead?)null : Read(track.Line, car, path);
        if (line?.IsBehind(middle) == true)
            track = (track.Path, Entity.Null);
        tracks.Keep(car, track);
        return line;
    }

    public void EndMoment() => tracks.EndMoment();

    Entity LineAt(Entity car, int path, Vector3 middle)
    {
        var end = Paths.TryToGetConnectedNode(path);
        return LightAt(end, car, path) != LightState.Uninitialized && Read(end, car, path)?.IsBehind(middle) == false ? end : Entity.Null;
    }

    /// <summary>Returns null if the street has been removed.</summary>
    StopLineAhead? Read(Entity node, Entity car, int path)
    {
        var light = LightAt(node, car, path);
        return entities.TryRead(node, out LocalToWorld at)
            ? new(at.Position, at.Forward, light == LightState.Red, light == LightState.Green)
            {
                IsArrow = TryReadArrow(node, car, path, out _),
            }
            : null;
    }

    /// <summary>Returns the light that the driver obeys. It may be an arrow for the path that he takes behind the line.</summary>
    LightState LightAt(Entity node, Entity car, int path) =>
        entities.TryRead(node, out TrafficNodeComponent found)
        && (TryReadArrow(node, car, path, out var light) || entities.TryRead(found.LightEntity, out light))
            ? light.State : LightState.Uninitialized;

    bool TryReadArrow(Entity node, Entity car, int path, out LightHandlerComponent light) =>
        entities.TryRead(PathConnectionElement.LightOf(entities, node, path), out light)
        || entities.TryRead(PathConnectionElement.LightOf(entities, node, NextPathOf(car)), out light);

    int NextPathOf(Entity car) => entities.Read<TrafficDestinationComponent>(car).NextGlobalPathIndex;
}
