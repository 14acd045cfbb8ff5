using System.Numerics;
using Streethaul.Engine;
using Streethaul.Sim;
using Xunit;

namespace Streethaul.Tests.Sim;

public class PlayersSightTest
{
    static readonly Vector3 car = new(1, 0.75f, 2.2f), bus = new(1.3f, 1.5f, 6);

    /// <summary>The player looks to the north. A house stands 50 m from him, and hides what is behind it.</summary>
    [Fact]
    public void The_player_notices_only_what_is_large_in_the_picture()
    {
        using var host = new Host();
        host.Load("Street", static scene =>
        {
            scene.Create("Eye").Add<Camera>(eye => eye.Transform.Position = new(0, 2, 0));
            scene.Create("House").Add<BoxCollider>(house =>
            {
                house.Size = new(20, 20, 10);
                house.Transform.Position = new(20, 10, 50);
            });
        });
        host.Step(0.02f);
        var sight = new PlayersSight(host);
        Assert.True(Notices(new(0, 0, 80), car));
        Assert.False(Notices(new(0, 0, -80), car));
        Assert.False(Notices(new(0, 0, 300), car));
        Assert.True(Notices(new(0, 0, 300), bus));
        Assert.False(Notices(new(30, 0, 80), car));
        Assert.True(Notices(new(15.5f, 0, 80), bus)); // its front looks out from behind the house

        bool Notices(Vector3 place, Vector3 extents) => sight.Notices(place, Vector3.UnitX, extents);
    }
}
