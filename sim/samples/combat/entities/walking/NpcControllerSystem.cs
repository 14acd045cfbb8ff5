using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Samples;

/// <summary>Moves the bodies of characters as their input wants it.</summary>
[CreatedOnRequest]
[RunsIn<FixedStepGroup>]
public sealed class NpcControllerSystem : EntitySystem, IChunkJob
{
    const float FallSpeed = 9.81f; // m/s

    /// <summary>A light weapon slows nobody down.</summary>
    const float SpeedFactor = 1.2f;

    Query characters = null!;

    protected override void OnCreate()
    {
        characters = Entities.Query()
            .All<NpcTag, InputComponent, NpcStateComponent, NpcCombatStateComponent>().All<LocalTransform, PhysicsVelocity, AnimatorMovementComponent>();
        RunsOnlyWith(characters);
    }

    protected override void OnUpdate() => characters.RunParallel(this);

    public void Execute(Chunk chunk)
    {
        var inputs = chunk.Read<InputComponent>();
        var states = chunk.Read<NpcStateComponent>();
        var combats = chunk.Read<NpcCombatStateComponent>();
        var poses = chunk.Write<LocalTransform>();
        var velocities = chunk.Write<PhysicsVelocity>();
        var blends = chunk.Write<AnimatorMovementComponent>();
        foreach (int i in chunk)
        {
            if (!states[i].IsGrounded)
            {
                if (!states[i].IsLanded) velocities[i].Linear.Y = -FallSpeed;
                continue;
            }
            var movement = new Vector3(inputs[i].MovingInput.X, 0, inputs[i].MovingInput.Y);
            velocities[i].Linear = ArmedWalk.Step(
                ref blends[i], ref poses[i].Rotation, movement, inputs[i].ShootDirection, SpeedFactorOf(combats[i]), World.Time.DeltaTime);
            velocities[i].Angular = Vector3.Zero;
        }
    }

    static float SpeedFactorOf(in NpcCombatStateComponent combat) =>
        combat.IsShooting && combat.ReducationFactor != 0 ? Math.Clamp(combat.ReducationFactor * SpeedFactor, 0, 1) : 1;
}
