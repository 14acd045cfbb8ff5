using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Moves its object back and forth between its own place and another one, both relative to its parent.</summary>
public sealed class LocalPingPong : SceneComponent
{
    public Vector3 ToPosition;

    /// <summary>Seconds for the distance in one direction.</summary>
    public float Time;

    protected override void TurnedOn()
    {
        var from = Transform.LocalPosition;
        Host.Tweens.Start(this, Time, t => Transform.LocalPosition = Vector3.Lerp(from, ToPosition, t)).SetThereAndBack().SetRepeat(-1);
    }

    protected override void TurnedOff() => Host.Tweens.CancelAll(this);
}
