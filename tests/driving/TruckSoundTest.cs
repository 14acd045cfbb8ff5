/*
 * Checks which sounds can be heard while a truck or a radio is operated, and that the clips
 * themselves are well made. Heard reads the audible voices of the host's SoundWorld by clip name,
 * and HeardUntil drives on until a given clip is among them. The sequence within a test matters,
 * because sounds are started by what the truck has done before.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests;

public class TruckSoundTest
{
    /// <summary>The stations continue while the radio is off.</summary>
    [Fact]
    public void The_radio_switches_from_station_to_station_and_off()
    {
        using var host = new Host();
        // At 100 samples per second the clips last 5 and 3 seconds.
        AudioClip[] stations = [.. new[] { 5, 3 }.Select(seconds => new AudioClip($"station {seconds}", 100, 1, new short[seconds * 100]))];
        var scene = host.Load("Cab", _ => { });
        var source = scene.Create("radio").Add<AudioSource>();
        var radio = source.Object.Add<RadioManager>(r =>
        {
            r.radioSource = source;
            r.radioStations = stations;
        });
        host.StepFor(7, 0.1f);

        var heard = new List<(AudioClip?, int)>();
        for (var press = 0; press < 4; press++)
        {
            radio.SwitchStation();
            heard.Add(source.IsPlaying ? (source.Clip, (int)MathF.Round(source.Time)) : default);
        }

        // After 7 seconds the looping stations stand at 7 - 5 = 2 and 7 - 2 * 3 = 1, although
        // nobody listened. The third press is silence, and the fourth returns to the first station
        // at the same place, since no time passes between presses.
        Assert.Equal([(stations[0], 2), (stations[1], 1), default, (stations[0], 2)], heard);
    }

    [Fact]
    public void Engine_horn_turn_signal_and_crash_are_heard()
    {
        using var drive = new TestDrive(build: AddWall);
        Assert.Equal(["Driveline", "EngineIdle"], Heard(drive).Order());

        drive.Host.Input.Post(InputEvent.KeyDown(Key.B));
        drive.Run(1.5f);
        Assert.Contains("Horn", Heard(drive));
        drive.Host.Input.Post(InputEvent.KeyUp(Key.B));
        drive.Run(0.2f);
        Assert.DoesNotContain("Horn", Heard(drive));

        drive.Truck.palloweLightController!.OnLeftTurnSignal();
        Assert.Contains("RelayOn", HeardUntil(drive, "RelayOn"));
        Assert.Contains("RelayOff", HeardUntil(drive, "RelayOff"));

        drive.Truck.OnAccelerate(1);
        // The tyres are awaited first, while the truck still rolls towards the wall, whose near
        // face is at Z 29.5.
        Assert.Contains("Tyres", HeardUntil(drive, "Tyres"));
        Assert.Contains("Crash", HeardUntil(drive, "Crash"));
    }

    [Fact]
    public void The_engine_sound_rises_through_the_gears_and_falls_without_the_pedal_and_when_switched_off()
    {
        using var drive = new TestDrive();
        var diesel = drive.Truck.Get<EngineSound>()!;
        var shifts = 0;
        var wasHeard = false;
        drive.Truck.OnAccelerate(1);
        drive.RunUntil(() => drive.Truck.currentSpeed > 80, 30, () =>
        {
            Assert.InRange(diesel.Rpm, Gearbox.IdleRpm - 1, Gearbox.TopRpm);
            // Counts only the moment when the shift sound begins; without wasHeard, one shift
            // would count again on each frame that it plays.
            if (diesel.Shift.IsPlaying && !wasHeard)
                shifts++;
            wasHeard = diesel.Shift.IsPlaying;
        });
        Assert.Equal(4, shifts);
        Assert.True(diesel.Pulling.Volume > 10 * diesel.Coasting.Volume);

        drive.Truck.OnAccelerate(0);
        drive.Run(1);
        Assert.True(diesel.Coasting.Volume > 10 * diesel.Pulling.Volume);

        drive.Truck.OnBrake(1);
        drive.Run(6);
        Assert.Equal(Gearbox.IdleRpm, diesel.Rpm, 5f);
        drive.Truck.OnBrake(0);
        Assert.Contains("AirBrake", HeardUntil(drive, "AirBrake"));

        drive.Truck.OnStartCar();
        drive.Run(0.3f);
        // The engine is still heard 0.3 seconds after it is switched off, and must be silent 2
        // seconds later.
        Assert.Contains("EngineIdle", Heard(drive));
        drive.Run(2);
        Assert.Empty(Heard(drive));
    }

    [Fact]
    public void No_sound_is_clipped_off_centre_or_clicks_when_it_loops()
    {
        Assert.All(Sounds.All, clip =>
        {
            // Takes the first channel of interleaved samples, scaled to about -1 to 1.
            var left = clip.Samples.Where((_, i) => i % clip.Channels == 0).Select(s => s / (double)short.MaxValue).ToArray();
            // The root mean square of the steps between neighbouring samples tells how rough the
            // clip is. The jump from its last sample back to its first may be up to four times
            // that: with a usual step of 0.02, less than 0.08.
            var usualStep = Math.Sqrt(left.Zip(left.Skip(1), (a, b) => (a - b) * (a - b)).Average());
            Assert.True(left.Max(Math.Abs) is > 0.3 and < 0.95, $"{clip.Name}: peak {left.Max(Math.Abs)}");
            Assert.True(Math.Abs(left.Average()) < 0.005, $"{clip.Name}: offset {left.Average()}");
            Assert.True(
                Math.Abs(left[0] - left[^1]) < 4 * usualStep,
                $"{clip.Name}: a step of {left[0] - left[^1]} where {usualStep} is usual");
        });
    }

    [Fact]
    public void A_traffic_sign_that_is_knocked_over_is_heard()
    {
        using var drive = new TestDrive(build: scene =>
        {
            var sign = scene.Create("Sign");
            sign.Transform.Position = new Vector3(0, 1, 15);
            // Unlike the wall, the sign has a Body and gives way, but at 15 kg it must still make
            // the crash sound.
            sign.Add<Body>(b => b.Mass = 15);
            sign.Add<BoxCollider>(c => c.Size = new Vector3(0.4f, 2, 0.4f));
        });
        drive.Truck.OnAccelerate(1);
        Assert.Contains("Crash", HeardUntil(drive, "Crash"));
    }

    static void AddWall(Scene scene)
    {
        var wall = scene.Create("Wall");
        wall.Transform.Position = new Vector3(0, 2, 30);
        wall.Add<BoxCollider>(c => c.Size = new Vector3(20, 4, 1));
    }

    static string[] Heard(TestDrive drive) =>
        [.. SoundWorld.Of(drive.Host).Take().Voices.Where(v => v.Volume > 0).Select(v => v.Clip.Name)];

    /// <summary>
    /// Gives up after 10 seconds and returns what is heard then, so that a failed Contains in the
    /// caller lists the actual sounds.
    /// </summary>
    static string[] HeardUntil(TestDrive drive, string clip)
    {
        drive.RunUntil(() => Heard(drive).Contains(clip), 10);
        return Heard(drive);
    }
}
