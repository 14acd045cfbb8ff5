namespace Streethaul.Splines.Examples;

/// <summary>Shows where a marker stands and looks, among the lines for looking into a running game.</summary>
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
