using System.Numerics;
using Streethaul.App;
using Streethaul.Content;
using Streethaul.Desktop;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Shell;

namespace Streethaul.Bench;

/// <summary>What the driver hears while the automatic player drives through the traffic of a city.</summary>
sealed class StreetRecording : IDisposable
{
    const int Rate = 48000, FramesPerSecond = 60, Seconds = 90;

    static readonly AudioClip[] truckEngine = [Sounds.EngineIdle, Sounds.EnginePulling, Sounds.EngineCoasting];

    readonly string folder = Directory.CreateTempSubdirectory("streethaul-bench").FullName;
    readonly Host host = new();
    readonly Speakers speakers;
    readonly List<float> recording = [];
    readonly float[] frame = new float[2 * Rate / FramesPerSecond];

    StreetRecording(Speakers speakers)
    {
        this.speakers = speakers;
        PilotOrder.Of(host).IsOn = true;
        host.Random = new SeededRandom(1);
        host.SetService(new PersistentFolder(folder));
        GraphicsSettings.Of(host).Quality = 1;
        Scenes.Define(host);
        Servers.Connect(host);
        host.Load(Scenes.Title);
    }

    public static AudioClip Make(Speakers speakers)
    {
        using var street = new StreetRecording(speakers);
        street.Record();
        return new AudioClip("A street", Rate, 2, [.. street.recording.Select(s => (short)(Math.Clamp(s, -1, 1) * short.MaxValue))]);
    }

    public void Dispose()
    {
        host.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    void Record()
    {
        while (!TimedGame.IsOnRoad)
        {
            host.Step(1f / FramesPerSecond);
            Thread.Sleep(1); // workers prepare the map
        }
        var (mostVoices, drownedOut, mostCars) = (0, 0, 0);
        for (var i = 0; i < Seconds * FramesPerSecond; i++)
        {
            host.Step(1f / FramesPerSecond);
            var heard = SoundWorld.Of(host).Take();
            var distant = heard.Voices.Where(voice => voice.Loops && !truckEngine.Contains(voice.Clip)).ToList();
            mostVoices = Math.Max(mostVoices, heard.Voices.Count);
            mostCars = Math.Max(mostCars, distant.Count(voice => voice.Clip == Sounds.CarEngine));
            var truck = heard.Voices.Where(voice => truckEngine.Contains(voice.Clip)).Sum(voice => Loudness(voice, heard.Ear));
            if (distant.Any(voice => voice.Clip == Sounds.CarEngine && Loudness(voice, heard.Ear) > truck)) drownedOut++;
            speakers.Play(heard);
            speakers.Render(frame);
            recording.AddRange(frame);
        }
        Figures.Tell("cars heard at once on a street", mostCars, "");
        Figures.Show("sounds at once", mostVoices, 48, "");
        Figures.Show("time in which a car is louder than the truck's engine", 100f * drownedOut / (Seconds * FramesPerSecond), 1, "%");
        Figures.Show("the loudest sample on a street, in shares of what the device can give", recording.Max(MathF.Abs), 0.95, "");
    }

    static float Loudness(Voice voice, Vector3 ear) => voice.Volume * voice.Reach / MathF.Max(Vector3.Distance(voice.Position, ear), voice.Reach);
}
