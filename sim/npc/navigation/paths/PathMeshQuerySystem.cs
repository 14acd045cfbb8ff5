namespace Streethaul.Sim.Npc;

/// <summary>What one thread needs to plan a way. The arrays are made once, so that planning allocates nothing.</summary>
public sealed class PathMeshQueryPointer(NavigationQuery query)
{
    int isTaken;

    public NavigationQuery QueryValue { get; } = query;

    /// <summary>The polygons that the last way crosses.</summary>
    public NavigationPolygon?[] PolygonIdArray { get; } = new NavigationPolygon?[PathConstants.PATH_NODE_MAX];
    public NavigationLocation[] StraightPathArray { get; } = new NavigationLocation[PathConstants.PATH_NODE_MAX];
    public StraightPathFlags[] StraightPathFlagsArray { get; } = new StraightPathFlags[PathConstants.PATH_NODE_MAX];
    public float[] VertexSideArray { get; } = new float[PathConstants.PATH_NODE_MAX];

    internal bool TryTake() => Interlocked.CompareExchange(ref isTaken, 1, 0) == 0;
    internal void Return() => Volatile.Write(ref isTaken, 0);
}

public struct PathMeshQueryPointers
{
    public PathMeshQueryPointer[] PointerArray;

    /// <summary>One that no other thread uses. There are more than threads.</summary>
    internal readonly PathMeshQueryPointer Take()
    {
        foreach (var pointer in PointerArray)
            if (pointer.TryTake()) return pointer;
        throw new InvalidOperationException("More threads plan ways than there are queries.");
    }
}

/// <summary>Makes the queries with which ways are planned.</summary>
[CreatedOnRequest]
[RunsIn<LateInitGroup>(OrderLast = true)]
public sealed class PathMeshQuerySystem : EntitySystem
{
    protected override void OnUpdate()
    {
        Enabled = false;
        int nodeMax = (Entities.HasSingleton<PathSettings>() ? Entities.Singleton<PathSettings>() : PathSettings.Default).PathMeshQueryNodeMax;
        var mesh = NavigationMesh.Of(World.Host!);
        Entities.Add(Entities.Create(), new PathMeshQueryPointers
        {
            PointerArray = [.. Enumerable.Range(0, Environment.ProcessorCount).Select(_ => new PathMeshQueryPointer(new NavigationQuery(mesh, nodeMax)))],
        });
    }
}
