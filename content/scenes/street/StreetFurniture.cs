namespace Streethaul.Content;

using static StreetPlan;

/// <summary>Lamps, trees and small objects along the pavements, and trees on the lawns.</summary>
static class StreetFurniture
{
    const float Spacing = 11;

    public static void Add(Scene scene)
    {
        var number = 0;
        foreach (var block in Blocks)
        {
            foreach (var kerb in Kerb.Of(block))
                AddRow(scene, kerb, number++);
            if (block.Streets == Sides.All)
                AddGarden(scene, block);
        }
        AddStartingPoint(scene);
        AddRoadWorks(scene);
    }

    /// <summary>Adds lamps and trees alternately. Some trees have a small object beside them.</summary>
    static void AddRow(Scene scene, Kerb kerb, int number)
    {
        for (var (i, along) = (0, 9f); along < kerb.Length - 8; i++, along += Spacing)
        {
            if (i % 2 == 0)
            {
                var place = kerb.At(along, 0.7f);
                if (!BlocksFirstView(place))
                    Props.Lamp.Place(scene, place, kerb.RoadYaw);
                continue;
            }
            Props.Trees[(i / 2 + number) % Props.Trees.Length].Place(scene, kerb.At(along, 1.6f), i * 77);
            var prop = Props.BesideTrees[(i * 3 + number * 5) % Props.BesideTrees.Length];
            prop?.Place(scene, kerb.At(along + 3.4f, 3.9f), kerb.RoadYaw);
        }
    }

    /// <summary>Whether a lamp at this place would be right in front of the camera's first position, and cut the picture in two.</summary>
    static bool BlocksFirstView(Vector3 place) => place is { X: > 0 and < 12, Z: > -28 and < -10 };

    /// <summary>Adds trees on the lawn along the street at z = 22.</summary>
    static void AddGarden(Scene scene, Block block)
    {
        var random = new Random((int)(block.Min.X + block.Min.Y));
        var isNorth = !block.Houses.HasFlag(Sides.North);
        for (var i = 0; i < 14; i++)
        {
            var inward = 11 + i % 3 * 6 + random.NextSingle() * 3;
            var position = new Vector3(block.Min.X + 22 + i * 3.6f, KerbHeight, isNorth ? block.Max.Y - inward : block.Min.Y + inward);
            Props.Garden[random.Next(Props.Garden.Length)].Place(scene, position, random.Next(360));
        }
    }

    static void AddStartingPoint(Scene scene)
    {
        Props.Bench.Place(scene, new(-10.4f, KerbHeight, -9), 90);
        Props.Bin.Place(scene, new(-10.4f, KerbHeight, -11.5f), 90);
        Props.Hydrant.Place(scene, new(-7.7f, KerbHeight, -3), 90);
        for (var i = 0; i < 3; i++)
            Props.Cone.Place(scene, new(-6.1f, 0, -15 - i * 1.5f), 0);
        foreach (var x in (ReadOnlySpan<float>)[StreetsNorthX[0], StreetsNorthX[1], StreetsNorthX[2]])
            foreach (var (side, yaw) in (ReadOnlySpan<(int, float)>)[(-1, 0), (1, 180)])
            {
                var corner = new Vector3(x - side * (HalfRoadWidth + 0.8f), KerbHeight, StreetsEastZ[1] - side * -17);
                Props.CrossingSign.Place(scene, corner, yaw);
            }
        Props.BusStop.Place(scene, new(9.8f, KerbHeight, 66), -90);
    }

    /// <summary>Closes the road that leads out of town. Houses on both sides make sure that it can't be bypassed.</summary>
    static void AddRoadWorks(Scene scene)
    {
        for (var i = 0; i < 6; i++)
            Props.Barrier.Place(scene, new(-5.6f + i * 2.24f, 0, RoadClosedAt), 0);
        for (var i = 0; i < 7; i++)
            Props.Cone.Place(scene, new(-6 + i * 2, 0, RoadClosedAt - 1.6f), 0);
        var fence = scene.Create("RoadClosed");
        fence.Transform.Position = new(0, 2, RoadClosedAt + 1);
        fence.Add<BoxCollider>(c => c.Size = new(2 * (HalfRoadWidth + PavementWidth), 4, 0.5f));
    }
}
