/*
 * Drives a truck through a fixed script, mixes what its driver hears on a silent device, and
 * prints mean and peak level for every phase. Run sets up the drive and a camera as the ear, lets
 * Drive call Record phase by phase, and then starts the street recording and the traffic jam. All
 * phases append to one recording and act on one truck, so each begins in the state the previous
 * one left, and their order matters.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Desktop;
using Streethaul.Engine;

namespace Streethaul.Bench;

/// <summary>
/// Records a short drive through the real mixer and prints how loud each moment is. Then records a drive among traffic, and counts what is
/// heard in a traffic jam. WAVES=folder saves the recordings and every single sound in that folder.
/// </summary>
sealed class SoundReport(TestDrive drive, Speakers speakers)
{
    const int Rate = 48000, FramesPerSecond = 60;

    readonly List<float> recording = [];
    /// <summary>
    /// One frame of interleaved stereo: 2 * 48000 / 60 = 1600 floats, 800 for each ear. It is
    /// reused, so Record copies it into the recording after each frame.
    /// </summary>
    readonly float[] frame = new float[2 * Rate / FramesPerSecond];

    public static void Run()
    {
        using var speakers = Speakers.OpenSilent(Rate) ?? throw new InvalidOperationException("The sound library has no silent device.");
        using var drive = new TestDrive(Trailers.TrailerBox, FramesPerSecond);
        // The ear is a child of the truck, so it rides along at the driver's eye.
        var ear = drive.Truck.Object.Scene.Create("Ear", drive.Truck.Object);
        ear.Transform.LocalPosition = TruckShape.DriverEye;
        ear.Add<Camera>();
        var report = new SoundReport(drive, speakers);
        report.Drive();
        Figures.Show("loudest sample, relative to the maximum of the device", report.recording.Max(MathF.Abs), 0.95, "");
        var street = StreetRecording.Make(speakers);
        JamHearing.Show();
        // Without a folder the run ends here; all figures have been printed by then.
        if (Environment.GetEnvironmentVariable("WAVES") is not { Length: > 0 } folder)
            return;
        WaveFile.Write(
            folder,
            new AudioClip("A drive", Rate, 2, [.. report.recording.Select(s => (short)(Math.Clamp(s, -1, 1) * short.MaxValue))]));
        foreach (var sound in street.Concat(Sounds.All))
            WaveFile.Write(folder, sound);
    }

    void Drive()
    {
        var truck = drive.Truck;
        var keys = drive.Host.Input;
        Record("idling", 3, () => { });
        Record("turn signal", 3, () => truck.palloweLightController!.OnLeftTurnSignal());
        truck.palloweLightController!.OnLeftTurnSignal();
        // The key stays down for the whole phase, because its release is only posted when the next
        // phase begins.
        Record("horn", 1, () => keys.Post(InputEvent.KeyDown(Key.B)));
        Record("after the horn", 1, () => keys.Post(InputEvent.KeyUp(Key.B)));
        Record("pulling away", 12, () => truck.OnAccelerate(1));
        // Nothing is pressed here: the throttle set in the previous phase still holds.
        Record("full throttle", 14, () => { });
        Record("coasting", 4, () => truck.OnAccelerate(0));
        Record("a third of the throttle", 4, () => truck.OnAccelerate(0.33f));
        truck.OnAccelerate(0);
        Record("braking to a stop", 6, () => truck.OnBrake(0.8f));
        Record("brake let go", 2, () => truck.OnBrake(0));
        // The wall goes up only now, because it is placed 20 m ahead of where the truck is at this
        // moment, after braking.
        PutWallAhead();
        Record("into a wall", 6, () => truck.OnAccelerate(1));
        truck.OnAccelerate(0);
        Record("engine off", 3, truck.OnStartCar);
        Record("engine on", 3, truck.OnStartCar);
    }

    void PutWallAhead()
    {
        var wall = drive.Truck.Object.Scene.Create("Wall");
        wall.Transform.Position = drive.Truck.Transform.Position + 20 * drive.Truck.Transform.Forward;
        wall.Add<BoxCollider>(c => c.Size = new Vector3(20, 8, 1));
    }

    /// <summary>
    /// Runs the action once before the first frame of the phase, then mixes every frame into the
    /// shared recording. The phase must last at least one frame, since the mean and the peak of no
    /// samples would throw.
    /// </summary>
    void Record(string what, float seconds, Action begin)
    {
        var first = recording.Count;
        begin();
        drive.Run(seconds, () =>
        {
            speakers.Play(SoundWorld.Of(drive.Host).Take());
            speakers.Render(frame);
            recording.AddRange(frame);
        });
        var heard = recording[first..];
        var mean = Math.Sqrt(heard.Average(s => s * s));
        var peak = heard.Max(MathF.Abs);
        // Two samples belong to each instant, so the start in seconds is first / 2 / Rate: after 3
        // s of idling, 288000 / 2 / 48000 = 3.
        Console.WriteLine($"    {first / 2 / Rate,3} s  {what,-26} mean {Decibel(mean),4:F0} dB, peak {Decibel(peak),4:F0} dB, "
            + $"ends at {drive.Truck.currentSpeed,3:F0} km/h");
    }

    /// <summary>
    /// The floor of 1e-5 turns complete silence into -100 dB instead of minus infinity. A level of
    /// 0.5 gives about -6 dB.
    /// </summary>
    static double Decibel(double level) => 20 * Math.Log10(Math.Max(level, 1e-5));
}
