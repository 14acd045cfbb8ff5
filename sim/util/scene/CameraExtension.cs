namespace Streethaul.Sim;

public static class CameraExtension
{
    /// <summary>
    /// Whether a place lies within the picture, widened on each side by a part of its size. Places behind the camera may pass.
    /// </summary>
    public static bool InViewOfCamera(this Camera camera, Vector3 worldPosition, float additionalOffset = 0)
    {
        var place = camera.WorldToViewport(worldPosition);
        return place.X >= -additionalOffset
            && place.X <= 1 + additionalOffset
            && place.Y >= -additionalOffset
            && place.Y <= 1 + additionalOffset;
    }

    /// <summary>The way that the camera faces, without its pitch and roll. Turns input into a direction of the world.</summary>
    public static Quaternion Heading(this Camera camera) => Rotations.Look(camera.Transform.Forward.OnGround());

    /// <summary>Where a ray meets the plane at height 0. False for one that runs along it or away from it.</summary>
    public static bool MeetsGround(this Ray ray, out Vector3 point)
    {
        float distance = -ray.Origin.Y / ray.Direction.Y;
        bool meets = float.IsFinite(distance) && distance > 0;
        point = meets ? ray.At(distance).Flat() : Vector3.Zero;
        return meets;
    }

    /// <summary>Zero while the mouse's button is up or a widget takes the press, and where the mouse points at the sky.</summary>
    public static Vector3 GroundUnderPressedMouse(this Camera camera)
    {
        var mouse = InputExtension.GetMousePosition();
        if (!InputExtension.GetMouseButton(PointerButton.Left) || camera.Host.Ui.Pointers.Catches(mouse))
            return Vector3.Zero;
        camera.ScreenRay(mouse).MeetsGround(out var point);
        return point;
    }
}
