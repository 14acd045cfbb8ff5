using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Content.Samples;

/// <summary>
/// Brings the camera nearer with the mouse wheel or a gamepad's right stick, so that the player can see single people and click on them.
/// What is under the pointer stays there.
/// </summary>
sealed class TileZoom : SceneComponent
{
    const float Step = 0.88f; // share of the distance that is left after one step of the wheel
    const float Nearest = 0.2f; // as a share of the first distance

    const float StickSteps = 10; // steps a second while the stick is pushed as far as it goes
    const float DeadZone = 0.15f; // a stick that is pushed less far rests

    /// <summary>The point on the ground at which the camera looks.</summary>
    public Transform Rig = null!;
    public CameraMapBounds Bounds = null!;

    Vector3 first;
    float share = 1;

    float Stick
    {
        get
        {
            foreach (var gamepad in Host.Input.Gamepads)
            {
                if (!gamepad.IsSoftware && MathF.Abs(gamepad.RightStick.Y) > DeadZone)
                    return gamepad.RightStick.Y;
            }
            return 0;
        }
    }

    protected override void FirstFrame() => first = Transform.LocalPosition;

    protected override void EachFrame()
    {
        var pointer = Host.Input.Mouse.Position;
        var steps = Host.Input.Scrolled.Y + Stick * StickSteps * Host.Time.UnscaledDelta;
        if (steps == 0 || Host.Ui.Pointers.Catches(pointer))
            return;
        var before = share;
        share = Math.Clamp(share * MathF.Pow(Step, steps), Nearest, 1);
        var ray = Get<Camera>()!.ScreenRay(pointer);
        var target = Vector3.Lerp(ray.At(-ray.Origin.Y / ray.Direction.Y), Rig.Position, share / before);
        if (Bounds.IsAvailable(target))
            Rig.Position = target;
        Transform.LocalPosition = first * share;
    }
}
