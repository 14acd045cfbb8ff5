/*
 * Fills a scene by calling one builder for each kind of thing, from light and ground to people and
 * screens.
 */
namespace Streethaul.Content;

/// <summary>A few hand-made city blocks, to drive round in and to look at.</summary>
public static class StreetScene
{
    public static void Fill(Scene scene)
    {
        AddLight(scene);
        scene.Create("City").Add<AudioSource>(s =>
        {
            s.Clip = Sounds.City;
            s.Loops = true;
            s.SpatialBlend = 0;
            s.Volume = 0.3f;
        }).Play();
        StreetGround.Add(scene);
        StreetHouses.Add(scene);
        StreetFurniture.Add(scene);
        ParkedCars.Add(scene);
        ParkTram.Add(scene);
        // Shared by the builders of moving things: StreetTruck enters its truck and trailer here,
        // and walkers read them to step aside and wait.
        var users = new StreetUsers();
        StreetTruck.Add(scene, users);
        StreetTraffic.Add(scene, users);
        StreetPeople.Add(scene, users);
        StreetScreens.Add(scene);
    }

    static void AddLight(Scene scene) => PlainStage.AddSun(scene, static s =>
    {
        s.FogStart = 25;
        s.FogEnd = 700;
    });
}
