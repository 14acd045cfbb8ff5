/*
 * Gives the rest of the game its audio clips, each calculated once and then kept. Every field
 * holds a Lazy that OnFirstUse has also put into a common list, and the property of the same name
 * reads its value. A clip is therefore made by whichever comes first: a read of its property,
 * Prepare, or a walk through All. Calling Prepare early moves the work away from the moment at
 * which a sound is first needed. A new sound needs both a field and a property here.
 */
namespace Streethaul.Content;

/// <summary>Every sound of the game. The code beside this file calculates a sound when it is first used.</summary>
public static class Sounds
{
    /// <summary>
    /// Must stay above the fields below: static initialisers run in the order of the text, and
    /// OnFirstUse already adds to this list while they run. Further down, it would still be null
    /// and the class would fail to load.
    /// </summary>
    static readonly List<Lazy<AudioClip>> all = [];

    static readonly Lazy<AudioClip>
        title = OnFirstUse(Music.Title),
        city = OnFirstUse(PlaceNoise.City),
        garage = OnFirstUse(PlaceNoise.Garage),
        waterSpray = OnFirstUse(PlaceNoise.WaterSpray),
        click = OnFirstUse(InterfaceNoise.Click),
        paid = OnFirstUse(InterfaceNoise.Paid),
        reward = OnFirstUse(InterfaceNoise.Reward),
        rain = OnFirstUse(PlaceNoise.Rain),
        engineIdle = OnFirstUse(EngineNoise.Idle),
        engineCoasting = OnFirstUse(EngineNoise.Coasting),
        enginePulling = OnFirstUse(EngineNoise.Pulling),
        driveline = OnFirstUse(EngineNoise.Driveline),
        shift = OnFirstUse(EngineNoise.Shift),
        tyres = OnFirstUse(TruckNoise.Tyres),
        horn = OnFirstUse(TruckNoise.Horn),
        airBrake = OnFirstUse(TruckNoise.AirBrake),
        relayOn = OnFirstUse(TruckNoise.RelayOn),
        relayOff = OnFirstUse(TruckNoise.RelayOff),
        hitch = OnFirstUse(TruckNoise.Hitch),
        crash = OnFirstUse(TruckNoise.Crash),
        bump = OnFirstUse(TruckNoise.Bump),
        carEngine = OnFirstUse(StreetNoise.CarEngine),
        carHorn = OnFirstUse(StreetNoise.CarHorn),
        smallCarHorn = OnFirstUse(StreetNoise.SmallCarHorn),
        heavyHorn = OnFirstUse(StreetNoise.HeavyHorn),
        crowd = OnFirstUse(StreetNoise.Crowd),
        highCry = OnFirstUse(StreetNoise.HighCry),
        lowCry = OnFirstUse(StreetNoise.LowCry),
        starter = OnFirstUse(VehicleNoise.Starter),
        doorOpens = OnFirstUse(VehicleNoise.DoorOpens),
        doorShuts = OnFirstUse(VehicleNoise.DoorShuts),
        tramDoor = OnFirstUse(VehicleNoise.TramDoor),
        tramHum = OnFirstUse(VehicleNoise.TramHum),
        tramBell = OnFirstUse(VehicleNoise.TramBell);

    /// <summary>
    /// Only wraps the function, so loading the class calculates no sound. The field and the list
    /// get the same Lazy, which is why a clip made by Prepare is the one that the property returns
    /// later. By default a Lazy lets one thread run the function while others wait, and if the
    /// function throws, it keeps the exception and throws it again at each read.
    /// </summary>
    static Lazy<AudioClip> OnFirstUse(Func<AudioClip> make)
    {
        all.Add(new Lazy<AudioClip>(make));
        return all[^1];
    }

    /// <summary>Calculates all sounds ahead of time, on several threads.</summary>
    public static void Prepare() => Parallel.ForEach(all, clip => _ = clip.Value);

    /// <summary>
    /// The query runs anew at each enumeration, in the order of the fields. Clips not made yet are
    /// calculated one by one on the caller's thread, so call Prepare first to spread that work.
    /// </summary>
    public static IEnumerable<AudioClip> All => all.Select(clip => clip.Value);

    /// <summary>
    /// The first read of a property like this one blocks its caller until the clip is made; later
    /// reads return the same object.
    /// </summary>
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
