/*
 * Checks which instance of a singleton wins when static access, scene objects and scene changes
 * compete. Instances and their events are reached through static members, so each test runs inside
 * its own Host and steps it after loading a scene, before it looks at the survivors.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Tiles;
using Streethaul.Visual;
using Xunit;

namespace Streethaul.Tests;

public class SingletonTest
{
    [Fact]
    public void Whoever_listens_for_tiles_before_the_scenes_map_wakes_leaves_it_in_its_place()
    {
        using var host = new Host();
        // Subscribing and setting the reference point happen before any map exists. Neither may
        // claim the place of the map's components, and the point must still be known once the map
        // has taken over.
        TileDataRequester.TileDataProcessed += static (_, _, _) => { };
        ProcessQueueTileDataRequester.allTileDataProcessed += static (_, _) => { };
        TileData.SetReferencePoint(Vector3.One, "1/1");
        Assert.Empty(TileData.ReadyTiles.ToArray());
        SceneObject map = null!;
        host.Load("Drive", scene =>
        {
            map = scene.Create("Map");
            map.Add<TileData>();
            map.Add<TileDataRequester>();
            map.Add<ProcessQueueTileDataRequester>();
        });
        host.Step(0.02f);
        Assert.Same(map, TileData.Instance.Object);
        Assert.Same(map, TileDataRequester.Instance.Object);
        Assert.Equal((false, Vector3.One), (map.IsDestroyed, TileData.ReferencePoint));
    }

    [Fact]
    public void A_manager_stays_after_a_change_of_scene_only_if_it_is_persistent()
    {
        using var host = new Host();
        host.Load("Garage", static scene => scene.Create("Store").Add<TileData>());
        var store = TileData.Instance;
        var queue = ProcessQueueTileDataRequester.Instance;
        // No scene object carries this component, so reading Instance creates it, in the scene
        // that is current.
        var plain = ConcurrentTileDataRequester.Instance;
        Assert.Equal("Garage", plain.Object.Scene.Name);

        host.Load("Drive", static scene => scene.Create("Store").Add<TileData>());
        host.Step(0.02f);
        Assert.Same(store, TileData.Instance);
        // The second Store brings its own TileData, but the one from the first scene wins and
        // remains the only one.
        Assert.Same(store, Assert.Single(host.FindAll<TileData>()));
        Assert.Same(queue, ProcessQueueTileDataRequester.Instance);
        // Exists has to be asked before Instance, because reading Instance would create a new
        // requester.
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
