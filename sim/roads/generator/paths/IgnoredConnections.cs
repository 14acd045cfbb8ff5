namespace Streethaul.Sim.Roads;

/// <summary>Two nodes of a piece, by their slots, in any order.</summary>
public sealed class IgnoredConnection
{
    public int First;
    public int Second;

    internal bool Joins(int slot, int other) => First == slot && Second == other || First == other && Second == slot;
}

/// <summary>Stores between which nodes of a piece no automatic paths are created.</summary>
public static class IgnoredConnections
{
    /// <summary>For a path that was deleted by hand.</summary>
    public static void AddAutoIgnore(this RoadSegmentCreator creator, Path path)
    {
        if (path is not { SourceTrafficNode: { } source, ConnectedTrafficNode: { } target } || creator.IsIgnored(source, target))
            return;
        creator.ignoreConnections.Add(new() { First = source.TempCreatorLocalIndex, Second = target.TempCreatorLocalIndex });
    }

    public static void RemoveIgnore(this RoadSegmentCreator creator, int ignoreIndex)
    {
        if (ignoreIndex >= 0 && ignoreIndex < creator.ignoreConnections.Count)
            creator.ignoreConnections.RemoveAt(ignoreIndex);
    }

    internal static bool IsIgnored(this RoadSegmentCreator creator, TrafficNode source, TrafficNode target) =>
        creator.ignoreConnections.Exists(pair => pair.Joins(source.TempCreatorLocalIndex, target.TempCreatorLocalIndex));
}
