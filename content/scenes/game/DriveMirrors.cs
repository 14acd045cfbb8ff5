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
        var (left, right) = (Eye(truck, TruckShape.MirrorLeft, 180 + Outwards, views.MirrorLeft),
            Eye(truck, TruckShape.MirrorRight, 180 - Outwards, views.MirrorRight));
        truck.Add<TruckMirrorCameraController>(m =>
        {
            (m.mirrorLeft, m.mirrorRight, m.leftCamera, m.rightCamera) = (views.MirrorLeft, views.MirrorRight, left, right);
            m.IsSeen = () =>
            {
                (left.Enabled, right.Enabled) = (views.ShowsMirrorLeft, views.ShowsMirrorRight);
                return left.Enabled || right.Enabled;
            };
        });
    }

    static Camera Eye(SceneObject truck, Vector3 place, float heading, Texture picture)
    {
        var eye = truck.Scene.Create("Mirror camera", truck);
        eye.Transform.LocalPosition = place + new Vector3(MathF.CopySign(0.15f, place.X), 0.2f, 0);
        eye.Transform.LocalRotation = Rotations.Euler(Downwards, heading, 0);
        return eye.Add<Camera>(c => (c.Target, c.IsMirrored, c.DrawsEveryFrame, c.Far, c.FieldOfView) = (picture, true, false, Reach, 42));
    }
}
