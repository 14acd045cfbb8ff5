using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Finds the people whom bullets have hit. It runs after <see cref="TrafficBulletCollisionSystem"/>, so a bullet that hit a car hits no
/// person.
/// </summary>
[CreatedOnRequest]
[RunsIn<LateSimulationGroup>]
[RunsAfter<TrafficBulletCollisionSystem>]
public sealed class NpcBulletCollisionSystem : BulletHitSystemBase
{
    MultiMap<int, NpcHashMapSystem.NpcHashEntityComponent> people = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        RunsOnlyWith<NpcHashMapSystem.Singleton>();
    }

    protected override void OnUpdate()
    {
        people = Entities.Singleton<NpcHashMapSystem.Singleton>().NpcMultiHashMap;
        base.OnUpdate();
    }

    protected override Entity FindTarget(in LocalTransform bullet, FactionType shooter, float flySpeed)
    {
        foreach (var key in HashMapHelper.GetHashMapPosition9Cells(bullet.Position.Flat()))
            foreach (ref readonly var person in people[key])
                if (CanHit(shooter, person.FactionType)
                    && Vector3.Distance(bullet.Position.Flat(), person.Position.Flat()) <= person.ColliderRadius)
                    return person.Entity;
        return Entity.Null;
    }
}
