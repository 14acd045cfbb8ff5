using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>
/// Closes roads that lead nowhere, so that cars don't drive into them, and keeps cars from appearing at the open end of a road. An end is
/// opened again as soon as another road continues it.
/// </summary>
public sealed class DeadEndRoads : SceneComponent
{
    /// <summary>The lanes at one end of a road that lead in the same direction. Cars can change between them before they arrive.</summary>
    sealed class Lanes
    {
        public readonly List<Entity> Nodes = [];
        public readonly HashSet<Lanes> Next = [], Previous = [];
        public bool IsDestination;
    }

    /// <summary>Raised when all roads were checked because some of them had changed.</summary>
    public event Action? Checked;

    readonly Dictionary<Entity, TrafficNodeSettingsComponent> closed = [];
    RuntimeRoadManager manager = null!;
    bool isChanged;

    /// <summary>Runs before anything else changes the roads in the frame, when all changes of the last one are complete.</summary>
    public override int Order => -100;

    EntityManager Entities => DefaultWorldHolder.Of(Host).Entities;

    protected override void Wake()
    {
        manager = RuntimeRoadManager.Instance!;
        manager.OnSegmentAdded += Note;
        manager.OnSegmentRemoved += Note;
    }

    protected override void Removed()
    {
        manager.OnSegmentAdded -= Note;
        manager.OnSegmentRemoved -= Note;
    }

    void Note(RuntimeSegment segment) => isChanged = true;

    protected override void EachFrame()
    {
        if (!isChanged)
            return;
        isChanged = false;
        var all = FindLanes();
        var deadEnds = FindDeadEnds(all);
        foreach (var lanes in all)
            foreach (var node in lanes.Nodes)
                if (lanes.Previous.Count == 0 || deadEnds.Contains(lanes))
                    Close(node);
                else
                    Open(node);
        foreach (var node in closed.Keys.ToArray())
            if (!Entities.Exists(node))
                closed.Remove(node);
        Checked?.Invoke();
    }

    HashSet<Lanes> FindLanes()
    {
        var lanesOf = new Dictionary<Entity, Lanes>();
        foreach (var end in manager.Nodes)
            foreach (var isExternal in (ReadOnlySpan<bool>)[false, true])
            {
                var nodes = Enumerable.Range(0, end.GetLaneCount(isExternal))
                    .Select(lane => manager.TryToGetEntity(end, rightDirection: !isExternal, lane))
                    .ToArray();
                // Where two roads meet, both ends have the same lanes.
                var lanes = nodes.Select(lanesOf.GetValueOrDefault).FirstOrDefault(static known => known is not null) ?? new();
                foreach (var node in nodes)
                    if (lanesOf.TryAdd(node, lanes))
                        lanes.Nodes.Add(node);
            }
        foreach (var (node, lanes) in lanesOf)
        {
            lanes.IsDestination |= Entities.Read<TrafficNodeSettingsComponent>(node).DestroyNode;
            foreach (ref readonly var path in Entities.Buffer<PathConnectionElement>(node))
                if (lanesOf.TryGetValue(path.ConnectedNodeEntity, out var next))
                {
                    lanes.Next.Add(next);
                    next.Previous.Add(lanes);
                }
        }
        return [.. lanesOf.Values];
    }

    static HashSet<Lanes> FindDeadEnds(HashSet<Lanes> all)
    {
        var deadEnds = all.Where(static lanes => lanes.Next.Count == 0 && !lanes.IsDestination).ToHashSet();
        var waiting = new Queue<Lanes>(deadEnds);
        while (waiting.TryDequeue(out var deadEnd))
            foreach (var lanes in deadEnd.Previous)
                if (!lanes.IsDestination && lanes.Next.IsSubsetOf(deadEnds) && deadEnds.Add(lanes))
                    waiting.Enqueue(lanes);
        return deadEnds;
    }

    void Close(Entity node)
    {
        ref var settings = ref Entities.Write<TrafficNodeSettingsComponent>(node);
        if (settings.IsClosed)
            return;
        closed[node] = settings;
        settings.Weight = 0;
        settings.IsAvailableForSpawn = settings.IsAvailableForSpawnTarget = false;
    }

    void Open(Entity node)
    {
        if (!closed.Remove(node, out var open))
            return;
        ref var settings = ref Entities.Write<TrafficNodeSettingsComponent>(node);
        if (settings.IsClosed)
            settings = open;
    }
}
