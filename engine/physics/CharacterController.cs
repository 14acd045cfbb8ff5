using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// Walks somebody about: he slides along walls, climbs steps, and knows whether he stands. His
/// object carries an upright <see cref="CapsuleCollider"/> that begins at the soles, and a
/// kinematic <see cref="Body"/>. He moves in fixed steps and is drawn between them.
/// </summary>
public sealed class CharacterController : SceneComponent
{
    /// <summary>Metres that stay free before a wall, so that the next move doesn't begin inside it.</summary>
    const float Skin = 0.02f;

    /// <summary>Metres by which he must have been moved by somebody else to be taken as placed anew.</summary>
    const float Moved = 0.001f;

    const int MostWalls = 3; // in one move

    /// <summary>Metres to the side of a car that has run into him, and how many of them he makes in one step.</summary>
    const float FarthestAside = 3, LongestStepAside = 0.1f;

    /// <summary>Where the last step left him, and where the one before did.</summary>
    Vector3 position, before;

    /// <summary>Where he was put last.</summary>
    Vector3 shown = new(float.NaN);
    CapsuleCollider capsule = null!;
    Body body = null!;

    /// <summary>Metres that he climbs without a jump.</summary>
    public float StepHeight = 0.3f;

    /// <summary>What is in his way.</summary>
    public int LayerMask = ~Layers.Mask(Layers.Ragdolls, Layers.Crowd);

    /// <summary>Before whoever moves him, and before all who look where he is.</summary>
    public override int Order => -50;

    /// <summary>His last move ended on the ground.</summary>
    public bool IsGrounded { get; private set; }

    /// <summary>False while he is switched off, or lies on the ground.</summary>
    public bool CanMove => IsActiveAndEnabled && capsule.IsOn;

    /// <summary>To be called once in a fixed step.</summary>
    /// <param name="step">Metres.</param>
    public void Move(Vector3 step)
    {
        Slide(step.OnGround());
        Settle(step.Y);
        Put(position);
    }

    /// <summary>Whatever is lower than a step is no wall.</summary>
    void Slide(Vector3 way)
    {
        for (var wall = 0; wall < MostWalls && !way.IsZero(); wall++)
        {
            var ahead = way.Normalized();
            var length = way.Length();
            if (!Cast(position, ahead, length + Skin, out var hit))
            {
                position += way;
                return;
            }
            if (IsInside(hit))
            {
                Leave(hit.Collider);
                continue;
            }
            var free = Math.Clamp(hit.Distance - Skin, 0, length);
            position += ahead * free;
            way -= ahead * free;
            var back = hit.Normal.OnGround().Normalized();
            way -= back * MathF.Min(0, Vector3.Dot(way, back));
        }
    }

    /// <summary>Looks for ground from the height of a step down to where he would fall.</summary>
    void Settle(float fall)
    {
        var radius = capsule.Radius - 2 * Skin; // thinner than above, or he would stand on the walls that he touches
        var start = position + Vector3.UnitY * (StepHeight + radius);
        IsGrounded = PhysicsWorld.Of(Host).CastBall(start, radius, -Vector3.UnitY, StepHeight - fall, out var ground, LayerMask, body)
            && fall <= 0;
        if (IsGrounded && IsInside(ground))
            Leave(ground.Collider);
        else
            position.Y += IsGrounded ? StepHeight - ground.Distance : fall;
    }

    // ---- what has run into him ----

    static bool IsInside(in RayHit hit) => hit.Normal == Vector3.Zero;

    /// <summary>Steps aside by the shortest way, though not at once.</summary>
    void Leave(Collider other)
    {
        var shortest = FarthestAside;
        var way = Vector3.Zero;
        foreach (var side in (ReadOnlySpan<Vector3>)[Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ])
        {
            var aside = Vector3.Transform(side, other.Transform.Rotation).OnGround().Normalized();
            if (!Cast(position + aside * FarthestAside, -aside, FarthestAside, out var surface) || IsInside(surface))
                continue;
            var length = FarthestAside - surface.Distance + Skin;
            if (length >= shortest)
                continue;
            shortest = length;
            way = aside;
        }
        position += way * MathF.Min(shortest, LongestStepAside);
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
        TakeMoved();
        before = position;
        Put(position);
    }

    protected internal override void EachFrame()
    {
        TakeMoved();
        Put(Vector3.Lerp(before, position, Host.FixedStepFraction));
    }

    void TakeMoved()
    {
        var place = Transform.Position;
        if (Vector3.DistanceSquared(place, shown) < Moved * Moved)
            return;
        position = place;
        before = place;
        shown = place;
    }

    void Put(Vector3 place)
    {
        if (place != shown)
            Transform.Position = place;
        shown = place;
    }
}
