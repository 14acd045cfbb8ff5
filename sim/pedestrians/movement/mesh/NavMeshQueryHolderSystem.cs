using Streethaul.Sim.Npc;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Index of the shared navigation query that the pedestrian uses; -1 for none.</summary>
public struct NavQueryIndexComponent
{
    public int Value;
}

/// <summary>Enabled while the pedestrian asks for a query.</summary>
public struct NavQueryAllocateIndexTag;

/// <summary>
/// Creates the navigation queries that pedestrians share. Each query belongs to
/// one pedestrian at a time, so that jobs can use them in parallel.
/// </summary>
[CreatedOnRequest]
[RunsIn<LateInitGroup>]
public sealed class NavMeshQueryHolderSystem : EntitySystem
{
    const int MAX_QUERIES = 1000;
    const int NodeMax = 1024;

    public struct Singleton
    {
        public NavigationQuery[] NavMeshQueries;

        /// <summary>Indices of the free queries. Only the main thread may use this queue.</summary>
        public Queue<int> FreeIndices;
    }

    protected override void OnCreate()
    {
        RunsOnlyWith<PedestrianSpawnSettingsReference>();
        RunsOnlyWith<NpcHashMapSystem.Singleton>();
        RunsOnlyWith<CarHashMapSystem.Singleton>();
    }

    protected override void OnUpdate()
    {
        var mesh = NavigationMesh.Of(World.Host!);
        var count = Math.Max(MAX_QUERIES, 2 * Entities.Singleton<PedestrianSpawnSettingsReference>().Config.MinPedestrianCount);
        Entities.Add(Entities.Create(), new Singleton
        {
            NavMeshQueries = [.. Enumerable.Range(0, count).Select(_ => new NavigationQuery(mesh, NodeMax))],
            FreeIndices = new Queue<int>(Enumerable.Range(0, count)),
        });
        Enabled = false;
    }
}
