/*
 * Checks the processor that shows and hides features near a moving centre, a limited number per
 * frame. Lamps records the X of each lamp shown, so a lamp is identified by its X alone. Drive
 * moves the centre and calls Update directly, without stepping the host. The tests then add,
 * remove and pass lamps while work is still under way.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Visual;
using Xunit;

namespace Streethaul.Tests.Visual;

public class ProximityTest : IDisposable
{
    sealed class Lamps()
        : MemoryVisualizingProximityProcessor<SpawnPositionFeature>(processDistanceSquared: 100 * 100, objectsProcessedPerFrame: 10)
    {
        public readonly List<float> Shown = [];

        protected override bool Show(SpawnPositionFeature lamp)
        {
            Shown.Add(lamp.position.X);
            return true;
        }

        /// <summary>
        /// Returns false if no lamp with this X was shown.
        /// </summary>
        protected override bool Hide(SpawnPositionFeature lamp) => Shown.Remove(lamp.position.X);
    }

    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };
    readonly Lamps lamps = new();

    public ProximityTest() => lamps.SetCenterTransform(host.Load("Street", _ => { }).Create("Truck").Transform);
    public void Dispose() => host.Dispose();

    static SpawnPositionFeature[] Row(params float[] places) =>
        Array.ConvertAll(places, x => new SpawnPositionFeature(new(x, 0, 0), Quaternion.Identity, SpawnClass.Sidelamp, Vector3.Zero));

    void Drive(float to, int frames = 20)
    {
        lamps.centerTransform.Position = new(to, 0, 0);
        for (var i = 0; i < frames; i++)
            lamps.Update();
    }

    [Fact]
    public void Near_lamps_are_shown_and_those_left_behind_are_removed()
    {
        lamps.Add("a", Row(0, 50, 99, 100, 150, 250));
        Drive(to: 0);
        // The lamp at exactly 100 stays hidden, so the limit itself is outside.
        Assert.Equal([0, 50, 99], lamps.Shown.Order());
        Drive(to: 200);
        Assert.Equal([150, 250], lamps.Shown.Order());
    }

    [Fact]
    public void Thousands_of_far_lamps_do_not_delay_the_near_ones()
    {
        lamps.initialActorSpawnComplete = true;
        // The lamps stand 60 m apart, so those near 60,000 have indices 999 to 1001. At 10 lamps a
        // frame, 20 frames of walking the list from its start would reach only index 199.
        lamps.Add("a", Row([.. Enumerable.Range(0, 2000).Select(i => i * 60f)]));
        Drive(to: 60_000);
        Assert.Equal([59_940, 60_000, 60_060], lamps.Shown.Order());
        Drive(to: 0, frames: 40);
        Assert.Equal([0, 60], lamps.Shown.Order());
    }

    [Fact]
    public void A_tile_that_is_added_or_removed_during_the_work_does_not_affect_the_others()
    {
        lamps.initialActorSpawnComplete = true;
        lamps.Add("a", Row(0, 10, 20, 30));
        Drive(to: 0, frames: 1);
        // One frame shows just one of the four near lamps, so tile b arrives in the middle of the
        // work.
        Assert.Single(lamps.Shown);
        lamps.Add("b", Row(-10, -20));
        Drive(to: 0, frames: 1);
        lamps.Remove("b");
        Drive(to: 0);
        Assert.Equal([0, 10, 20, 30], lamps.Shown.Order());
        lamps.Remove("a");
        // Remove hides the lamps at once, with no Update in between.
        Assert.Empty(lamps.Shown);
    }

    /// <summary>More lamps than one frame processes, with near ones at the start, in the middle and at the end of the list.</summary>
    static SpawnPositionFeature[] LargeTile(float firstNear) =>
        Row([.. Enumerable.Range(0, 10_001).Select(i => i % 5000 == 0 ? firstNear + i / 5000 : 1000f + i)]);

    [Fact]
    public void A_large_tile_that_is_added_during_the_drive_is_shown_completely()
    {
        lamps.initialActorSpawnComplete = true;
        // Indices 0, 5000 and 10,000 become near lamps at 10, 11 and 12. All others stand more
        // than 1000 m away.
        lamps.Add("a", LargeTile(firstNear: 10));
        lamps.Add("b", LargeTile(firstNear: 20));
        // Adding alone makes the processor incomplete, before any Update.
        Assert.False(lamps.IsComplete);
        Drive(to: 0, frames: 300);
        Assert.Equal([10, 11, 12, 20, 21, 22], lamps.Shown.Order());
        // One more round, which finds no new lamps.
        Drive(to: 0, frames: 150);
        Assert.True(lamps.IsComplete);
    }

    [Fact]
    public void A_tile_that_is_removed_while_it_is_added_leaves_nothing()
    {
        lamps.initialActorSpawnComplete = true;
        var next = LargeTile(firstNear: 20);
        lamps.Add("a", LargeTile(firstNear: 10));
        lamps.Add("b", next);
        Drive(to: 0, frames: 2);
        // Two frames have reached only the first near lamp, so tile a is removed while most of it
        // is still waiting.
        Assert.Equal([10], lamps.Shown);
        lamps.Remove("a");
        Drive(to: 0, frames: 300);
        Assert.Equal([20, 21, 22], lamps.Shown.Order());
        // The lamps of tile a must also be gone from the processor's own list, with those of b
        // still in order.
        Assert.Equal(next, lamps.GetObjects());
    }
}
