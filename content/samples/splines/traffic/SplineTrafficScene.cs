using Streethaul.Splines;
using Streethaul.Splines.Examples.Traffic;

namespace Streethaul.Content.Samples;

/// <summary>A model town whose cars and trams drive only along splines. The user can also drag wagons along a rail.</summary>
static class SplineTrafficScene
{
    public static void Fill(Scene scene)
    {
        var camera = SplineStage.Add(scene, "spline-traffic", "Mouse  drag a wagon     ", "Stick and A  drag a wagon     ");
        camera.Transform.Place(new(-38, 64, -172), Rotations.Look(new(0.21f, -0.53f, 1)));
        camera.Object.Add<GamepadPointer>();
        AddGround(scene);
        var roads = new ModelRoads(scene);
        scene.Create("Traffic").Add<TrafficHandler>(t =>
        {
            t.splines = roads.Lanes;
            t.templates = ModelVehicles.All;
            t.totalVechicles = 28; // with more, queues would reach the junction in the middle, where vehicles don't avoid each other
            t.minSpeed = 10;
            t.maxSpeed = 14;

            // The distance is measured from the middle of a vehicle, so it includes the front half of a truck.
            t.minDistanceBetweenVechicles = 9;
            t.maxDistanceBetweenVechicles = 11;
        });
        ModelTrams.Add(scene);
        ModelTown.Add(scene);
        AddWagons(scene);
    }

    static void AddGround(Scene scene)
    {
        var lawn = new MeshBuilder();
        lawn.Quad(new(-900, -0.1f, -900), new(-900, -0.1f, 900), new(900, -0.1f, 900), new(900, -0.1f, -900), Color.Hex("8fb560"));
        SampleStage.AddGround(scene, lawn, size: 1800, top: -0.1f);
    }

    static void AddWagons(Scene scene)
    {
        var rail = SplineBuilder.Through(scene, "Rail", [new(-78, 0, -94), new(-40, 0, -90), new(0, 0, -94), new(34, 0, -91)]);
        SplineBuilder.Through(
            scene,
            "Rail bed",
            [new(-82, 0, -94.6f), new(-78, 0, -94), new(-40, 0, -90), new(0, 0, -94), new(34, 0, -91), new(38, 0, -90.4f)])
            .Lay(SplineBuilder.Shown("Track", ValleyModels.Track));
        string[] colors = ["e5484d", "3d8bff", "ffc646", "75a850"];
        for (var i = 0; i < colors.Length; i++)
        {
            var wagon = scene.Create(SplineBuilder.Shown("Wagon", ModelVehicles.Wagon, ModelVehicles.Paint(colors[i])));
            wagon.Add<BoxCollider>(c =>
            {
                c.Center = new(0, 1.2f, 0);
                c.Size = new(2.4f, 2.4f, 5);
            });
            rail.CreateFollower(wagon, new(0, ValleyRailway.RailHeight, 22 + 15 * i), Quaternion.Identity);
        }
        scene.Create("Wagons").Add<SplineToggle>(t => t.spline = rail);
    }
}
