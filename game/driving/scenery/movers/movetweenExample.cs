using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Moves an object to a place. Its speed can be changed on the way without a jump.</summary>
public sealed class movetweenExample : SceneComponent
{
    const float SlowSeconds = 40, FastSeconds = 10;

    public Transform movingObject = null!;
    public Vector3 P1;

    /// <summary>Seconds for the whole distance.</summary>
    public float time = 20;

    Vector3 start;
    float seconds, share = 1;

    public void Move()
    {
        start = movingObject.Position;
        seconds = time;
        share = 0;
    }

    public void Slow() => seconds = SlowSeconds;
    public void Fast() => seconds = FastSeconds;

    protected override void EachFrame()
    {
        if (share >= 1)
            return;
        share = seconds > 0 ? MathF.Min(share + Host.Time.Delta / seconds, 1) : 1;
        movingObject.Position = Vector3.Lerp(start, P1, share);
    }
}
