/*
 * Looks through the knocked-down pedestrians for those who are dead, pooled or culled, and settles
 * what happens to their ragdolls. The dead keep theirs for the usual time, while the ragdolls of
 * the living go back to the pool.
 */
using Streethaul.Sim.Culling;
using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Handles the ragdolls of pedestrians who die or are removed while they lie on the ground.</summary>
[CreatedOnRequest]
[RunsIn<BeforeDestroyGroup>(OrderLast = true)]
public sealed class TemporaryRagdollCleanSystem : EntitySystem
{
    /// <summary>
    /// Collected first, so that ragdolls are changed only after the walk over the chunks.
    /// </summary>
    readonly List<Entity> leaving = [];
    Query fallen = null!;

    public PedestrianRagdollSpawner pedestrianRagdollSpawner = null!;

    protected override void OnCreate()
    {
        fallen = Entities.Query()
            .All<TemporaryRagdollTag>()
            .Present<RagdollComponent, AliveTag>()
            .Present<PooledEventTag, CulledEventTag>()
            .None<NpcTag>();
        RunsOnlyWith(fallen);
    }

    protected override void OnUpdate()
    {
        leaving.Clear();
        foreach (var chunk in fallen)
        {
            var isAlive = chunk.Enabled<AliveTag>();
            var isPooled = chunk.Enabled<PooledEventTag>();
            var isCulled = chunk.Enabled<CulledEventTag>();
            foreach (var i in chunk)
                if (!isAlive[i] || isPooled[i] || isCulled[i])
                    leaving.Add(chunk.Entities[i]);
        }
        foreach (var person in leaving)
        {
            if (pedestrianRagdollSpawner.GetRagdoll(person) is not { } body)
                continue;
            // Death is tested before removal, so a pedestrian who is both dead and culled keeps
            // his ragdoll. Reactivate replaces the 9999 seconds of a survivor with
            // ragdollEnabledDuration.
            if (!Entities.IsEnabled<AliveTag>(person))
            {
                body.Activate();
                pedestrianRagdollSpawner.Reactivate(body);
                continue;
            }
            // The spawner must forget the ragdoll before the pool gets it, or it would go on
            // updating a pooled object and react when its time expires.
            pedestrianRagdollSpawner.RemoveRagdoll(body);
            ObjectPoolHelper.ReturnToPool(body.Object);
        }
    }
}
