/*
 * Wakes scene objects that belong to entities: NpcRagdollSystem when a character falls,
 * NpcProcessHitReactionSystem when a living one is hit. Both first walk their query, mark the
 * request as handled and note the objects in a list, and only then call into those objects. The
 * calls can run scene code that changes entities, which must not happen during the walk.
 */
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Starts the fall of scene objects that are their own ragdolls. From then on the physics moves them.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadInitGroup>]
public sealed class NpcRagdollSystem : EntitySystem
{
    readonly record struct Falling(SceneObject Character, RagdollComponent Fall);

    readonly List<Falling> falling = [];
    /// <summary>
    /// Being dead is not a condition here: characters who were only knocked down match as well.
    /// </summary>
    Query dead = null!;

    protected override void OnCreate()
    {
        dead = Entities.Query()
            .All<RagdollActivateEventTag, RagdollComponent>()
            .Present<SceneObjectRef, CopyTransformToSceneObject>()
            .Any<NpcTag, CustomRagdollTag>();
        RunsOnlyWith(dead);
    }

    protected override void OnUpdate()
    {
        falling.Clear();
        foreach (var chunk in dead)
        {
            var ragdolls = chunk.Write<RagdollComponent>();
            var isUp = chunk.Enabled<RagdollComponent>();
            var leads = chunk.Enabled<CopyTransformToSceneObject>();
            var objects = chunk.Read<SceneObjectRef>();
            foreach (var i in chunk)
            {
                // Activated prevents a second start of the same fall. TemporaryRagdollStateSystem
                // clears it once the character is up, so that he can fall again.
                if (ragdolls[i].Activated)
                    continue;
                ragdolls[i].Activated = true;
                isUp[i] = false;
                // The entity must stop placing the object, or it would pull the body back from
                // where the physics moves it. FallLeader.GiveUp can switch this on again.
                leads[i] = false;
                if (objects[i].GetValue() is { } character)
                    falling.Add(new Falling(character, ragdolls[i]));
            }
        }
        // A character with its own reaction plays that and gets only the direction. Otherwise its
        // ragdoll gets a force multiplier of at least 1 and without an upper limit: 0 becomes 1,
        // and 8 stays 8, where PedestrianRagdollSpawner would use 5.
        foreach (var (character, fall) in falling)
            if (character.Get<INpcHitReaction>() is { } reaction)
                reaction.ActivateDeathEffect(fall.ForceDirection);
            else
                character.Get<PedestrianRagdoll>()?.SwitchActiveState(true, fall.ForceDirection, MathF.Max(1, fall.ForceMultiplier));
    }
}

/// <summary>Makes the scene objects of characters that game code controls play their reaction to a hit.</summary>
[CreatedOnRequest]
[RunsIn<StructuralSystemGroup>]
public sealed class NpcProcessHitReactionSystem : BeginSimulationSystemBase
{
    readonly record struct Hit(INpcHitReaction Character, HealthComponent Health);

    readonly List<Hit> reacting = [];
    Query hit = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        hit = Entities.Query().All<ProcessHitReactionTag, AliveTag>().Present<NpcTag, SceneObjectRef>().Present<HealthComponent>();
        RunsOnlyWith(hit);
    }

    protected override void OnUpdate()
    {
        reacting.Clear();
        foreach (var chunk in hit)
        {
            var objects = chunk.Read<SceneObjectRef>();
            var healths = chunk.Read<HealthComponent>();
            foreach (var i in chunk)
            {
                // The request is withdrawn even if the object is missing or has no reaction, so it
                // does not come up again. The change waits in the command buffer.
                GetCommandBuffer().SetEnabled<ProcessHitReactionTag>(chunk.Entities[i], false);
                if (objects[i].GetValue()?.Get<INpcHitReaction>() is { } character)
                    reacting.Add(new Hit(character, healths[i]));
            }
        }
        foreach (var (character, health) in reacting)
            character.HandleHitReaction(health.HitPosition, health.HitDirection);
    }
}
