/*
 * Each update turns the distances measured by NpcRaycastGroundSystem into standing or falling.
 * OnUpdate fetches the shared config before it starts the parallel job, and Execute follows each
 * character's reference to its caster entity. StartFalling opens a fall and Land closes it, so a
 * character leaves the falling state only through the animation's report, not through distance
 * alone.
 */
using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Decides whether a character stands or falls, by its distance from the ground. A fall ends when the animation reports that the
/// character's feet have touched the ground.
/// </summary>
[CreatedOnRequest]
[RunsIn<SimulationGroup>]
public sealed class NpcGroundStateSystem : EntitySystem, IChunkJob
{
    Query characters = null!;
    NpcGroundConfig config = null!;

    protected override void OnCreate()
    {
        // AnimatorFallingState is matched by presence, because it is off for characters that stand
        // and Execute has to switch it on.
        characters = Entities.Query()
            .All<NpcTypeComponent, PhysicsMass, GroundCasterRef, LocalTransform>().All<NpcStateComponent, AnimatorStateComponent>()
            .Present<AnimatorFallingState>();
        RunsOnlyWith(characters);
        RunsOnlyWith<NpcGroundConfigReference>();
    }

    protected override void OnUpdate()
    {
        config = Entities.Singleton<NpcGroundConfigReference>().Config;
        characters.RunParallel(this);
    }

    public void Execute(Chunk chunk)
    {
        var casters = chunk.Read<GroundCasterRef>();
        var states = chunk.Write<NpcStateComponent>();
        var movements = chunk.Write<AnimatorStateComponent>();
        var isFalling = chunk.Enabled<AnimatorFallingState>();
        foreach (var i in chunk)
        {
            var ground = Entities.Read<GroundCasterComponent>(casters[i].CasterEntity);
            // IsLanded follows distance alone and is renewed even during a fall. With the default
            // config, ground at 1 m leaves a character that isn't falling neither landed nor
            // grounded, yet starts no fall, since that takes more than 2 m or a miss.
            states[i].IsLanded = ground.Distance < config.GroundedDistance;
            if (states[i].IsFalling)
                Land(ground, ref states[i], ref movements[i]);
            else if (ground.Distance > config.FallingDistance || !ground.Hit)
                StartFalling(ground, ref states[i], ref movements[i]);
            else
                states[i].IsGrounded = states[i].IsLanded;
            isFalling[i] = states[i].IsFalling;
        }
    }

    void StartFalling(in GroundCasterComponent ground, ref NpcStateComponent state, ref AnimatorStateComponent movement)
    {
        state.IsGrounded = false;
        state.IsFalling = true;
        // With the default 6 m, ground at 5 m makes a short fall. A miss has the distance
        // float.MaxValue and makes a long one.
        movement.ShortFalling = ground.Distance < config.StopFallingDistance;
    }

    void Land(in GroundCasterComponent ground, ref NpcStateComponent state, ref AnimatorStateComponent movement)
    {
        if (ground.Distance < config.StopFallingDistance)
            movement.StartedLanding = true;
        if (!movement.IsLanded)
            return;
        state.IsFalling = false;
        state.IsGrounded = true;
        movement.StartedLanding = false;
        // The report is used up here. If it stayed set, the next fall would end on its first
        // update.
        movement.IsLanded = false;
        movement.IsFalling = false;
    }
}
