using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class LanesAroundTest : IDisposable
{
    readonly Host host = new() { IsRepeatable = true };

    ITrafficRoads Roads => host.Service<ITrafficRoads>()!;

    public void Dispose() => host.Dispose();

    /// <summary>New lanes used to be found up to a second late, but when a job begins, the truck looks for its lane only once.</summary>
    [Fact]
    public void Lanes_are_found_as_soon_as_their_roads_are_added_and_until_they_are_removed()
    {
        TruckInCity.Load(host, default);
        host.StepUntil(() => Roads.IsReady, 0.02f);
        var first = AddStreet(x: 0);
        Assert.Equal([-2, 2], FindLanes());
        var second = AddStreet(x: 20);
        Assert.Equal([-2, 2, 18, 22], FindLanes());
        Roads.RemoveRoads(first);
        Roads.RemoveRoads(second);
        host.StepUntil(() => !Roads.InProgress, 0.02f);
        Assert.Empty(host.FindAll<CityTraffic>().Single().FindPaths(default, 40));
    }

    object AddStreet(float x)
    {
        var street = Roads.CreateRoads(() => new TrafficStreets([[new(x, 0, -100), new(x, 0, 100)]]));
        host.StepUntil(() => !Roads.InProgress, 0.02f);
        return street;
    }

    /// <summary>Returns the X coordinate of each lane, rounded to metres.</summary>
    IEnumerable<int> FindLanes()
    {
        List<LanePiece> lanes = [];
        host.Service<ICityTraffic>()!.FindLanes(default, 40, lanes);
        return lanes.Select(lane => (int)MathF.Round(lane.From.X)).Distinct().Order();
    }
}
