/*
 * Defines fourteen sounds, each as a lazily made SoundData with its own id, volume and distances,
 * and hands them out in three ways. CitySoundServices takes single sounds and ids for its
 * settings, and the container with all of them for the service that plays them. Vehicles get a
 * dictionary that maps each event of a car to a sound. All three draw on the same lazy fields, so
 * a sound is generated once and its SoundData is shared by everything that refers to it.
 */
using Streethaul.Sim.Sound;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

/// <summary>The sounds of traffic and pedestrians. They are quieter than the player's truck.</summary>
static class CitySounds
{
    /// <summary>
    /// EngineFar is tied to EnginesWithin in CitySoundServices: 26 m to the camera plus 45 m of
    /// hearing gives about 70. Change them together.
    /// </summary>
    const float EngineReach = 4, EngineFar = 45, HornReach = 12, HornFar = 120, NearReach = 6, NearFar = 80;

    /// <summary>
    /// Ids must stay unique. A new sound also has to be listed in Container, which isn't filled
    /// from these fields.
    /// </summary>
    static readonly Lazy<SoundData>
        petrol = OnFirstUse(() => Engine(1, "Petrol engine", Sounds.CarEngine, 0.55f)),
        diesel = OnFirstUse(() => Engine(2, "Diesel engine", Sounds.EngineCoasting, 0.55f)),
        carHorn = OnFirstUse(() => Horn(3, "Car horn", Sounds.CarHorn, Sounds.SmallCarHorn)),
        heavyHorn = OnFirstUse(() => Horn(4, "Heavy horn", Sounds.HeavyHorn)),
        crowd = OnFirstUse(() =>
            new SoundData { Id = 5, Name = "Crowd", Loop = true, AudioClip = Sounds.Crowd, ClipVolume = 0.4f, SpatialBlend = 0.1f }),
        cry = OnFirstUse(static () => new SoundData
        {
            Id = CryId,
            Name = "Cry",
            randomSound = true,
            Multiclips = [Sounds.HighCry, Sounds.LowCry],
            ClipVolume = 0.6f,
            Reach = 8,
            FarDistance = 70,
        }),
        crash = OnFirstUse(static () => new SoundData
        {
            Id = 7,
            Name = "Crash",
            randomSound = true,
            Multiclips = [Sounds.Crash, Sounds.Bump],
            ClipVolume = 0.5f,
            Reach = 8,
            FarDistance = 90,
        }),
        thud = OnFirstUse(static () =>
            new SoundData { Id = 8, Name = "Thud", AudioClip = Sounds.Bump, ClipVolume = 0.7f, Reach = 6, FarDistance = 50 }),
        starter = OnFirstUse(() => OneShot(9, "Starter", Sounds.Starter, 0.5f)),
        doorOpens = OnFirstUse(() => OneShot(10, "Door opens", Sounds.DoorOpens, 0.8f)),
        doorShuts = OnFirstUse(() => OneShot(11, "Door shuts", Sounds.DoorShuts, 1)),
        tramDoor = OnFirstUse(() => OneShot(TramDoorId, "Tram door", Sounds.TramDoor, 0.6f)),
        tram = OnFirstUse(() => Engine(13, "Tram", Sounds.TramHum, 0.55f)),
        tramBell = OnFirstUse(() => Horn(14, "Tram bell", Sounds.TramBell));

    public static SoundData Crowd => crowd.Value;
    /// <summary>
    /// Pedestrian settings refer to these two sounds by number alone, so the ids must match entries
    /// in Container.
    /// </summary>
    public const int CryId = 6, TramDoorId = 12;

    /// <summary>Played when two cars collide.</summary>
    public static SoundData Crash => crash.Value;

    /// <summary>Played when a car hits a person.</summary>
    public static SoundData Thud => thud.Value;

    /// <summary>
    /// Reading this generates all sounds that don't exist yet, and builds a new container around
    /// the shared instances.
    /// </summary>
    public static SoundDataContainer Container => new()
    {
        soundDatas =
        [
            petrol.Value, diesel.Value, carHorn.Value, heavyHorn.Value, crowd.Value,
            cry.Value, crash.Value, thud.Value, starter.Value, doorOpens.Value,
            doorShuts.Value, tramDoor.Value, tram.Value, tramBell.Value,
        ],
    };

    public static CarSoundDictionary Cars => Of(petrol.Value, carHorn.Value);
    public static CarSoundDictionary HeavyVehicles => Of(diesel.Value, heavyHorn.Value);
    public static CarSoundDictionary Trams => Of(tram.Value, tramBell.Value);

    /// <summary>Sounds are generated only when they are first used, because that takes a moment.</summary>
    static Lazy<SoundData> OnFirstUse(Func<SoundData> make) => new(make);

    /// <summary>
    /// Idle and Driving share one engine sound. Reading the values here generates the starter and
    /// door sounds too, whichever vehicle asks first.
    /// </summary>
    static CarSoundDictionary Of(SoundData engine, SoundData horn) => new()
    {
        [CarSoundType.Ignition] = starter.Value,
        [CarSoundType.Idle] = engine,
        [CarSoundType.Driving] = engine,
        [CarSoundType.Horn] = horn,
        [CarSoundType.EnterCar] = doorShuts.Value,
        [CarSoundType.ExitCar] = doorOpens.Value,
    };

    static SoundData OneShot(int id, string name, AudioClip clip, float volume) =>
        new() { Id = id, Name = name, AudioClip = clip, ClipVolume = volume, Reach = NearReach, FarDistance = NearFar };

    static SoundData Engine(int id, string name, AudioClip clip, float volume) =>
        new() { Id = id, Name = name, Loop = true, AudioClip = clip, ClipVolume = volume, Reach = EngineReach, FarDistance = EngineFar };

    /// <summary>
    /// Loops, so a horn can sound longer than its clip. With several clips one is picked at random;
    /// with one, as for the heavy horn, it is always that.
    /// </summary>
    static SoundData Horn(int id, string name, params List<AudioClip> clips) =>
        new()
        {
            Id = id,
            Name = name,
            Loop = true,
            randomSound = true,
            Multiclips = clips,
            ClipVolume = 0.5f,
            Reach = HornReach,
            FarDistance = HornFar
        };
}
