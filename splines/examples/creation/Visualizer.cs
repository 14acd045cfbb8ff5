namespace Streethaul.Splines.Examples;

/// <summary>Shows the position and direction of a marker when debug lines are shown.</summary>
public sealed class Visualizer : SceneComponent
{
    const float reach = 3, size = 0.5f;

    protected override void LateFrame()
    {
        if (!DebugDraw.IsOn)
            return;
        DebugDraw.Line(Transform.Position - Transform.Forward * reach, Transform.Position + Transform.Forward * reach, Color.Blue);
        DebugDraw.Sphere(Transform.Position, size, Color.Black);
    }
}
