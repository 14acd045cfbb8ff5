namespace Streethaul.Content;

/// <summary>Every sound of the game. The code beside this file calculates a sound when it is first used.</summary>
public static class Sounds
{
    static readonly List<Lazy<AudioClip>> all = [];

    static readonly Lazy<AudioClip>
        title = Later(Music.Title),
        city = Later(PlaceNoise.City),
        garage = Later(PlaceNoise.Garage),
        waterSpray = Later(PlaceNoise.WaterSpray),
        click = Later(InterfaceNoise.Click),
        paid = Later(InterfaceNoise.Paid),
        reward = Later(InterfaceNoise.Reward),
        rain = Later(PlaceNoise.Rain),
        engineIdle = Later(EngineNoise.Idle),
        engineCoasting = Later(EngineNoise.Coasting),
        enginePulling = Later(EngineNoise.Pulling),
        driveline = Later(EngineNoise.Driveline),
        shift = Later(EngineNoise.Shift),
        tyres = Later(TruckNoise.Tyres),
        horn = Later(TruckNoise.Horn),
        airBrake = Later(TruckNoise.AirBrake),
        relayOn = Later(TruckNoise.RelayOn),
        relayOff = Later(TruckNoise.RelayOff),
        hitch = Later(TruckNoise.Hitch),
        crash = Later(TruckNoise.Crash),
        bump = Later(TruckNoise.Bump),
        carEngine = Later(StreetNoise.CarEngine),
        carHorn = Later(StreetNoise.CarHorn),
        smallCarHorn = Later(StreetNoise.SmallCarHorn),
        heavyHorn = Later(StreetNoise.HeavyHorn),
        crowd = Later(StreetNoise.Crowd),
        highCry = Later(StreetNoise.HighCry),
        lowCry = Later(StreetNoise.LowCry),
        starter = Later(VehicleNoise.Starter),
        doorOpens = Later(VehicleNoise.DoorOpens),
        doorShuts = Later(VehicleNoise.DoorShuts),
        tramDoor = Later(VehicleNoise.TramDoor),
        tramHum = Later(VehicleNoise.TramHum),
        tramBell = Later(VehicleNoise.TramBell);

    static Lazy<AudioClip> Later(Func<AudioClip> make)
    {
        all.Add(new Lazy<AudioClip>(make));
        return all[^1];
    }

    /// <summary>Calculates all sounds ahead of time, on several threads.</summary>
    public static void Prepare() => Parallel.ForEach(all, clip => _ = clip.Value);

    public static IEnumerable<AudioClip> All => all.Select(clip => clip.Value);

    public static AudioClip EngineIdle => engineIdle.Value;
    public static AudioClip EngineCoasting => engineCoasting.Value;
    public static AudioClip EnginePulling => enginePulling.Value;
    public static AudioClip Driveline => driveline.Value;
    public static AudioClip Shift => shift.Value;
    public static AudioClip Tyres => tyres.Value;
    public static AudioClip Horn => horn.Value;
    public static AudioClip AirBrake => airBrake.Value;
    public static AudioClip RelayOn => relayOn.Value;
    public static AudioClip RelayOff => relayOff.Value;
    public static AudioClip Hitch => hitch.Value;
    public static AudioClip Crash => crash.Value;
    public static AudioClip Bump => bump.Value;
    public static AudioClip CarEngine => carEngine.Value;
    public static AudioClip CarHorn => carHorn.Value;
    public static AudioClip SmallCarHorn => smallCarHorn.Value;
    public static AudioClip HeavyHorn => heavyHorn.Value;
    public static AudioClip Crowd => crowd.Value;
    public static AudioClip HighCry => highCry.Value;
    public static AudioClip LowCry => lowCry.Value;
    public static AudioClip Starter => starter.Value;
    public static AudioClip DoorOpens => doorOpens.Value;
    public static AudioClip DoorShuts => doorShuts.Value;
    public static AudioClip TramDoor => tramDoor.Value;
    public static AudioClip TramHum => tramHum.Value;
    public static AudioClip TramBell => tramBell.Value;
    public static AudioClip City => city.Value;
    public static AudioClip Garage => garage.Value;
    public static AudioClip Rain => rain.Value;
    public static AudioClip WaterSpray => waterSpray.Value;
    public static AudioClip Title => title.Value;
    public static AudioClip Click => click.Value;
    public static AudioClip Paid => paid.Value;
    public static AudioClip Reward => reward.Value;
}
