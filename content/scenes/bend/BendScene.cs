using Streethaul.Splines;

namespace Streethaul.Content;

/// <summary>A winding street: pieces of road surface bent along a curve, and lamps placed along it. The shortest example of both.</summary>
static class BendScene
{
    const float LampDistance = 24, LampOffset = 4.4f;

    static readonly Vector3[] course = [new(-20, 0, -60), new(0, 0, -20), new(34, 0, 8), new(30, 0, 62), new(-22, 0, 84), new(-60, 0, 130)];

    public static void Fill(Scene scene)
    {
        PlainStage.AddSun(scene);
        var camera = scene.Create("Camera");
        camera.Transform.Place(new(-8, 26, -62), Rotations.Look(new(0.22f, -0.38f, 1)));
        camera.Add<Camera>(c => c.Effects = new ScreenEffects());
        PlainStage.AddLawn(scene);

        var spline = scene.Create("Street").Add<Spline>();
        for (var i = 0; i < course.Length; i++)
            spline.AddSegment(SmoothSegment(spline, i));
        spline.RebuildCache();
        AddSurface(scene, spline);
        AddLamps(scene, spline);
    }

    /// <summary>
    /// Creates an anchor of the curve with its two handles. They are parallel to the line between the neighbouring anchors, so that the
    /// curve has no kinks.
    /// </summary>
    static Segment SmoothSegment(Spline spline, int i)
    {
        var handle = (course[Math.Min(i + 1, course.Length - 1)] - course[Math.Max(i - 1, 0)]) / 6;
        return new Segment(spline, course[i], course[i] + handle, course[i] - handle, Space.World);
    }

    static void AddSurface(Scene scene, Spline spline)
    {
        SplineObject? last = null;
        for (var z = StreetPieces.Length / 2; z < spline.Length; z += StreetPieces.Length)
            last = spline.CreateDeformation(scene.Create(CityTemplates.StreetPiece), new(0, 0, z), Quaternion.Identity);
        if (last is not null)
            last.SnapSettings = new SnapSettings(SnapMode.SPLINE_POINT)
            {
                startSnapDistance = 0, endSnapDistance = StreetPieces.Length,
                snapTargetPoint = spline.Length
            };
    }

    static void AddLamps(Scene scene, Spline spline)
    {
        var side = 1;
        for (var z = LampDistance / 2; z < spline.Length; z += LampDistance, side = -side)
            spline.CreateFollower(scene.Create(CityTemplates.LampPosts[0]), new(side * LampOffset, 0, z), Rotations.Yaw(-90 * side));
    }
}
