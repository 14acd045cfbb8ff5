using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests;

public class TruckSoundTest
{
    [Fact]
    public void One_hears_the_engine_the_horn_while_it_is_pressed_the_turn_signal_and_a_crash()
    {
        using var drive = new TestDrive(build: AddWall);
        Assert.Equal(["Engine"], Heard(drive));

        drive.Host.Input.Post(InputEvent.KeyDown(Key.B));
        drive.Run(1.5f);
        Assert.Contains("Horn", Heard(drive));
        drive.Host.Input.Post(InputEvent.KeyUp(Key.B));
        drive.Run(0.1f);
        Assert.DoesNotContain("Horn", Heard(drive));

        drive.Truck.palloweLightController!.OnLeftTurnSignal();
        Assert.Contains("RelayOn", HeardUntil(drive, "RelayOn"));
        Assert.Contains("RelayOff", HeardUntil(drive, "RelayOff"));

        drive.Truck.OnAccelerate(1);
        Assert.Contains("Tyres", HeardUntil(drive, "Tyres"));
        Assert.Contains("Crash", HeardUntil(drive, "Crash"));
    }

    static void AddWall(Scene scene)
    {
        var wall = scene.Create("Wall");
        wall.Transform.Position = new Vector3(0, 2, 30);
        wall.Add<BoxCollider>(c => c.Size = new Vector3(20, 4, 1));
    }

    static string[] Heard(TestDrive drive) => [.. SoundWorld.Of(drive.Host).Take().Voices.Where(v => v.Volume > 0).Select(v => v.Clip.Name)];

    static string[] HeardUntil(TestDrive drive, string clip)
    {
        drive.RunUntil(() => Heard(drive).Contains(clip), 10);
        return Heard(drive);
    }
}
