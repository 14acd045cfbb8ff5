/*
 * Hangs two cameras that look backwards on the truck and lets each draw into the texture of the
 * mirror on its side. Both are handed to one controller on the truck, together with the textures.
 * The controller's IsSeen function does more than answer: each call also switches each camera on
 * or off, depending on whether its mirror is shown.
 */
using Streethaul.Driving;
using Streethaul.Ui;

namespace Streethaul.Content;

/// <summary>Two cameras at the truck's mirrors draw the pictures of the mirrors on the screen, as long as these are shown.</summary>
static class DriveMirrors
{
    const float OutwardDegrees = 5, DownwardDegrees = 7, VisibleDistance = 100;

    public static void Add(SceneObject truck)
    {
        var views = DriveViews.Of(truck.Scene.Host);
        // A heading of 180 looks straight back. The left camera gets 185 and the right one 175, so
        // each turns away from the truck's side.
        var left = AddCamera(truck, TruckShape.MirrorLeft, 180 + OutwardDegrees, views.MirrorLeft);
        var right = AddCamera(truck, TruckShape.MirrorRight, 180 - OutwardDegrees, views.MirrorRight);
        truck.Add<TruckMirrorCameraController>(m =>
        {
            m.mirrorLeft = views.MirrorLeft;
            m.mirrorRight = views.MirrorRight;
            m.leftCamera = left;
            m.rightCamera = right;
            m.IsSeen = () =>
            {
                left.Enabled = views.ShowsMirrorLeft;
                right.Enabled = views.ShowsMirrorRight;
                return left.Enabled || right.Enabled;
            };
        });
    }

    static Camera AddCamera(SceneObject truck, Vector3 place, float heading, Texture picture)
    {
        var camera = truck.Scene.Create("Mirror camera", truck);
        // CopySign moves the camera outward on either side: a mirror at X = -1 gets its camera at
        // -1.15, one at X = 1 at 1.15.
        camera.Transform.LocalPosition = place + new Vector3(MathF.CopySign(0.15f, place.X), 0.2f, 0);
        camera.Transform.LocalRotation = Rotations.Euler(DownwardDegrees, heading, 0);
        return camera.Add<Camera>(c =>
        {
            c.Target = picture;
            c.IsMirrored = true;
            c.DrawsEveryFrame = false;
            c.Far = VisibleDistance;
            c.FieldOfView = 42;
        });
    }
}
