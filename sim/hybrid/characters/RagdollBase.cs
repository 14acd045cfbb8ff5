using System.Collections;

namespace Streethaul.Sim.Hybrid;

/// <summary>
/// Lets a character fall and get up again. During a fall, physics moves the bones; otherwise the animator does. Each physics body
/// sits on a bone with one collider. The first body below the root belongs to the hips, the third to the head.
/// </summary>
public class RagdollBase : SceneComponent, IRagdoll
{
    public const float DEFAULT_RAGDOLL_FORCE = 10;

    const float LeastForceSq = 1e-10f;

    const float FromBack = 0, FromFront = 1, NotGettingUp = -1;

    /// <summary>Seconds in which the lying pose is blended into the animation of getting up.</summary>
    public float blendDuration = 0.5f;

    Body[] rigidbodies = [];
    Collider[] colliders = [];
    (Vector3 Position, Quaternion Rotation)[] restPoses = [];
    Collider? parentCollider;
    Body? parentRigidbody;
    Transform? headTransform;
    GetUpBlend? blend;
    Routine? gettingUp;

    public Animator? CurrentAnimator { get; private set; }
    public Transform? HipsTransform { get; private set; }
    public bool IsGettingUp { get; private set; }

    /// <summary>Whether the character stands upright each time its object is switched on.</summary>
    public bool AutoSwitchState { get; set; } = true;
    public bool AutoSwitchAnimator { get; set; } = true;

    /// <summary>Whether the bones return to their original pose when physics stops moving them.</summary>
    public bool AutoResetPosition { get; set; } = true;

    protected Vector3 ForceDirection { get; private set; }
    protected float ForceMultiplier { get; private set; } = 1;

    /// <summary>The animator's parameter that selects one of the animations of getting up.</summary>
    protected int GetUpHashParam { get; set; }

    /// <summary>The animator's state in which the character gets up.</summary>
    protected int GetUpHashState { get; set; }

    /// <summary>The animator's layer that has this state.</summary>
    protected int GetUpLayer { get; set; }

    protected override void Wake()
    {
        parentCollider = Get<Collider>();
        parentRigidbody = Get<Body>();
        CurrentAnimator = Get<Animator>();
        colliders = [.. Object.GetInChildren<Collider>().Where(collider => collider.Transform != Transform)];
        restPoses = Array.ConvertAll(colliders, static collider => (collider.Transform.LocalPosition, collider.Transform.LocalRotation));
        rigidbodies = [.. Object.GetInChildren<Body>().Where(body => body != parentRigidbody)];
        HipsTransform = rigidbodies.ElementAtOrDefault(0)?.Transform;
        headTransform = rigidbodies.ElementAtOrDefault(2)?.Transform;
        if (HipsTransform is not null)
            blend = new GetUpBlend(HipsTransform);
        InitParams();
    }

    protected virtual void InitParams()
    {
        GetUpHashParam = NameHash.Of("GetUp");
        GetUpHashState = NameHash.Of("GettingUp");
        GetUpLayer = 2;
    }

    protected override void TurnedOn()
    {
        if (AutoSwitchState)
            SwitchActiveState(false);
    }

    protected override void TurnedOff()
    {
        AutoResetPosition = true;
        if (IsGettingUp)
            EndGettingUp(); // its routine is stopped, so nothing else would end it
    }

    // ---- falling ----

    /// <summary>Lets the character fall by its weight alone.</summary>
    public void Activate()
    {
        ForceDirection = Vector3.Zero;
        SwitchActiveState(true);
    }

    public virtual void SwitchActiveState(bool isActive, Vector3 forceDirection, float forceMultiplier)
    {
        ForceDirection = forceDirection;
        ForceMultiplier = forceMultiplier;
        SwitchActiveState(isActive);
    }

    public virtual void SwitchActiveState(bool isActive)
    {
        if (parentCollider is not null)
            parentCollider.IsOn = !isActive;
        if (parentRigidbody is not null)
            parentRigidbody.IsSimulated = !isActive;
        if (AutoSwitchAnimator)
            SwitchAnimator(!isActive);
        if (!isActive && AutoResetPosition)
            ResetPositions();
        foreach (var body in rigidbodies)
            Switch(body, isActive);
        if (isActive && IsGettingUp)
            EndGettingUp();
    }

