using Streethaul.Engine;
using Streethaul.Tiles;
using Streethaul.Visual;
using Xunit;

namespace Streethaul.Tests;

public class SingletonTest
{
    [Fact]
    public void A_manager_stays_after_a_change_of_scene_only_if_it_is_persistent()
    {
        using var host = new Host();
        host.Load("Garage", static scene => scene.Create("Store").Add<TileData>());
        var store = TileData.Instance;
        var queue = ProcessQueueTileDataRequester.Instance;
        var plain = ConcurrentTileDataRequester.Instance;
        Assert.Equal("Garage", plain.Object.Scene.Name);

        host.Load("Drive", static scene => scene.Create("Store").Add<TileData>());
        host.Step(0.02f);
        Assert.Same(store, TileData.Instance);
        Assert.Same(store, Assert.Single(host.FindAll<TileData>()));
        Assert.Same(queue, ProcessQueueTileDataRequester.Instance);
        Assert.False(ConcurrentTileDataRequester.Exists);
        Assert.NotSame(plain, ConcurrentTileDataRequester.Instance);

        // The first requester created the queue through which workers return their results. Later requesters use the same queue.
        var isBack = false;
        TileDataThreading.RunTaskAsync(static () => { }, "", _ => isBack = true, "", "");
        host.StepUntil(() => isBack);
        host.Quit();
        Assert.Empty(host.Scenes);
    }
}
