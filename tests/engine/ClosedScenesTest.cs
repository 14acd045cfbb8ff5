using System.Runtime.CompilerServices;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests;

public class ClosedScenesTest
{
    /// <summary>
    /// Without a window no pictures are drawn. The list of renderers for the next picture used to keep old scenes in memory.
    /// </summary>
    [Fact]
    public void Closed_scenes_are_freed_even_if_no_pictures_are_drawn()
    {
        const int scenes = 20;
        using var host = new Host();
        WeakReference[] left = [.. Enumerable.Range(0, scenes).Select(_ => LoadAndLeave(host))];
        GC.Collect();
        Assert.InRange(left.Count(static scene => scene.IsAlive), 0, scenes / 4);
    }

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
