using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Sim.Roads;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>The houses and the ground of towns whose streets are long or bent.</summary>
public sealed class TownHousesTest : IDisposable
{
    readonly Host host = new();

    public void Dispose() => host.Dispose();

    /// <summary>The ground used to end 400 m from the middle, and cars fell off it.</summary>
    [Fact]
    public void There_is_ground_below_the_farthest_street()
    {
        var town = Build(static town =>
        {
            town.Crossroad(0, 0);
            town.Crossroad(0, 1100);
        });
        var physics = PhysicsWorld.Of(host);
        physics.Sync();
        Assert.All(town.Roads.Object.GetInChildren<TrafficNode>(), node => Assert.True(
            physics.Raycast(node.Transform.Position + Vector3.UnitY, -Vector3.UnitY, 2, out _, Layers.Mask(Layers.Ground)),
            $"There is no ground at {node.Transform.Position}."));
    }

    Town Build(Action<Town> add)
    {
        Town town = null!;
        host.Load("Town", scene =>
        {
            town = new Town(scene);
            add(town);
            town.Finish();
        });
        return town;
    }
}
