using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// Moves a character on foot: it slides along walls, climbs steps, and tells whether it stands on the ground. Its object needs
/// an upright <see cref="CapsuleCollider"/> that begins at the feet, and a kinematic <see cref="Body"/>. It moves in fixed
/// steps and is drawn smoothly between them.
/// </summary>
public sealed class CharacterController : SceneComponent
{
    /// <summary>The distance that is kept from walls, in metres. Without it, the next move would begin inside the wall.</summary>
    const float Skin = 0.02f;

    /// <summary>If other code has moved the object farther than this, in metres, the character continues from there.</summary>
    const float Moved = 0.001f;

    const int MostWalls = 3; // the number of walls along which the character can slide in one move

    /// <summary>How far from the character free ground is searched after a car has run into it, in metres.</summary>
    const float FarthestAside = 3;

    /// <summary>How far the character moves towards free ground in one fixed step, in metres.</summary>
    const float LongestStepAside = 0.1f;

    /// <summary>The position after the last fixed step.</summary>
    Vector3 position;

    /// <summary>The position one fixed step earlier.</summary>
    Vector3 before;

    /// <summary>The position that was last given to the transform.</summary>
    Vector3 shown = new(float.NaN);
    CapsuleCollider capsule = null!;
    Body body = null!;

    /// <summary>The highest step that can be climbed without a jump, in metres.</summary>
    public float StepHeight = 0.3f;

    /// <summary>The layers that stop the character.</summary>
    public int LayerMask = ~Layers.Mask(Layers.Ragdolls, Layers.Crowd);

    /// <summary>Runs before the components that move the character, and before those that read its position.</summary>
    public override int Order => -50;

    /// <summary>Whether the last move ended on the ground.</summary>
    public bool IsGrounded { get; private set; }

    /// <summary>False while the controller is disabled or the character lies on the ground.</summary>
    public bool CanMove => IsActiveAndEnabled && capsule.IsOn;

    /// <summary>Moves the character. Call it once in each fixed step.</summary>
    /// <param name="step">The offset in metres.</param>
    public void Move(Vector3 step)
    {
        Slide(step.OnGround());
        StandOnGround(step.Y);
        SetPosition(position);
    }

    /// <summary>Moves horizontally, along walls if there are any. Obstacles lower than a step are ignored.</summary>
    void Slide(Vector3 offset)
    {
        for (var wall = 0; wall < MostWalls && !offset.IsZero(); wall++)
        {
            var ahead = offset.Normalized();
            var length = offset.Length();
            if (!Cast(position, ahead, length + Skin, out var hit))
            {
                position += offset;
                return;
            }
            if (IsInside(hit))
            {
                StepOutOf(hit.Collider);
                continue;
            }
            var free = Math.Clamp(hit.Distance - Skin, 0, length);
            position += ahead * free;
            offset -= ahead * free;
            var back = hit.Normal.OnGround().Normalized();
            offset -= back * MathF.Min(0, Vector3.Dot(offset, back));
        }
    }

    /// <summary>Searches for ground, from the height of a step above the feet down to where the character would fall.</summary>
    void StandOnGround(float fall)
    {
        // The ball is thinner than the capsule. Otherwise the character would stand on the walls that it touches.
        var radius = capsule.Radius - 2 * Skin;
        var start = position + Vector3.UnitY * (StepHeight + radius);
        IsGrounded = PhysicsWorld.Of(Host).CastBall(start, radius, -Vector3.UnitY, StepHeight - fall, out var ground, LayerMask, body)
            && fall <= 0;
        if (IsGrounded && IsInside(ground))
            StepOutOf(ground.Collider);
        else
            position.Y += IsGrounded ? StepHeight - ground.Distance : fall;
    }

    // ---- objects that have run into the character ----

    static bool IsInside(in RayHit hit) => hit.Normal == Vector3.Zero;

    /// <summary>Steps out of an object by the shortest distance, a little in each fixed step.</summary>
    void StepOutOf(Collider other)
    {
        var shortest = FarthestAside;
        var direction = Vector3.Zero;
        foreach (var side in (ReadOnlySpan<Vector3>)[Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ])
        {
            var aside = Vector3.Transform(side, other.Transform.Rotation).OnGround().Normalized();
            if (!Cast(position + aside * FarthestAside, -aside, FarthestAside, out var surface) || IsInside(surface))
                continue;
            var length = FarthestAside - surface.Distance + Skin;
            if (length >= shortest)
                continue;
            shortest = length;
            direction = aside;
        }
        position += direction * MathF.Min(shortest, LongestStepAside);
    }

    bool Cast(Vector3 from, Vector3 direction, float distance, out RayHit hit)
    {
        var height = capsule.Height - StepHeight;
        var middle = from + Vector3.UnitY * (StepHeight + height / 2);
        return PhysicsWorld.Of(Host).CastCapsule(middle, capsule.Radius, height, direction, distance, out hit, LayerMask, body);
    }

    protected internal override void Wake()
    {
        capsule = Get<CapsuleCollider>()!;
        body = Get<Body>()!;
    }

    protected internal override void TurnedOn() => Switch(true);
    protected internal override void TurnedOff() => Switch(false);

    void Switch(bool isOn)
    {
        IsGrounded = false;
        capsule.IsOn = isOn;
        body.IsSimulated = isOn;
    }

    protected internal override void FixedStep()
    {
        FollowTransform();
        before = position;
        SetPosition(position);
    }

    protected internal override void EachFrame()
    {
        FollowTransform();
        SetPosition(Vector3.Lerp(before, position, Host.FixedStepFraction));
    }

    void FollowTransform()
    {
        var newPosition = Transform.Position;
        if (Vector3.DistanceSquared(newPosition, shown) < Moved * Moved)
            return;
        position = newPosition;
        before = newPosition;
        shown = newPosition;
    }

    void SetPosition(Vector3 newPosition)
    {
        if (newPosition != shown)
            Transform.Position = newPosition;
        shown = newPosition;
    }
}
