/*
 * Finds cars whose load tag is off but whose tracker no longer exists, and makes them eligible for
 * NavMeshObstacleLoader again. It creates nothing itself, and the loader still applies its minimum
 * time between two loads.
 */
using Streethaul.Sim.Culling;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Npc;

/// <summary>Requests a new obstacle for cars that have lost theirs, once they are back in range or in view.</summary>
[CreatedOnRequest]
[RunsIn<PreEarlyJobGroup>]
public sealed class NavMeshObstacleResetLoadSystem : EntitySystem, IChunkJob
{
    Query carsInView = null!, carsInReach = null!;

    protected override void OnCreate()
    {
        carsInView = Entities.Query().Off<NavMeshObstacleLoadTag>().All<InViewOfCameraTag, NavMeshObstacleData>();
        carsInReach = Entities.Query()
            .Off<NavMeshObstacleLoadTag>()
            .Any<InViewOfCameraTag, InPermittedRangeTag>()
            .All<NavMeshObstacleData>();
        // This is the wider of the two queries, so the check holds whichever one OnUpdate picks.
        RunsOnlyWith(carsInReach);
        RunsOnlyWith<TrafficNavMeshLoaderConfigReference>();
    }

    protected override void OnUpdate() =>
        (Entities.Singleton<TrafficNavMeshLoaderConfigReference>().Config.LoadOnlyInView ? carsInView : carsInReach).RunParallel(this);

    public void Execute(Chunk chunk)
    {
        var obstacles = chunk.Write<NavMeshObstacleData>();
        var wants = chunk.Enabled<NavMeshObstacleLoadTag>();
        foreach (var i in chunk)
        {
            // The tracker's own component shows that it still exists. A car without a tracker
            // fails this test too.
            if (Entities.Has<EntityTrackerComponent>(obstacles[i].ObstacleEntity))
                continue;
            // The loader skips a car whose ObstacleEntity is set, so enabling the tag alone would
            // leave it waiting forever.
            obstacles[i].ObstacleEntity = Entity.Null;
            wants[i] = true;
        }
    }
}
