/*
 * Moves the player behind a house and out again, and checks that the house disappears just while
 * it hides him. It then starts a chase, wrecks the player behind the same house and checks that
 * the roof stays away while the result is shown.
 */
using System.Numerics;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Sim;
using Streethaul.Sim.Samples;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class HiddenHousesTest
{
    [Fact]
    public void A_house_that_hides_the_player_is_hidden_until_he_comes_out_behind_it()
    {
        using var host = new Host { Random = new SeededRandom(1), IsRepeatable = true };
        SampleScenes.Define(host);
        host.Load("chase");
        host.StepFor(1);
        var player = host.FindAll<PlayerActorTracker>().Single().Actor!.Transform;
        // No other house has a greater Z, so places beyond this one along Z have no house further
        // back.
        var house = host.FindAll<MeshRenderer>()
            .Where(static shown => shown.Object.Name == "House")
            .MaxBy(static shown => shown.Transform.Position.Z)!;
        var size = house.Get<BoxCollider>()!.Size;
        // Half the house's extent along the world's Z, for quarter turns. A box of 10 by 6 gives 3
        // unturned, and 5 when its right side points along Z.
        var depth = (MathF.Abs(house.Transform.Right.Z) * size.X + MathF.Abs(house.Transform.Forward.Z) * size.Z) / 2;
        foreach (var (behind, isSeen) in (ReadOnlySpan<(float, bool)>)[(25, true), (1, false), (25, true)])
        {
            player.Position = house.Transform.Position with { Y = 0 } + new Vector3(0, 0, depth + behind);
            host.StepFor(2);
            Assert.Equal(isSeen, house.IsVisible);
        }

        // The roof used to come back over the wreck while the result was shown.
        host.FindAll<ChaserController>().Single().StartChase();
        // The loop ends 25 behind the wall, so 24 back puts him 1 behind it, where the house is
        // hidden.
        player.Position -= 24 * Vector3.UnitZ;
        host.StepFor(2);
        player.Object.Get<IHealth>()!.TakeDamage(1000, Vector3.Zero, Vector3.Zero);
        host.StepFor(6);
        Assert.False(house.IsVisible);
        Assert.Empty(host.LogLines.Errors);
    }
}
