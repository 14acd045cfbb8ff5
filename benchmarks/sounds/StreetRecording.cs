/*
 * Lets the autopilot drive through a city for three minutes, mixes each frame into one recording,
 * and checks how the other cars sound beside the truck. Make runs Record first, because
 * ShowEngines evaluates the engines that Follow has gathered frame by frame during the drive. The
 * host and the temporary folder belong to this object and go with it, while the speakers belong to
 * the caller and are used again to play one car alone.
 */
using Streethaul.App;
using Streethaul.Content;
using Streethaul.Desktop;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Shell;

namespace Streethaul.Bench;

/// <summary>Records what the driver hears while the autopilot drives through the traffic of a city.</summary>
sealed class StreetRecording : IDisposable
{
    public const int Rate = 48000, FramesPerSecond = 60;
    const int Seconds = 180;

    /// <summary>The truck's own engine uses one of these clips too.</summary>
    static readonly AudioClip[] engineClips = [Sounds.CarEngine, Sounds.EngineCoasting];

    readonly string folder = Directory.CreateTempSubdirectory("streethaul-bench").FullName;
    readonly Host host = new();
    readonly Speakers speakers;
    readonly List<float> recording = [];
    readonly float[] frame = new float[2 * Rate / FramesPerSecond];
    readonly List<HeardEngine> engines = [];
    /// <summary>
    /// Finds the engine to which a voice was last added. Engines that have fallen silent stay in
    /// the list above for the evaluation.
    /// </summary>
    readonly Dictionary<(int Id, int Start), HeardEngine> heardLast = [];

    StreetRecording(Speakers speakers)
    {
        this.speakers = speakers;
        PilotSettings.Of(host).IsOn = true;
        host.Random = new SeededRandom(1);
        host.SetService(new PersistentFolder(folder));
        GraphicsSettings.Of(host).Quality = 1;
        Scenes.Define(host);
        Servers.Connect(host);
        host.Load(Scenes.Title);
    }

    /// <summary>Returns the recording of the whole drive, and one passing car alone.</summary>
    public static AudioClip[] Make(Speakers speakers)
    {
        using var street = new StreetRecording(speakers);
        street.Record();
        return [Clip("A street", street.recording), Clip("A passing car", street.ShowEngines())];
    }

    /// <summary>
    /// Samples beyond the range of -1 to 1 are cut off before the conversion, as they wouldn't fit
    /// a short: 1.2 becomes 32767.
    /// </summary>
    static AudioClip Clip(string name, IEnumerable<float> samples) =>
        new(name, Rate, 2, [.. samples.Select(s => (short)(Math.Clamp(s, -1, 1) * short.MaxValue))]);

