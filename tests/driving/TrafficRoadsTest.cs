/*
 * Checks that the traffic managers ask for one road change at a time and leave no roads behind.
 * SlowRoads takes the place of the road service in the shared host and fails the test when changes
 * overlap. The tests step the host and count FramesLeft down themselves, so a change ends only
 * while their loops run.
 */
using Streethaul.Driving;
using Streethaul.Shell;
using Streethaul.Tiles;
using Streethaul.Tests.Visual;
using Xunit;

namespace Streethaul.Tests.Driving;

[Collection(BuiltCity.Shared.Name)]
public class TrafficRoadsTest(BuiltCity city)
{
    /// <summary>Takes three frames for every change, like a real city, and accepts no other change meanwhile.</summary>
    sealed class SlowRoads : ITrafficRoads
    {
        /// <summary>
        /// Holds what CreateRoads returned until RemoveRoads gets it back. Removing something
        /// unknown, or the same roads twice, fails the test.
        /// </summary>
        public readonly List<object> Standing = [];
        public int FramesLeft;

        public bool IsReady => true;
        public bool InProgress => FramesLeft > 0;

        public object CreateRoads(Func<TrafficStreets> read)
        {
            Begin();
            var streets = read();
            Assert.All(streets.Lines, line => Assert.All(line, p => Assert.Equal(0, p.Y)));
            Standing.Add(streets);
            return streets;
        }

        public void RemoveRoads(object roads)
        {
            Begin();
            Assert.True(Standing.Remove(roads));
        }

        void Begin()
        {
            Assert.False(InProgress);
            FramesLeft = 3;
        }
    }

    [Fact]
    public void A_prepared_route_gets_its_traffic_once_and_none_after_its_end()
    {
        city.Host.Step(1 / 60f);
        var roads = new SlowRoads { FramesLeft = 3 };
        var tiles = new List<GameTileID>();
        var done = 0;
        TileData.ForAllReadyTiles(tile => tiles.Add(new(MappingConstants.ZOOM_LEVEL, tile.canonicalTileIDX, tile.canonicalTileIDY)));
        city.Host.SetService<ITrafficRoads>(roads);
        var traffic = city.Host.ActiveScene!.Create("Traffic").Add<FullMapTrafficManager>();

        // The service is still busy for three frames, so this request has to wait, and Terminate
        // must cancel it together with its callback.
        traffic.CreateTraffic([.. tiles], () => done++);
        traffic.Terminate();
        Assert.Equal((0, 0), AfterAWhile());
        traffic.CreateTraffic([.. tiles], () => done++);
        traffic.CreateTraffic([.. tiles], () => done++);
        // Two requests for the same tiles share one set of roads, yet both callbacks run.
        Assert.Equal((1, 2), AfterAWhile());
        traffic.Terminate();
        Assert.Empty(roads.Standing);

        (int Standing, int Done) AfterAWhile()
        {
            for (var frames = 10; frames > 0; frames--, roads.FramesLeft--)
                city.Host.Step(1 / 60f);
            return (roads.Standing.Count, done);
        }
    }

    [Fact]
    public void Only_the_tile_under_the_truck_has_traffic_at_any_speed()
    {
        city.Host.Step(1 / 60f);
        var roads = new SlowRoads();
        var tiles = new List<string>();
        TileData.ForAllReadyTiles(tile => tiles.Add(tile.TileID));
        city.Host.SetService<ITrafficRoads>(roads);
        var traffic = city.Host.ActiveScene!.Create("Traffic").Add<TrafficManager>();
        traffic.Initialize(true);

        // The pauses grow from 0 to 5 frames, so some tiles are left before a three-frame change
        // can end and others after it. The index wraps when fewer than six tiles are ready.
        for (var entered = 0; entered < 6; entered++)
        {
            traffic.CreateTraffic(0, 0, tiles[entered % tiles.Count]);
            Drive(frames: entered);
        }
        Drive(frames: 20);
        var before = Assert.Single(roads.Standing);
        // After a shift of the origin the old roads must be replaced, hence a different object
        // below.
        TileStreamEvents.Current.OriginShift!.Invoke(default);
        Drive(frames: 20);
        Assert.NotSame(before, Assert.Single(roads.Standing));
        traffic.Terminate(true);
        Assert.Empty(roads.Standing);
        Assert.Empty(city.Host.LogLines.Errors);

        void Drive(int frames)
        {
            for (; frames > 0; frames--, roads.FramesLeft--)
                city.Host.Step(1 / 60f);
        }
    }
}
