using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Samples;

/// <summary>Moves the physics bodies of characters according to their input.</summary>
[CreatedOnRequest]
[RunsIn<FixedStepGroup>]
public sealed class NpcControllerSystem : EntitySystem, IChunkJob
{
    const float FallSpeed = 9.81f; // m/s

    /// <summary>Multiplies the share of speed that a weapon leaves to a character, so that a light weapon doesn't slow it down.</summary>
    const float SpeedFactor = 1.2f;

    /// <summary>A character always keeps this share of its speed.</summary>
    const float LeastShare = 0.3f;

    Query characters = null!;

    protected override void OnCreate()
    {
        characters = Entities.Query()
            .All<NpcTag, InputComponent, NpcStateComponent, NpcCombatStateComponent>()
            .All<LocalTransform, PhysicsVelocity, AnimatorMovementComponent>();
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
        var steps = chunk.Write<AnimatorMovementComponent>();
        var worlds = chunk.Write<PhysicsWorldIndex>();
        var isAlive = chunk.Enabled<AliveTag>();
        foreach (var i in chunk)
        {
            // A dead character is shown by its ragdoll. Its own body would walk on invisibly, and be an obstacle.
            if (!isAlive[i])
                worlds[i] = PhysicsWorldIndex.Parked;
            else if (states[i].IsGrounded)
            {
                // The downward speed is kept. Without it the character would hop down a ramp.
                var sinking = MathF.Min(velocities[i].Linear.Y, 0);
                velocities[i].Linear = Walk(inputs[i], combats[i], ref steps[i]) with { Y = sinking };
                velocities[i].Angular = Vector3.Zero;
                Face(inputs[i], ref poses[i]);
            }
            else if (!states[i].IsLanded)
                velocities[i].Linear.Y = -FallSpeed;
        }
    }

    Vector3 Walk(in InputComponent input, in NpcCombatStateComponent combat, ref AnimatorMovementComponent step)
    {
        var movement = new Vector3(input.MovingInput.X, 0, input.MovingInput.Y);
        var blend = new WalkBlend(input.ShootDirection.To2DSpace(), input.MovingInput);
        if (movement.IsZero())
        {
            movement = Vector3.Zero;
            step.TargetForwardLerp = 0;
        }
        else
        {
            step.TargetForwardLerp = blend.Target(movement.Length());
            step.CurrentForwardLerp = blend.InWalkingDirection(step.CurrentForwardLerp);
        }
        var speed = MathF.Abs(step.CurrentForwardLerp) > WalkBlend.MINUMUM_LERP_VALUE
            ? WalkBlend.Speed(step.CurrentForwardLerp, ShareOfSpeed(combat, blend.IsBackwards))
            : 0;
        step.CurrentSideLerp = blend.Side;
        step.CurrentForwardLerp = WalkBlend.Ease(step.CurrentForwardLerp, step.TargetForwardLerp, World.Time.DeltaTime);
        return movement * speed;
    }

    static float ShareOfSpeed(in NpcCombatStateComponent combat, bool isBackwards)
    {
        var weapon = combat.IsShooting && combat.ReducationFactor != 0 ? Math.Clamp(combat.ReducationFactor * SpeedFactor, 0, 1) : 1;
        return Math.Clamp(isBackwards ? weapon * WalkBlend.BACKWARD_PENALTY_SPEED : weapon, LeastShare, 1);
    }

    /// <summary>The character turns to where it aims or, if it doesn't aim, to where it walks.</summary>
    static void Face(in InputComponent input, ref LocalTransform pose)
    {
        var ahead = input.ShootDirection.Flat();
        if (ahead.IsZero())
            ahead = new Vector3(input.MovingInput.X, 0, input.MovingInput.Y);
        if (!ahead.IsZero())
            pose.Rotation = Rotations.Look(ahead);
    }
}
