using Streethaul.Sim.Npc;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Which of the shared queries somebody uses; -1 for none.</summary>
public struct NavQueryIndexComponent
{
    public int Value;
}

/// <summary>Enabled while somebody asks for a query.</summary>
public struct NavQueryAllocateIndexTag;

/// <summary>
/// Makes as many queries of the navigation mesh as people may need at once. Each
/// belongs to one person at a time, so all can look round side by side.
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

        /// <summary>The queries that nobody uses. Only the main thread touches them.</summary>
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
        int count = Math.Max(MAX_QUERIES, 2 * Entities.Singleton<PedestrianSpawnSettingsReference>().Config.MinPedestrianCount);
        Entities.Add(Entities.Create(), new Singleton
        {
            NavMeshQueries = [.. Enumerable.Range(0, count).Select(_ => new NavigationQuery(mesh, NodeMax))],
            FreeIndices = new Queue<int>(Enumerable.Range(0, count)),
        });
        Enabled = false;
    }
}
