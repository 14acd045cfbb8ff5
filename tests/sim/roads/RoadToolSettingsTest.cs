using System.Numerics;
using Streethaul.Sim.Roads.Runtime;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Settings that road pieces derive from the names and positions of their source objects.</summary>
public class RoadToolSettingsTest
{
    [Theory]
    [InlineData("Main Road", 70, true)]
    [InlineData("Main Side Road", 40, true)]
    [InlineData("A1 Highway", 0, false)]
    [InlineData("", 0, true)]
    public void A_road_is_recognised_by_its_name(string name, float speedLimit, bool hasWalkways)
    {
        var config = new RSGeneratorConfig { ignoreNodeRoads = ["highway"] };
        config.customDatas.Add(new() { RoadKeyName = "main", ExcludeWord = "side", SpeedLimit = 70 });
        config.customDatas.Add(new() { RoadKeyName = "road", SpeedLimit = 40 });

        Assert.Equal(speedLimit != 0, config.GetSpeedLimit(name, out var found));
        Assert.Equal(speedLimit, found);
        Assert.Equal(hasWalkways, config.ShouldAddPedestrianNodes(name));
    }

    /// <summary>Tiles measure 10 m. An object that covers two tiles is centred on the line between them.</summary>
    [Theory]
    [InlineData(1, 1, 12, 7, 10, 10)]
    [InlineData(2, 1, 12, 7, 15, 10)]
    [InlineData(1, 1, 15, -15, 20, -20)]
    [InlineData(1, 1, 25, 5, 20, 0)]
    public void Objects_are_moved_to_cover_whole_tiles(int tilesX, int tilesZ, float x, float z, float expectedX, float expectedZ) =>
        Assert.Equal(new Vector3(expectedX, 3, expectedZ), PositionHelper.RoundPositionToTile(new Vector3(x, 3, z), (tilesX, tilesZ), 10));
}
