using Streethaul.Engine;
using Streethaul.Sim.Traffic;
using Xunit;

namespace Streethaul.Tests.Sim;

public class SizeOfCarsTest
{
    [Theory]
    [InlineData(4, 9, 22, 5, 1.2f)]
    [InlineData(6, 11.4f, 24.4f, 7.4f, 1.8f)]
    public void Long_cars_keep_longer_distances(float size, float obstacle, float crossing, float neighbour, float offset)
    {
        using var host = new Host();
        TrafficObstacleConfigAuthoring authored = null!;
        host.Load("City", scene => authored = scene.Create("Settings").Add<TrafficObstacleConfigAuthoring>());
        var mesh = new Mesh { Positions = [new(-1, 0, -1), new(1, 1, size - 1), new(0, 0, 0)], Triangles = [0, 1, 2] };
        mesh.RecalculateBounds();
        authored.prototypeCarMesh = authored.Object.Add<MeshRenderer>(r => r.Mesh = mesh);
        authored.Recalculate();
        var fitted = authored.Config;
        Assert.Equal(obstacle, fitted.MaxDistanceToObstacle, 1e-3f);
        Assert.Equal(crossing * crossing, fitted.CalculateDistanceToIntersectPointSq, 0.01f);
        Assert.Equal(neighbour * neighbour, fitted.NeighboringDistanceSQ, 0.01f);
        Assert.Equal(offset, fitted.SizeOffsetToIntersectPoint, 1e-3f);

        authored.ResetToDefault();
        Assert.Equal(9, authored.Config.MaxDistanceToObstacle);
        Assert.Equal(fitted.NeighboringDistanceSQ, authored.Config.NeighboringDistanceSQ);
    }
}
