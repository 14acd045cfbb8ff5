using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>
/// An example of a custom controller for the player's character. Such a controller has to move its object, tell which object is the player
/// now, and give the entity the component by which cars can be entered. While the player sits in a car, this object is switched off.
/// </summary>
sealed class CourierController : SceneComponent, IRuntimeEntityComponentSetProvider, IRuntimeInitEntity
{
    // The speeds match those of the feet in the clips.
    const float WalkingSpeed = 1.4f; // m/s
    const float RunningSpeed = 3.2f; // m/s

    /// <summary>If a stick is pushed less far than this, the character walks instead of running.</summary>
    const float RunThreshold = 0.7f;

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
        var direction = feet.IsGrounded ? Input.MovementInput : Vector3.Zero;
        var strength = direction.Length();
        bool walks = strength > 0.1f, runs = strength > RunThreshold;
        if (walks)
        {
            Transform.Rotation = Rotations.Look(direction);
            step += direction / strength * ((runs ? RunningSpeed : WalkingSpeed) * Host.Time.FixedDelta);
        }
        feet.Move(step);
        Show(runs ? AnimationState.Running : walks ? AnimationState.Walking : AnimationState.Idle);
    }

    void Show(AnimationState state)
    {
        if (state != shown)
            PeopleAnimatorController.Show(animator, shown = state);
    }

    // ---- getting in and out ----

    protected override void TurnedOn() => Player.Actor = Object;

    protected override void TurnedOff()
    {
        if (Transform.Parent?.Object.Get<CarSlot>() is not { } seat)
            return;
        seat.ShootingSlot = false; // without a gun, the player never comes to the window
        Player.Actor = seat.CarParent.Object;
    }

    public ComponentType[] GetComponentSet() => [ComponentType.Of<PlayerNpcComponent>()];

    public void Initialize(EntityManager entityManager, SceneObject root, Entity entity) =>
        entityManager.Write<PlayerNpcComponent>(entity).AvailableCarEntityIndex = -1;
}
