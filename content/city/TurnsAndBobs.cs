namespace Streethaul.Content;

/// <summary>Turns about its own axis and rises and sinks a little, so that the eye finds it.</summary>
public sealed class TurnsAndBobs : SceneComponent
{
    public float DegreesPerSecond = 60, Height = 0.35f, Period = 2;
    Vector3 place;

    protected override void Wake() => place = Transform.LocalPosition;

    protected override void EachFrame()
    {
        var time = (float)Host.Time.Now;
        Transform.LocalPosition = place + new Vector3(0, Height * MathF.Sin(time * MathF.Tau / Period), 0);
        Transform.LocalRotation = Rotations.Yaw(time * DegreesPerSecond % 360);
    }
}
