namespace Streethaul.Sim;

public static class CameraExtension
{
    /// <summary>
    /// Whether a position is in the camera's view. The offset widens the view on each side: 0.1 adds a tenth of the screen. Also true for
    /// some positions behind the camera.
    /// </summary>
    public static bool InViewOfCamera(this Camera camera, Vector3 worldPosition, float additionalOffset = 0)
    {
        var place = camera.WorldToViewport(worldPosition);
        return place.X >= -additionalOffset
            && place.X <= 1 + additionalOffset
            && place.Y >= -additionalOffset
            && place.Y <= 1 + additionalOffset;
    }

    /// <summary>
    /// The camera's direction without pitch and roll. It turns the player's input into a direction in the world, also if the camera looks
    /// straight down.
    /// </summary>
    public static Quaternion Heading(this Camera camera) => Rotations.Yaw(VectorExtensions.EulerOf(camera.Transform.Rotation).Y);

    /// <summary>Finds where a ray meets the ground, at height 0. Returns false if the ray never meets it.</summary>
    public static bool MeetsGround(this Ray ray, out Vector3 point)
    {
        var distance = -ray.Origin.Y / ray.Direction.Y;
        var meets = float.IsFinite(distance) && distance > 0;
        point = meets ? ray.At(distance).Flat() : Vector3.Zero;
        return meets;
    }

    /// <summary>Returns zero if the button isn't pressed, a widget is under the mouse, or the mouse points at the sky.</summary>
    public static Vector3 GroundUnderPressedMouse(this Camera camera)
    {
        var mouse = InputExtension.GetMousePosition();
        if (!InputExtension.GetMouseButton(PointerButton.Left) || camera.Host.Ui.Pointers.Catches(mouse))
            return Vector3.Zero;
        camera.ScreenRay(mouse).MeetsGround(out var point);
        return point;
    }
}
