using System.Numerics;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Visual;
using Xunit;

namespace Streethaul.Tests.Visual;

public class ProximityTest : IDisposable
{
    sealed class Lamps() : MemoryVisualizingProximityProcessor<SpawnPositionFeature>(processDistanceSquared: 100 * 100, objectsProcessedPerFrame: 10)
    {
        public readonly List<float> Shown = [];
        protected override bool Show(SpawnPositionFeature lamp)
        {
            Shown.Add(lamp.position.X);
            return true;
        }

        protected override bool Hide(SpawnPositionFeature lamp) => Shown.Remove(lamp.position.X);
    }

    readonly Host host = new();
    readonly Lamps lamps = new();

    public ProximityTest() => lamps.SetCenterTransform(host.Load("Street", _ => { }).Create("Truck").Transform);
    public void Dispose() => host.Dispose();

    static SpawnPositionFeature[] Row(params float[] places) =>
        Array.ConvertAll(places, x => new SpawnPositionFeature(new(x, 0, 0), Quaternion.Identity, SpawnClass.Sidelamp, Vector3.Zero));

    void Drive(float to, int frames = 20)
    {
        lamps.centerTransform.Position = new(to, 0, 0);
        for (var i = 0; i < frames; i++) lamps.Update();
    }

    [Fact]
    public void What_is_near_stands_and_what_is_left_behind_goes()
    {
        lamps.Add("a", Row(0, 50, 99, 100, 150, 250));
        Drive(to: 0);
        Assert.Equal([0, 50, 99], lamps.Shown.Order());
        Drive(to: 200);
        Assert.Equal([150, 250], lamps.Shown.Order());
    }

    [Fact]
    public void Thousands_of_far_lamps_do_not_hold_up_the_near_ones()
    {
        lamps.initialActorSpawnComplete = true;
        lamps.Add("a", Row([.. Enumerable.Range(0, 2000).Select(i => i * 60f)]));
        Drive(to: 60_000);
        Assert.Equal([59_940, 60_000, 60_060], lamps.Shown.Order());
        Drive(to: 0, frames: 40);
        Assert.Equal([0, 60], lamps.Shown.Order());
    }

    [Fact]
    public void A_tile_that_comes_or_goes_in_the_middle_of_the_building_loses_nothing_of_the_others()
    {
        lamps.initialActorSpawnComplete = true;
        lamps.Add("a", Row(0, 10, 20, 30));
        Drive(to: 0, frames: 1);
        Assert.Single(lamps.Shown);
        lamps.Add("b", Row(-10, -20));
        Drive(to: 0, frames: 1);
        lamps.Remove("b");
        Drive(to: 0);
        Assert.Equal([0, 10, 20, 30], lamps.Shown.Order());
        lamps.Remove("a");
        Assert.Empty(lamps.Shown);
    }
}
