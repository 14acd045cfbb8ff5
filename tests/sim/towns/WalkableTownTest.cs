/*
 * Checks with a navigation mesh query that a loaded town has walkable ground, and that none is
 * left once an empty scene is loaded.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests.Sim;

public class WalkableTownTest
{
    [Fact]
    public void The_ground_of_a_town_is_walkable_until_the_next_scene()
    {
        using var host = new Host { Random = new Random(3), IsRepeatable = true };
        bool CanWalk()
        {
            // Each query follows a step, so it sees the world after the load.
            host.Step(0.02f);
            return NavigationMesh.Of(host).MapLocation(new(540, 0, 540), new(60, 5, 60), NavigationAgentType.Humanoid.Id).IsValid;
        }
        host.Load("square", Scenes.All["square"]);
        Assert.True(CanWalk());
        host.Load("Nothing", static _ => { });
        Assert.False(CanWalk());
    }
}
