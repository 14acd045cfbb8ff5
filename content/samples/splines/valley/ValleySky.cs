using Streethaul.Splines;
using Streethaul.Splines.Examples;

namespace Streethaul.Content.Samples;

/// <summary>Birds and paper dragons that drift away from their spline, and balloons that follow each other.</summary>
static class ValleySky
{
    public static void Add(Scene scene)
    {
        var flight = SplineBuilder.Through(
            scene,
            "Flight",
            [new(-210, 16, -70), new(-100, 30, -20), new(-10, 20, -14), new(80, 26, 20), new(220, 40, 90)]);
        flight.Object.Add<FollowSpline2>(f =>
        {
            f.templates =
            [
                Bird("f2f2ee"), Bird("4b545c"), Bird("f2f2ee"), Bird("4b545c"), Bird("e8b23a"),
                new(SplineBuilder.Shown("Dragon", ValleyModels.Dragon), deform: true)
            ];
            f.amount = 40;
            f.minSpeed = new(-0.7f, -0.25f, 7);
            f.maxSpeed = new(0.7f, 0.4f, 13);
            (f.minScale, f.maxScale) = (new(1), new(1.6f));
        });
        var wind = SplineBuilder.Through(
            scene,
            "Wind",
            [new(-60, 8, 90), new(-30, 24, 62), new(30, 31, 40), new(74, 30, -20), new(120, 46, -120), new(190, 70, -260)]);
        var balloon = SplineBuilder.Shown("Balloon", ValleyModels.Balloon(Color.Hex("e5484d"), Palette.White));
        wind.Object.Add<FollowSpline3>(f =>
        {
            f.template = balloon;
            f.speed = 3;
            f.spawnDelay = 14;
            f.maxSpawns = 9;
        });
    }

    static FollowSpline2.ObjectData Bird(string color) =>
        new(SplineBuilder.Shown("Bird", ValleyModels.Bird(Color.Hex(color))), deform: false);
}
