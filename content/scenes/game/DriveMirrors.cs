using Streethaul.Driving;
using Streethaul.Ui;

namespace Streethaul.Content;

/// <summary>Two cameras at the truck's mirrors draw what the mirrors over the road show, as long as they are open.</summary>
static class DriveMirrors
{
    const float Outwards = 5, Downwards = 7, Reach = 100;

    public static void Add(SceneObject truck)
    {
        var views = DriveViews.Of(truck.Scene.Host);
        var left = Eye(truck, TruckShape.MirrorLeft, 180 + Outwards, views.MirrorLeft);
        var right = Eye(truck, TruckShape.MirrorRight, 180 - Outwards, views.MirrorRight);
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

    static Camera Eye(SceneObject truck, Vector3 place, float heading, Texture picture)
    {
        var eye = truck.Scene.Create("Mirror camera", truck);
        eye.Transform.LocalPosition = place + new Vector3(MathF.CopySign(0.15f, place.X), 0.2f, 0);
        eye.Transform.LocalRotation = Rotations.Euler(Downwards, heading, 0);
        return eye.Add<Camera>(c =>
        {
            c.Target = picture;
            c.IsMirrored = true;
            c.DrawsEveryFrame = false;
            c.Far = Reach;
            c.FieldOfView = 42;
        });
    }
}
