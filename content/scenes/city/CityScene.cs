using Streethaul.Visual;

namespace Streethaul.Content;

/// <summary>Makes it rain as soon as the scene starts.</summary>
public sealed class RainsAtOnce : SceneComponent
{
    protected override void FirstFrame()
    {
        Host.FindAll<WeatherController>().First().ChangeTo(WeatherType.Rain, instant: true);
        Host.FindAll<Shower>().First().SkipToFullRain();
    }
}

/// <summary>
/// A part of the map's city without a job, to look at. With --drive, the camera moves through its streets.
/// </summary>
public static class CityScene
{
    public static void Fill(Scene scene, CityView view)
    {
        var traveller = scene.Create("Traveller");
        var city = City.Add(scene, traveller.Transform);
        traveller.Add<TilesAround>(t =>
        {
            t.City = city;
            t.Start = view;
        });
        traveller.Add<StreetTravel>(t => t.Start = view);
        var camera = scene.Create("Camera", traveller);
        var portrait = view.LooksAhead || PilotSettings.Of(scene.Host).IsOn ? null : view.Portrait;
        if (portrait is not null)
            portrait.Fill(traveller, camera, view.Trailer, view.Paint);
        else
        {
            camera.Transform.LocalPosition = new(1.75f, 4.2f, 0);
            camera.Transform.LocalRotation = Rotations.Look(new(0, -0.06f, 1));
        }
        camera.Add<Camera>(c => c.Effects = new ScreenEffects { Grading = portrait is not null });
        var light = CityLight.Add(scene, camera.Transform);
        if (FixedHour.Of(scene.Host).Value is null)
            FixedHour.Set(light, view.Hour);
        if (view.Rains)
            traveller.Add<RainsAtOnce>();
    }
}
