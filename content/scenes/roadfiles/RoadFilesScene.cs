namespace Streethaul.Content;

/// <summary>Four town quarters, each with its streets in a file. A click adds or removes a quarter with its traffic.</summary>
public static class RoadFilesScene
{
    static string Folder => System.IO.Path.Combine(AppContext.BaseDirectory, "files", "roads");

    public static void Fill(Scene scene)
    {
        var camera = TownScene.AddCamera(scene);
        camera.Transform.Place(new(640, 62, 500), Rotations.Look(new(0.22f, -0.5f, 1)));
        TownGuide.Add(scene, "Streets from files", "Four quarters, each with a file of its own. They come and go at a click");
        var town = scene.Create("Town");
        TownGround.AddLawn(town, new(680, 0, 660), farthestStreet: 200);
        var roads = town.Add<FileRoads>();
        var files = town.Add<ManualTrafficGeneration>(m => m.folder = Folder);
        var quarters = town.Add<QuartersOnRequest>(q =>
        {
            q.files = files;
            q.roads = roads;
        });
        RoadFilesCity.Add(scene, camera, quarters);
        RoadFilesMenu.Add(scene, quarters);
    }
}
