namespace Streethaul.Content;

/// <summary>A city of the map without a job: to look at it, and to rush through its streets when the game is started with --drive.</summary>
static class CityScene
{
    public static void Fill(Scene scene, CityView view)
    {
        AddLight(scene);
        var traveller = scene.Create("Traveller");
        var city = City.Add(scene, traveller.Transform);
        traveller.Add<TilesAround>(t => (t.City, t.Start) = (city, view));
        traveller.Add<StreetTravel>(t => t.Start = view);
        var eye = scene.Create("Camera", traveller);
        eye.Transform.LocalPosition = new(1.75f, 4.2f, 0);
        eye.Transform.LocalRotation = Rotations.Look(new(0, -0.06f, 1));
        eye.Add<Camera>(c => c.Effects = new ScreenEffects());
    }

    static void AddLight(Scene scene)
    {
        var sun = scene.Create("Sun");
        sun.Transform.Rotation = Rotations.Look(new(0.35f, -0.72f, 0.5f));
        sun.Add<Sun>(s => (s.HazeStart, s.HazeEnd) = (25, 700));
    }
}
