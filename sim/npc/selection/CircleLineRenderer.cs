namespace Streethaul.Sim.Npc;

/// <summary>Draws a circle round a pedestrian.</summary>
public sealed class CircleLineRenderer : BoundingLineRenderer
{
    public int vertexCount = 40;

    /// <summary>Metres.</summary>
    public float radius = 1;

    protected override void Wake()
    {
        base.Wake();
        SetupCircle();
    }

    public void SetupCircle()
    {
        var points = new Vector3[vertexCount];
        for (var i = 0; i < vertexCount; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / vertexCount);
            points[i] = new Vector3(cos, 0, sin) * radius;
        }
        SetPoints(points);
    }
}
