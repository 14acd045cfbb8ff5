namespace Streethaul.Content.Samples;

/// <summary>Brings the camera nearer with the mouse wheel, so that the player can see single people and click on them.</summary>
sealed class TileZoom : SceneComponent
{
    const float Step = 0.88f; // share of the distance that is left after one step of the wheel
    const float Nearest = 0.2f; // as a share of the first distance

    Vector3 first;
    float share = 1;

    protected override void FirstFrame() => first = Transform.LocalPosition;

    protected override void EachFrame()
    {
        var steps = Host.Input.Scrolled.Y;
        if (steps == 0 || Host.Ui.Pointers.Catches(Host.Input.Mouse.Position))
            return;
        share = Math.Clamp(share * MathF.Pow(Step, steps), Nearest, 1);
        Transform.LocalPosition = first * share;
    }
}
