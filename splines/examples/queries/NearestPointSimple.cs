namespace Streethaul.Splines.Examples;

/// <summary>Draws a line from its object to the nearest point of a spline when debug lines are shown.</summary>
public sealed class NearestPointSimple : SceneComponent
{
    const float size = 0.5f;

    public Spline? spline;

    protected override void LateFrame()
    {
        if (!DebugDraw.IsOn)
            return;
        DebugDraw.Sphere(Transform.Position, size, Color.Blue);
        if (spline is null)
            return;
        var nearest = spline.GetNearestPoint(Transform.Position);
        DebugDraw.Sphere(nearest, size, Color.Green);
        DebugDraw.Line(Transform.Position, nearest, Color.Black);
    }
}
