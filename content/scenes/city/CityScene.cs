using Streethaul.Visual;

namespace Streethaul.Content;

/// <summary>Starts its scene with rain.</summary>
public sealed class RainsAtOnce : SceneComponent
{
    protected override void FirstFrame()
    {
        Host.FindAll<WeatherController>().First().ChangeTo(WeatherType.Rain, instant: true);
        Host.FindAll<Shower>().First().SkipToFullRain();
    }
}

/// <summary>
/// A city of the map without a job: to look at it, and to rush through its streets when the game is started with --drive.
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
        var eye = scene.Create("Camera", traveller);
        var portrait = view.LooksAhead || PilotOrder.Of(scene.Host).IsOn ? null : view.Portrait;
        if (portrait is not null)
            portrait.Fill(traveller, eye, view.Trailer, view.Paint);
        else
        {
            eye.Transform.LocalPosition = new(1.75f, 4.2f, 0);
            eye.Transform.LocalRotation = Rotations.Look(new(0, -0.06f, 1));
        }
        eye.Add<Camera>(c => c.Effects = new ScreenEffects { Grading = portrait is not null });
        var light = CityLight.Add(scene, eye.Transform);
        if (FixedHour.Of(scene.Host).Value is null)
            FixedHour.Set(light, view.Hour);
        if (view.Rains)
            traveller.Add<RainsAtOnce>();
    }
}
