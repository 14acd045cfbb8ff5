using Streethaul.Maps;
using Xunit;

namespace Streethaul.Tests.Maps;

public class RoadSearchTest
{
    static readonly string Cities = Path.Combine(AppContext.BaseDirectory, "cities");

    static MapRoadLine Street(params int[] xy) => new(Points(xy), 1, false);
    static MapRoadLine OneWay(params int[] xy) => new(Points(xy), 1, true);
    static MapRoadLine Yard(params int[] xy) => new(Points(xy), 2, false);
    static MapPoint[] Points(int[] xy) => [.. xy.Chunk(2).Select(p => new MapPoint(p[0], p[1]))];

    // A block with a one-way southern side, and a yard road across the block. Another one-way street leads out and never back, and a street
    // far away is connected to nothing.
    static readonly RoadNetwork Town = RoadNetworkBuilder.Build([
        Street(0, 100, 50, 100), Street(50, 100, 100, 100), Street(0, 100, 0, 50, 0, 0), Street(100, 0, 100, 10, 100, 100),
        OneWay(0, 0, 100, 0), Yard(0, 50, 30, 50, 100, 10), OneWay(100, 100, 400, 100), Street(900, 900, 990, 900),
    ]);

    static string Route(double x, double y, double toX, double toY) =>
        string.Join(' ', new MapRouteSearch(Town).Find(PointOnRoad.Nearest(Town, x, y), PointOnRoad.Nearest(Town, toX, toY))!.Line(Town)
            .Select(p => $"{p.X:0.#},{p.Y:0.#}"));

    [Theory]
    [InlineData(10, 101, 90, 99, "10,100 50,100 90,100")]                            // along a street that consists of two pieces
    [InlineData(20, 0, 80, 0, "20,0 80,0")]                                          // in the direction of a one-way street
    [InlineData(80, 0, 20, 0, "80,0 100,0 100,10 30,50 0,50 0,0 20,0")]              // against that street: the route leads by the yard
    [InlineData(0, 90, 100, 90, "0,90 0,100 50,100 100,100 100,90")]
    [InlineData(0, 40, 100, 10, "0,40 0,0 100,0 100,10")]                            // a yard isn't used as a short cut
    // The route leads round the block, since no truck can turn the corner into the yard.
    [InlineData(100, 30, 65, 30, "100,30 100,100 50,100 0,100 0,50 30,50 65,30")]
    [InlineData(30, 100, 30, 100, "30,100 30,100")]
    [InlineData(390, 100, 950, 900, "100,100 100,100")]                              // both ends snap to connected roads
    public void Trucks_take_the_best_route(double x, double y, double toX, double toY, string expected) =>
        Assert.Equal(expected, Route(x, y, toX, toY));

    [Fact]
    public void No_route_is_better_than_the_one_found()
    {
        foreach (var city in MapCity.All)
        {
            var roads = new CityRoads(Cities, city);
            var random = new Random(5);
            for (var pair = 0; pair < 25; pair++)
            {
                var start = RandomPoint(roads, random);
                var goal = RandomPoint(roads, random);
                Assert.Equal(PlainDijkstra.Cost(roads.Network, start, goal), roads.Find(start, goal)!.Cost, 1e-6);
            }
        }
    }

    static PointOnRoad RandomPoint(CityRoads roads, Random random)
    {
        var corner = roads.Network.Points[random.Next(roads.Network.Points.Length)];
        return PointOnRoad.Nearest(roads.Network, corner.X + random.Next(-300, 300), corner.Y + random.Next(-300, 300));
    }
}
