/*
 * Builds a new graph when the system starts to run, which needs a PathGraphReference.
 * OnStartRunning does the whole work: it fills the graph, swaps it for the former one, destroys
 * the reference and wakes the grid.
 */
namespace Streethaul.Sim.Roads;

/// <summary>
/// Creates the road graph from the authored roads once they are loaded, and publishes it as <see cref="Singleton"/>. Roads that are loaded
/// later replace it.
/// </summary>
public sealed partial class PathGraphSystem : EntitySystem
{
    /// <summary>
    /// The first length of the array of lists in PathLists, which grows beyond it on demand.
    /// </summary>
    public const int HashMapCapacity = 10000;
    public const int RemoveContainerCapacity = 100;

    protected override void OnCreate() => RunsOnlyWith<PathGraphReference>();

    protected override void OnStartRunning()
    {
        var source = Entities.Query().All<PathGraphReference>().Single();
        var graph = new Singleton();
        // Without a Graph, an empty one is still published.
        if (Entities.Read<PathGraphReference>(source).Graph is { } authored)
            Fill(graph, authored.Paths);
        foreach (var former in Entities.Query().All<Singleton>().ToArray())
            Entities.Destroy(former);
        Entities.Add(Entities.Create(), graph);
        Entities.Destroy(source);
        // The grid disables itself after each run, so without this it would keep the former
        // graph's points.
        if (World.Find<PathHashMapSystem>() is { } grid)
            grid.Enabled = true;
    }

    protected override void OnUpdate() { }

    static void Fill(Singleton graph, PathBlobData[] paths)
    {
        for (var i = 0; i < paths.Length; i++)
            graph.AddPath(paths[i].Path with { PathIndex = i });
        // A second pass, as links also change the data of other paths: if path 0 leads to path 5,
        // path 5 must already exist to count it.
        for (var i = 0; i < paths.Length; i++)
            Relate(graph, i, paths[i]);
    }

    static void Relate(Singleton graph, int path, PathBlobData authored)
    {
        foreach (var next in authored.NextConnectedPathsIndexes)
        {
            graph.AddConnectedPath(path, next);
            if (graph.Exist(next))
                graph.AddConnectedByPath(next, path);
        }
        foreach (var crossing in authored.IntersectedPaths)
            graph.AddIntersection(path, crossing);
        if (authored.NeighbourPathsIndexes.Length > 0)
            graph.AddNeighbourPaths(path, authored.NeighbourPathsIndexes);
        // With three parallels, the first of them oncoming, ParallelCount grows by 2.
        if (authored.ParallelPathsIndexes.Length > 0)
            graph.AddParallelPaths(path, authored.ParallelPathsIndexes, authored.HasOppositeLane);
        if (authored.RouteNodes.Length > 0)
            graph.AddRouteNodes(path, authored.RouteNodes);
    }
}
