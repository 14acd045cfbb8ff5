using System.Diagnostics;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests;

public sealed class SceneNamesTest
{
    /// <summary>
    /// A pool of people holds thousands of objects with the same names. When the scene was left, searching for each of them used to take
    /// half a minute.
    /// </summary>
    [Fact]
    public void Leaving_a_scene_with_thousands_of_equal_names_does_not_freeze_the_game()
    {
        using var host = new Host();
        host.Load("Crowd", static scene =>
        {
            for (var i = 0; i < 20_000; i++)
                scene.Create("Hips", scene.Create($"Person {i}"));
        });
        Assert.Equal("Person 0", host.Find("Hips")!.Transform.Parent!.Object.Name);
        var clock = Stopwatch.StartNew();
        host.Load("Another", static _ => { });
        Assert.InRange(clock.Elapsed.TotalSeconds, 0, 2);
        Assert.Null(host.Find("Hips"));
    }
}
