namespace Streethaul.Sim.Npc;

public struct PathMeshQueryPointers
{
    public PathMeshQueryPointer[] PointerArray;

    /// <summary>Reserves a query that no other thread uses. There are as many queries as threads.</summary>
    internal readonly PathMeshQueryPointer Take()
    {
        foreach (var pointer in PointerArray)
            if (pointer.TryReserve())
                return pointer;
        throw new InvalidOperationException("More threads plan paths than there are queries.");
    }
}

/// <summary>Creates the queries that are used to plan paths.</summary>
[CreatedOnRequest]
[RunsIn<LateInitGroup>(OrderLast = true)]
public sealed class PathMeshQuerySystem : EntitySystem
{
    protected override void OnUpdate()
    {
        Enabled = false;
        var nodeMax =
            (Entities.HasSingleton<PathSettings>() ? Entities.Singleton<PathSettings>() : PathSettings.Default).PathMeshQueryNodeMax;
        var mesh = NavigationMesh.Of(World.Host!);
        Entities.Add(Entities.Create(), new PathMeshQueryPointers
        {
            PointerArray = [.. Enumerable.Range(0, Environment.ProcessorCount)
                .Select(_ => new PathMeshQueryPointer(new NavigationQuery(mesh, nodeMax)))],
        });
    }
}