    public void Dispose()
    {
        // The host goes first, so that it no longer works with the folder when that is deleted.
        host.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    void Record()
    {
        // Frames on the way to the road are played but not recorded, so frame 0 of the recording
        // is the first after the player can drive.
        while (!TimedGame.IsOnRoad)
        {
            host.Step(1f / FramesPerSecond);
            Thread.Sleep(1); // gives the worker tasks time to prepare the map
        }
        var truck = host.FindAll<EngineSound>().Single();
        // The truck shares a clip with the cars, so its own voices are told apart by these ids.
        int[] truckEngine = [truck.Idle.InstanceId, truck.Coasting.InstanceId, truck.Pulling.InstanceId];
        var mostVoices = 0;
        var drownedOut = 0;
        var mostCars = 0;
        for (var i = 0; i < Seconds * FramesPerSecond; i++)
        {
            host.Step(1f / FramesPerSecond);
            var heard = SoundWorld.Of(host).Take();
            var cars = heard.Voices.Where(voice => engineClips.Contains(voice.Clip) && !truckEngine.Contains(voice.Id)).ToList();
            Follow(i, heard, cars);
            mostVoices = Math.Max(mostVoices, heard.Voices.Count);
            mostCars = Math.Max(mostCars, cars.Count);
            // The truck's engine is the sum of its voices, but each car or crowd voice is compared
            // with it singly. A frame counts once, however many voices are louder.
            var own = heard.Voices.Where(voice => truckEngine.Contains(voice.Id)).Sum(Loudness);
            if (cars.Concat(heard.Voices.Where(voice => voice.Clip == Sounds.Crowd)).Any(voice => Loudness(voice) > own))
                drownedOut++;
            speakers.Play(heard);
            speakers.Render(frame);
            recording.AddRange(frame);

            float Loudness(Voice voice) => HeardEngine.LoudnessOf(voice, heard.ListenerPosition);
        }
        Figures.Tell("cars heard at once on a street", mostCars, "");
        Figures.Show("sounds at once", mostVoices, 48, "");
        // The drive has 180 * 60 = 10800 frames, so 108 drowned ones make 1 %.
        Figures.Show(
            "time in which a car or the crowd is louder than the truck's engine",
            100f * drownedOut / (Seconds * FramesPerSecond),
            1,
            "%");
        Figures.Show("loudest sample on a street, relative to the maximum of the device", recording.Max(MathF.Abs), 0.95, "");
    }

    /// <summary>Returns the sound of the loudest passing car, which is empty if none passes.</summary>
    float[] ShowEngines()
    {
        // An engine still heard in the last frame, 10799, was cut off by the end of the recording,
        // so its last moment says nothing about how its sound ends.
        var over = engines.Where(engine => engine.LastFrame < Seconds * FramesPerSecond - 1).ToList();
        var passing = over.Where(engine => engine.PassesFromEarToEar).ToList();
        Figures.AtLeast("cars that pass from one ear to the other", passing.Count, 1, "");
        Figures.AtLeast("gear changes of accelerating cars", engines.Sum(engine => engine.GearsChangedUp), 10, "");
        Figures.Show(
            "loudness of an engine when its sound ends, relative to its loudest moment",
            over.Max(engine => engine.Last.Loudness),
            0.01,
            "");
        if (passing.Count == 0)
            return [];
        var heard = passing.MaxBy(engine => engine.Loudest)!.PlayAlone(speakers);
        Figures.Show(
            "nearest car: largest step between two samples at its end, relative to its loudest",
            StepAtEnd(heard),
            0.01,
            "");
        return heard;
    }

    /// <summary>
    /// The largest difference between neighbouring samples at the end, relative to the loudest sample. A large one would be heard as a
    /// click.
    /// </summary>
    static float StepAtEnd(float[] stereo)
    {
        // Rate samples of interleaved stereo are 24000 for each ear, half a second. PlayAlone adds
        // 10 frames of silence, a sixth of a second, so the window also covers the last third of a
        // second of the engine and the step into silence.
        const int lastHalfSecond = Rate;
        float step = 0;
        // Left and right samples alternate, so the previous sample of the same ear lies two places
        // back, and the loop can't start before 2.
        for (var i = Math.Max(stereo.Length - lastHalfSecond, 2); i < stereo.Length; i++)
            step = MathF.Max(step, MathF.Abs(stereo[i] - stereo[i - 2]));
        return step / stereo.Max(MathF.Abs);
    }

    /// <summary>
    /// Adds each car's voice to its engine, or starts a new engine if the voice wasn't heard in the
    /// frame before. A voice heard up to frame 140 and again in 150 becomes two engines, because
    /// HeardEngine counts its frames without gaps.
    /// </summary>
    void Follow(int frame, SoundPicture heard, List<Voice> cars)
    {
        // The host returns the same object in every frame, so its values are copied.
        var ear = new SoundPicture
        {
            ListenerPosition = heard.ListenerPosition,
            ListenerRotation = heard.ListenerRotation,
            Volume = heard.Volume,
        };
        foreach (var voice in cars)
        {
            if (!heardLast.TryGetValue((voice.Id, voice.Start), out var engine) || engine.LastFrame != frame - 1)
                engines.Add(engine = new HeardEngine(frame));
            heardLast[(voice.Id, voice.Start)] = engine;
            engine.Add(ear, voice);
        }
    }
}
