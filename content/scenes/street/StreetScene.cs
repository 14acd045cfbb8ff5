namespace Streethaul.Content;

/// <summary>A few city blocks, made to drive round in and to look at.</summary>
public static class StreetScene
{
    public static void Fill(Scene scene)
    {
        AddLight(scene);
        StreetGround.Add(scene);
        StreetHouses.Add(scene);
        StreetFurniture.Add(scene);
        ParkedCars.Add(scene);
        StreetPeople.Add(scene, []);
        AddCamera(scene);
    }

    static void AddLight(Scene scene)
    {
        var sun = scene.Create("Sun");
        sun.Transform.Rotation = Rotations.Look(new(0.35f, -0.72f, 0.5f));
        sun.Add<Sun>(s => (s.HazeStart, s.HazeEnd) = (25, 700));
    }

    static void AddCamera(Scene scene)
    {
        var camera = scene.Create("Camera");
        camera.Transform.Position = new(1.6f, 6.6f, -27.5f);
        camera.Transform.LookAt(new(2.6f, 2, 4));
        camera.Add<Camera>();
    }
}
