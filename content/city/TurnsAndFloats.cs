namespace Streethaul.Content;

/// <summary>Turns its object, and moves it up and down a little, to draw attention to it.</summary>
public sealed class TurnsAndFloats : SceneComponent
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
