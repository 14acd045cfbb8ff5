/*
 * Lays a closed tram track outside the ring road, a second track past the station, and two trams
 * with three cars each. The second track is linked to the first at both ends of the station, which
 * depends on the order of the points in the ring. Both trams start on the first track, half a lap
 * apart, so the track must be complete before its length is used. TrainHandler receives the
 * finished trains.
 */
using Streethaul.Splines;
using Streethaul.Splines.Examples.Traffic;

namespace Streethaul.Content.Samples;

/// <summary>Two trams on a track round the town. At the station there are two tracks, and each tram takes one of them.</summary>
static class ModelTrams
{
    /// <summary>
    /// The tracks part at PointsAt and run parallel between PlatformAt and -PlatformAt, so they
    /// have 18 m to move TrackOffset to the side.
    /// </summary>
    const float HalfX = 110, HalfZ = 76, Corner = 30, PointsAt = 46, PlatformAt = 28, TrackOffset = 2.9f;

    public static void Add(Scene scene)
    {
        Vector3 east = Vector3.UnitX, north = Vector3.UnitZ;
        // The points run clockwise, westwards through the station. Indices 1 and 4 are the two
        // ends of the station, with the platform's points 2 and 3 between them. A point inserted
        // before them shifts the indices used for the links below.
        var track = SplineBuilder.WithBends(scene, "Tram track",
        [
            (new(HalfX - Corner, 0, -HalfZ), -east), (new(PointsAt, 0, -HalfZ), -east),
            .. Platform(TrackOffset), (new(-PointsAt, 0, -HalfZ), -east),
            (new(Corner - HalfX, 0, -HalfZ), -east), (new(-HalfX, 0, Corner - HalfZ), north), (new(-HalfX, 0, HalfZ - Corner), north),
            (new(Corner - HalfX, 0, HalfZ), east), (new(HalfX - Corner, 0, HalfZ), east),
            (new(HalfX, 0, HalfZ - Corner), -north), (new(HalfX, 0, Corner - HalfZ), -north),
        ], isRing: true);
        var second = SplineBuilder.WithBends(
            scene,
            "Second track",
            [(new(PointsAt, 0, -HalfZ), -east), .. Platform(-TrackOffset), (new(-PointsAt, 0, -HalfZ), -east)]);
        // Point 1 of the ring and point 0 of the second track share one place and direction, as do
        // points 4 and 3 in the next line. The links join the tracks there.
        track.GetSegmentAtIndex(1).AddSegmentLink(second.GetSegmentAtIndex(0));
        track.GetSegmentAtIndex(4).AddSegmentLink(second.GetSegmentAtIndex(3));
        foreach (var spline in (ReadOnlySpan<Spline>)[track, second])
            spline.Lay(SplineBuilder.Shown("Track", ValleyModels.Track));
        scene.Create("Trams").Add<TrainHandler>(h =>
            h.trains = [Tram(scene, track, 150, "e5484d"), Tram(scene, track, 150 + track.Length / 2, "4fa3a5")]);
        AddPlatform(scene);
    }

    /// <summary>
    /// Returns the track at one side of the platform. Both tracks have the same length, so that no tram catches up with the other.
    /// </summary>
    static (Vector3, Vector3)[] Platform(float aside) =>
        [(new(PlatformAt, 0, aside - HalfZ), -Vector3.UnitX), (new(-PlatformAt, 0, aside - HalfZ), -Vector3.UnitX)];

    /// <summary>
    /// Builds a train from its front at z backwards. The count is read before the car is added, so
    /// the cars stand 0, 1 and 2 lengths behind z. The last cab is turned round to face the other
    /// way.
    /// </summary>
    static Train Tram(Scene scene, Spline track, float z, string paint)
    {
        var train = new Train { speed = 9 };
        foreach (var (mesh, yaw) in (ReadOnlySpan<(Mesh, float)>)
        [
            (RailModels.TramCab, 0),
            (RailModels.TramMiddle, 0),
            (RailModels.TramCab, 180)
        ])
        {
            var car = scene.Create(SplineBuilder.Shown("Carriage", mesh, ModelVehicles.Paint(paint)));
            train.cars.Add(track.CreateFollower(
                car,
                new(0, ValleyRailway.RailHeight, z - train.cars.Count * RailModels.TramLength),
                Rotations.Yaw(yaw)));
        }
        return train;
    }

    static void AddPlatform(Scene scene)
    {
        var m = new MeshBuilder();
        // Lies between the two tracks. Its edge is 1.2 m from the middle and the tracks are 2.9 m
        // from it, which leaves 1.7 m on each side for half a tram. Its 40 m fit into the straight
        // part of 56 m.
        m.Box(new(-20, 0, -HalfZ - 1.2f), new(20, 0.65f, -HalfZ + 1.2f), Color.Hex("bfb7a9"), 0.05f);
        foreach (var x in (ReadOnlySpan<float>)[-9, 0, 9])
            m.Box(new(x - 0.1f, 0.65f, -HalfZ - 0.1f), new(x + 0.1f, 3.4f, -HalfZ + 0.1f), Palette.Pole);
        m.Box(new(-11, 3.4f, -HalfZ - 1.3f), new(11, 3.55f, -HalfZ + 1.3f), Color.Hex("e5484d"), 0.05f);
        scene.Create("Platform").Add<MeshRenderer>(r =>
        {
            r.Mesh = m.ToMesh("Platform");
            r.Material = CityMaterials.Plain;
        });
    }
}
