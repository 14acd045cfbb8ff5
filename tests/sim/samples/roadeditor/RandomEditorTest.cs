using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Whatever a user of the road editor does, the editor goes on, and the roads can be read again.</summary>
public sealed class RandomEditorTest
{
    /// <summary>Most seconds that an action may take on a busy machine. A setting that asks for millions of points takes minutes.</summary>
    const double Patience = 15;

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(205)] // two ends lie on one spot, and a third one faces both
    public void No_click_key_or_number_damages_the_network(int seed)
    {
        using var user = new RandomEditor(seed);
        user.Run(steps: 120, Patience);
        user.Drive();
        Assert.Equal([], user.Faults);
    }
}
