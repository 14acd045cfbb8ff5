using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Moves its object to a place beside its parent and back, without end.</summary>
public sealed class LocalPingPong : SceneComponent
{
    public Vector3 ToPosition;

    /// <summary>Seconds for one way.</summary>
    public float Time;

    protected override void TurnedOn()
    {
        var from = Transform.LocalPosition;
        Host.Tweens.Start(this, Time, t => Transform.LocalPosition = Vector3.Lerp(from, ToPosition, t)).SetThereAndBack().SetRepeat(-1);
    }

    protected override void TurnedOff() => Host.Tweens.CancelAll(this);
}
