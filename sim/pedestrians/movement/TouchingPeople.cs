using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// How two pedestrians who touch step aside. The depth of the touch is 1 if they stand on the same spot, and 0 if they just don't touch.
/// </summary>
static class TouchingPeople
{
    /// <summary>Steps to the side for each step back.</summary>
    const float SideSteps = 0.7f;

    /// <summary>Two pedestrians meet head-on if the share of their approach that leads past each other is smaller.</summary>
    const float HeadOn = 0.1f;

    /// <summary>From this depth on, somebody who stands steps to the side as fast as he can, and also back.</summary>
    const float DeepTouch = 0.25f;

    /// <summary>The most steps back for each step to the side, of somebody who stands.</summary>
    const float StepsBack = 2;

    /// <summary>Returns the direction away from another pedestrian. Two on the same spot go opposite ways.</summary>
    public static Vector3 AwayFrom(in NpcHashMapSystem.NpcHashEntityComponent other, Entity person, Vector3 place)
    {
        var away = (place - other.Position).Flat().Normalized();
        if (away != Vector3.Zero)
            return away;
        return person.Index < other.Entity.Index ? Vector3.UnitX : -Vector3.UnitX;
    }

    /// <summary>
    /// Returns the steps that keep a walker from entering somebody who is in his way: back, and to the side on which he already passes. Two
    /// who meet head-on both step to their right.
    /// </summary>
    /// <param name="away">The direction from the other one to the walker.</param>
    public static Vector3 StepRound(Vector3 away, float depth, Vector3 walkersForward, in NpcHashMapSystem.NpcHashEntityComponent other)
    {
        if (Vector3.Dot(away, walkersForward) > 0)
            return away * depth;
        var approach = other.Walks ? walkersForward - other.Forward : walkersForward;
        var aside = approach - away * Vector3.Dot(approach, away);
        if (aside.LengthSquared() < HeadOn * HeadOn)
            aside = away.LeftOnGround();
        return (away + aside.Normalized() * SideSteps) * depth;
    }

    /// <summary>
    /// Returns the steps with which somebody who stands makes room for a walker who squeezes past. They lead to the side. Otherwise the
    /// walker would shove him along. They also lead back if the walker comes closer than he has to, because then he can't pass: others or
    /// a car press him.
    /// </summary>
    /// <param name="away">The direction from the walker to the one who stands.</param>
    public static Vector3 LetPass(Vector3 away, float depth, in NpcHashMapSystem.NpcHashEntityComponent walker)
    {
        if (Vector3.Dot(away, walker.Forward) < 0)
            return Vector3.Zero;
        var right = walker.Forward.RightOnGround();
        var aside = Vector3.Dot(away, right) < 0 ? -right : right;
        return aside * MathF.Min(1, depth / DeepTouch) + away * (Math.Clamp(depth / DeepTouch - 1, 0, 1) * StepsBack);
    }
}
