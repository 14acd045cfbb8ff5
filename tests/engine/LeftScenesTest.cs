/*
 * Loads and unloads 20 scenes one after another, then collects garbage and counts through weak
 * references how many survive; up to 20 / 4 = 5 may.
 */
using System.Runtime.CompilerServices;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests;

public class LeftScenesTest
{
    /// <summary>A game without a window draws no pictures, whose table used to keep all renderers for the next one.</summary>
    [Fact]
    public void Scenes_that_have_been_left_stay_in_memory_no_longer_than_a_few_more_even_if_nobody_draws()
    {
        const int scenes = 20;
        using var host = new Host();
        WeakReference[] left = [.. Enumerable.Range(0, scenes).Select(_ => LoadAndLeave(host))];
        GC.Collect();
        Assert.InRange(left.Count(static scene => scene.IsAlive), 0, scenes / 4);
    }

    /// <summary>
    /// Without inlining, the local reference to the scene is gone when this method returns, and
    /// cannot keep the scene alive during the collection.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    static WeakReference LoadAndLeave(Host host)
    {
        var scene = host.Load("Row of boxes", static scene =>
        {
            for (var i = 0; i < 100; i++)
                scene.Create("Box").Add<MeshRenderer>();
        });
        host.Step(0.02f);
        host.Unload(scene);
        host.Step(0.02f);
        return new WeakReference(scene);
    }
}
