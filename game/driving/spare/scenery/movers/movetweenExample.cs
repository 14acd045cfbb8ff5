using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Moves an object to a place. Its speed can be changed on the way without a jump.</summary>
public sealed class movetweenExample : SceneComponent
{
    const float SlowSeconds = 40, FastSeconds = 10;
    const int ShownSteps = 20;

    public Transform movingObject = null!;
    public Vector3 P1;

    /// <summary>Debug lines show a curve from the object through P1 to this point.</summary>
    public Vector3 P2;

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
        DrawPath();
        if (share >= 1)
            return;
        share = seconds > 0 ? MathF.Min(share + Host.Time.Delta / seconds, 1) : 1;
        movingObject.Position = Vector3.Lerp(start, P1, share);
    }

    void DrawPath()
    {
        if (!DebugDraw.IsOn)
            return;
        var from = movingObject.Position;
        var bend = 2 * P1 - (from + P2) / 2; // so that the curve passes through P1
        for (var i = 0; i < ShownSteps; i++)
            DebugDraw.Line(At(i), At(i + 1), Color.White);

        Vector3 At(int step)
        {
            var t = (float)step / ShownSteps;
            return Vector3.Lerp(Vector3.Lerp(from, bend, t), Vector3.Lerp(bend, P2, t), t);
        }
    }
}
