using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>
/// Walks a character as it likes, and shows all that a controller of one's own has to do: move its object, say who stands for the player,
/// and give his entity the component by which cars offer themselves to him. Cars switch the object off while he sits in them.
/// </summary>
sealed class CourierController : SceneComponent, IRuntimeEntityComponentSetProvider, IRuntimeInitEntity
{
    // M/s, as fast as his feet go in these movements.
    const float WalkingSpeed = 1.4f, RunningSpeed = 3.2f;

    /// <summary>A stick that is pushed less far lets him walk.</summary>
    const float RunsFrom = 0.7f;

    CharacterController feet = null!;
    Animator animator = null!;
    AnimationState shown = AnimationState.Idle;

    public IMotionInput Input { get; set; } = null!;
    public PlayerActorTracker Player { get; set; } = null!;

    // ---- walking ----

    protected override void Wake()
    {
        feet = Get<CharacterController>()!;
        animator = Get<Animator>()!;
    }

    protected override void FixedStep()
    {
        var step = PhysicsWorld.Of(Host).Gravity * Host.Time.FixedDelta;
        var way = feet.IsGrounded ? Input.MovementInput : Vector3.Zero;
        float strength = way.Length();
        bool walks = strength > 0.1f, runs = strength > RunsFrom;
        if (walks)
        {
            Transform.Rotation = Rotations.Look(way);
            step += way / strength * ((runs ? RunningSpeed : WalkingSpeed) * Host.Time.FixedDelta);
        }
        feet.Move(step);
        Show(runs ? AnimationState.Running : walks ? AnimationState.Walking : AnimationState.Idle);
    }

    void Show(AnimationState state)
    {
        if (state != shown)
            PeopleController.Show(animator, shown = state);
    }

    // ---- getting in and out ----

    protected override void TurnedOn() => Player.Actor = Object;

    protected override void TurnedOff()
    {
        if (Transform.Parent?.Object.Get<CarSlot>() is not { } seat)
            return;
        seat.ShootingSlot = false; // he has no gun to come to the window with
        Player.Actor = seat.CarParent.Object;
    }

    public ComponentType[] GetComponentSet() => [ComponentType.Of<PlayerNpcComponent>()];

    public void Initialize(EntityManager entityManager, SceneObject root, Entity entity) =>
        entityManager.Write<PlayerNpcComponent>(entity).AvailableCarEntityIndex = -1;
}
