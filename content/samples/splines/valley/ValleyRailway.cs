/*
 * Lays a closed track round the valley and puts three carriages on it, each moved by its own
 * component. Nothing couples them: they stay together because they start one carriage length apart
 * and have the same speed.
 */
using Streethaul.Splines;
using Streethaul.Splines.Examples;

namespace Streethaul.Content.Samples;

/// <summary>A tram that goes round the valley without stopping. Each of its carriages follows the track.</summary>
static class ValleyRailway
{
    public const float RailHeight = 0.34f;
    const float Speed = 8;

    /// <returns>The first carriage.</returns>
    public static Transform Add(Scene scene)
    {
        var course = new Vector3[10];
        for (var i = 0; i < course.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / course.Length);
            // Radii of 76 and 82 alternate, which makes the ring wavy. The number of points must
            // be even, so that the last, at 82, is followed by the first, at 76.
            course[i] = new Vector3(sin, 0, cos) * (i % 2 == 0 ? 76 : 82);
        }
        var track = SplineBuilder.Through(scene, "Railway", course, isRing: true);
        track.Lay(SplineBuilder.Shown("Track", ValleyModels.Track));
        var paint = new PropertyBlock();
        paint.SetColor("_Color", Color.Hex("e8b23a"));
        var first = AddCarriage(scene, track, RailModels.TramCab, paint, 2, 0);
        AddCarriage(scene, track, RailModels.TramMiddle, paint, 1, 0);
        AddCarriage(scene, track, RailModels.TramCab, paint, 0, 180);
        return first;
    }

    static Transform AddCarriage(Scene scene, Spline track, Mesh mesh, PropertyBlock paint, int place, float yaw)
    {
        var carriage = scene.Create(SplineBuilder.Shown("Carriage", mesh, paint));
        // The z value is the distance along the track, so place 2 is at the front. The cab at
        // place 0 is turned by 180 degrees to face backwards.
        track.CreateFollower(carriage, new(0, RailHeight, 200 + place * RailModels.TramLength), Rotations.Yaw(yaw));
        carriage.Add<FollowSpline>(f => f.speed = Speed);
        return carriage.Transform;
    }
}
