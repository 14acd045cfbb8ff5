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

    [Theory]
    [InlineData(3, 0)]
    [InlineData(int.MaxValue, 1)]
    public void A_scene_whose_objects_leave_others_behind_is_closed_too(int notes, int errors)
    {
        using var host = new Host();
        var scene = host.Load("Desk", scene => scene.Create("Clerk").Add<LeavesNotes>(clerk => clerk.notes = notes));
        host.Unload(scene);
        Assert.Equal((false, errors), (scene.IsLoaded, scene.Roots.Count));
        Assert.Equal(errors, host.LogLines.Errors.Length);
    }

    /// <summary>When it is removed, it creates another one, until there are enough.</summary>
    sealed class LeavesNotes : SceneComponent
    {
        public int notes;

        protected override void Removed()
        {
            if (notes > 0)
                Object.Scene.Create("Note").Add<LeavesNotes>(next => next.notes = notes - 1);
        }
    }
}