    void Switch(Body body, bool isActive)
    {
        if (isActive && !body.IsSimulated)
        {
            // The body still has the velocity of its last fall.
            body.Velocity = Vector3.Zero;
            body.AngularVelocity = Vector3.Zero;
        }
        body.IsSimulated = isActive;
        if (isActive && ForceDirection.LengthSquared() >= LeastForceSq)
            body.AddImpulse(ForceDirection * (ForceMultiplier * DEFAULT_RAGDOLL_FORCE));
    }

    public void SwitchAnimator(bool isActive)
    {
        if (CurrentAnimator is not null)
            CurrentAnimator.Enabled = isActive;
    }

    public void ResetPositions()
    {
        for (var i = 0; i < colliders.Length; i++)
        {
            colliders[i].Transform.LocalPosition = restPoses[i].Position;
            colliders[i].Transform.LocalRotation = restPoses[i].Rotation;
        }
    }

    /// <summary>Moves the bones of a fallen character when the world's origin moves.</summary>
    public void ShiftPosition(Vector3 offset)
    {
        foreach (var body in rigidbodies)
            if (body is { IsDestroyed: false, IsSimulated: true })
                body.Place(body.Position + offset, body.Rotation);
    }

    // ---- getting up ----

    /// <summary>Starts getting up, which has ended when <see cref="IsGettingUp"/> is false again.</summary>
    /// <param name="makeRaycast">Whether to look for ground up to one metre above the hips.</param>
    public void Standup(bool makeRaycast = false, int groundLayer = Layers.Everything)
    {
        if (IsGettingUp || HipsTransform is null)
            return;
        blend!.TakeSnapshots();
        var isOnBack = HipsTransform.Forward.Y > 0;
        var hips = HipsTransform.Position;
        var hipsRotation = HipsTransform.Rotation;
        var facing = (headTransform is null ? Transform.Position - hips : hips - headTransform.Position).Flat();
        // The character's own limbs don't count as ground.
        if (makeRaycast
            && PhysicsWorld.Of(Host).Raycast(
                hips + Vector3.UnitY,
                -Vector3.UnitY,
                1,
                out var ground,
                groundLayer & ~(1 << HipsTransform.Object.Layer)))
            hips.Y = ground.Point.Y;
        Transform.Position = PlaceToStand(hips);
        if (facing.LengthSquared() >= LeastForceSq)
            Transform.Rotation = Rotations.Look(isOnBack ? facing : -facing);
        AutoResetPosition = false;
        SwitchActiveState(false);
        if (CurrentAnimator is { } animator)
        {
            animator.SetFloat(GetUpHashParam, isOnBack ? FromBack : FromFront);
            animator.Play(GetUpHashState, GetUpLayer);
            animator.Update(0);
        }
        blend.Begin(hips, hipsRotation);
        IsGettingUp = true;
        gettingUp ??= StartRoutine(GetUp());
    }

    /// <summary>The root's position for a character that gets up with its hips at this position.</summary>
    protected virtual Vector3 PlaceToStand(Vector3 hips) => hips;

    IEnumerator GetUp()
    {
        SwitchAnimator(false);
        while (IsGettingUp)
        {
            yield return null;
            CurrentAnimator?.Update(Host.Time.Delta);
            blend!.Advance(Host.Time.Delta / blendDuration);
            if (HasPlayed())
                IsGettingUp = false;
        }
        EndGettingUp();
    }

    bool HasPlayed() =>
        CurrentAnimator is not { } animator
        || animator.GetCurrentState(GetUpLayer) is { NormalizedTime: >= 1 } state && state.Hash == GetUpHashState;

    void EndGettingUp()
    {
        CurrentAnimator?.SetFloat(GetUpHashParam, NotGettingUp);
        IsGettingUp = false;
        AutoResetPosition = true;
        // If the character falls again, its animator stays off: otherwise it would stand up in the air.
        SwitchAnimator(!rigidbodies[0].IsSimulated);
        var ended = gettingUp;
        gettingUp = null;
        ended?.Stop();
    }
}
