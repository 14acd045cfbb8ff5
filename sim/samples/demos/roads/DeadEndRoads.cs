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

        /// <summary>The lanes from which paths lead here, once for each path.</summary>
        public readonly List<Lanes> Previous = [];

        /// <summary>Number of paths that lead on to roads with an exit.</summary>
        public int Exits;
        public bool IsDestination;

        public bool LeadsOn => Exits > 0 || IsDestination;
    }

    /// <summary>Raised when all roads were checked because some of them had changed.</summary>
    public event Action? Checked;

    readonly Dictionary<Entity, TrafficNodeSettingsComponent> closed = [];
    RuntimeRoadManager manager = null!;
    bool isChanged;

    /// <summary>Runs before anything else changes the roads in this frame, so all changes of the last frame are complete.</summary>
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
        FollowDeadEnds(all);
        foreach (var lanes in all)
            foreach (var node in lanes.Nodes)
                if (lanes.LeadsOn && lanes.Previous.Count > 0)
                    Open(node);
                else
                    Close(node);
        foreach (var node in closed.Keys.ToArray())
            if (!Entities.Exists(node))
                closed.Remove(node);
        Checked?.Invoke();
    }

    List<Lanes> FindLanes()
    {
        var all = new List<Lanes>();
        var lanesOf = new Dictionary<Entity, Lanes>();
        foreach (var end in manager.Nodes)
            foreach (var isExternal in (ReadOnlySpan<bool>)[false, true])
            {
                Lanes? lanes = null;
                for (var lane = 0; lane < end.GetLaneCount(isExternal); lane++)
                {
                    var node = manager.TryToGetEntity(end, rightDirection: !isExternal, lane);
                    // Where two roads meet, both ends have the same lanes.
                    if (lanesOf.TryGetValue(node, out var known))
                        lanes = known;
                    else
                    {
                        if (lanes is null)
                            all.Add(lanes = new());
                        lanesOf.Add(node, lanes);
                        lanes.Nodes.Add(node);
                    }
                }
            }
        foreach (var lanes in all)
            foreach (var node in lanes.Nodes)
                AddPaths(node, lanes, lanesOf);
        return all;
    }

    void AddPaths(Entity node, Lanes lanes, Dictionary<Entity, Lanes> lanesOf)
    {
        lanes.IsDestination |= Entities.Read<TrafficNodeSettingsComponent>(node).DestroyNode;
        foreach (ref readonly var path in Entities.Buffer<PathConnectionElement>(node))
            if (lanesOf.TryGetValue(path.ConnectedNodeEntity, out var next))
            {
                lanes.Exits++;
                next.Previous.Add(lanes);
            }
    }

    /// <summary>A road that only leads to dead ends is a dead end too.</summary>
    static void FollowDeadEnds(List<Lanes> all)
    {
        var deadEnds = new Queue<Lanes>(all.Where(static lanes => !lanes.LeadsOn));
        while (deadEnds.TryDequeue(out var deadEnd))
            foreach (var lanes in deadEnd.Previous)
            {
                lanes.Exits--;
                if (!lanes.LeadsOn)
                    deadEnds.Enqueue(lanes);
            }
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
