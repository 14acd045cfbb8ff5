namespace Streethaul.Content;

/// <summary>Every sound of the game. All are made by the code beside this file, each when it is first asked for.</summary>
public static class Sounds
{
    static readonly Lazy<AudioClip>
        engine = new(TruckNoise.Engine), tyres = new(TruckNoise.Tyres), horn = new(TruckNoise.Horn), airBrake = new(TruckNoise.AirBrake),
        relayOn = new(TruckNoise.RelayOn), relayOff = new(TruckNoise.RelayOff), hitch = new(TruckNoise.Hitch), crash = new(TruckNoise.Crash), bump = new(TruckNoise.Bump),
        city = new(PlaceNoise.City), garage = new(PlaceNoise.Garage), rain = new(PlaceNoise.Rain), waterSpray = new(PlaceNoise.WaterSpray),
        title = new(Music.Title), click = new(InterfaceNoise.Click), reward = new(InterfaceNoise.Reward);

    /// <summary>Makes the long ones ahead of time, away from the main thread.</summary>
    public static void Prepare() => Parallel.ForEach([title, city, garage, engine], clip => _ = clip.Value);

    public static AudioClip Engine => engine.Value;
    public static AudioClip Tyres => tyres.Value;
    public static AudioClip Horn => horn.Value;
    public static AudioClip AirBrake => airBrake.Value;
    public static AudioClip RelayOn => relayOn.Value;
    public static AudioClip RelayOff => relayOff.Value;
    public static AudioClip Hitch => hitch.Value;
    public static AudioClip Crash => crash.Value;
    public static AudioClip Bump => bump.Value;
    public static AudioClip City => city.Value;
    public static AudioClip Garage => garage.Value;
    public static AudioClip Rain => rain.Value;
    public static AudioClip WaterSpray => waterSpray.Value;
    public static AudioClip Title => title.Value;
    public static AudioClip Click => click.Value;
    public static AudioClip Reward => reward.Value;
}
