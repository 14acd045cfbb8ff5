namespace Streethaul.Splines.Examples;

/// <summary>Shows the position and direction of a marker when debug lines are shown.</summary>
public sealed class Visualizer : SceneComponent
{
    const float halfLength = 3, size = 0.5f;

    protected override void LateFrame()
    {
        if (!DebugDraw.IsOn)
            return;
        var forward = Transform.Forward * halfLength;
        DebugDraw.Line(Transform.Position - forward, Transform.Position + forward, Color.Blue);
        DebugDraw.Sphere(Transform.Position, size, Color.Black);
    }
}
