/*
 * Turns pending falls into ragdolls. Each update walks the fallen pedestrians, reports the place
 * of the fall if TriggerSupported is set, and collects spawn data in a queue that
 * PedestrianRagdollSpawner works through after the walk. ShownPose adds the animation that the
 * pedestrian was showing, so that the ragdoll can start in the same pose. Initialize must supply
 * the spawner before an update finds anyone to spawn.
 */
using Streethaul.Sim.CrowdAnim;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Spawns the ragdolls that were requested, and reports each fall to the pedestrians nearby.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>(OrderLast = true)]
public sealed class RagdollSystem : EntitySystem
{
    /// <summary>
    /// Ragdolls to spawn once all fallen pedestrians are found. Waking scene objects may change entities, which the search must not meet.
    /// </summary>
    readonly Queue<ActivateRagdollData> activateRagdollQueue = new();
    Query npcQuery = null!;
    PedestrianRagdollSpawner pedestrianRagdollSpawner = null!;
    /// <summary>
    /// Needed only while TriggerSupported is true, so Initialize accepts null.
    /// </summary>
    NpcDeathEventConsumerSystem? npcDeathEventConsumerSystem;

    /// <summary>Whether a fall frightens other pedestrians.</summary>
    public bool TriggerSupported { get; set; }

    public void Initialize(PedestrianRagdollSpawner spawner, NpcDeathEventConsumerSystem? consumer)
    {
        pedestrianRagdollSpawner = spawner;
        npcDeathEventConsumerSystem = consumer;
    }

    protected override void OnCreate()
    {
        npcQuery = Entities.Query()
            .All<RagdollActivateEventTag, RagdollComponent, HasSkinTag>()
            .Present<StateComponent, PedestrianCommonSettings>()
            .None<PooledEventTag, CustomRagdollTag>();
        RunsOnlyWith(npcQuery);
        // The constructor of ShownPose reads this singleton, so no update may run without it.
        RunsOnlyWith<AnimatorDataProviderSystem.Singleton>();
    }

    protected override void OnUpdate()
    {
        var poses = new ShownPose(Entities, (float)World.Time.ElapsedTime);
        var spawns = Entities.Singleton<MiscConversionSettingsReference>().Config.DefaultRagdollSystem;
        foreach (var chunk in npcQuery)
        {
            var ragdolls = chunk.Read<RagdollComponent>();
            var settings = chunk.Read<PedestrianCommonSettings>();
            var isUp = chunk.Enabled<RagdollComponent>();
            foreach (var i in chunk)
            {
                // Switching RagdollComponent off takes the pedestrian out of the query, so a fall
                // is handled once, even if no ragdoll follows. TemporaryRagdollStateSystem
                // switches it on again when he is up.
                isUp[i] = false;
                ref readonly var ragdoll = ref ragdolls[i];
                if (TriggerSupported)
                    npcDeathEventConsumerSystem!.CreateConsumerWriter().Add(new NpcDeathEventData { Position = ragdoll.Position });
                // The fall has already been reported above, so a pedestrian without a ragdoll or
                // with a NaN position can still frighten others.
                if (!spawns || float.IsNaN(ragdoll.Position.X))
                    continue;
                // Temporal makes the spawner use its 9999 seconds instead of
                // ragdollEnabledDuration, because a survivor's ragdoll is removed when he gets up.
                var data = new ActivateRagdollData
                {
                    Entity = chunk.Entities[i],
                    SkinIndex = settings[i].SkinIndex,
                    Position = ragdoll.Position,
                    Rotation = ragdoll.Rotation,
                    ForceDirection = ragdoll.ForceDirection,
                    ForceMultiplier = ragdoll.ForceMultiplier,
                    DamageDealerID = ragdoll.DamageDealerID,
                    Temporal = chunk.Has<TemporaryRagdollTag>() && chunk.Enabled<TemporaryRagdollTag>()[i],
                };
                poses.Describe(chunk, i, ref data);
                activateRagdollQueue.Enqueue(data);
            }
        }
        while (activateRagdollQueue.TryDequeue(out var fallen))
            pedestrianRagdollSpawner.SpawnRagdoll(fallen);
    }
}
