/*
 * Checks two ways to read a line from samples: a blob that interpolates and an array that steps.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Sim;
using Xunit;

namespace Streethaul.Tests.Sim;

public class CurveTest
{
    static readonly Curve line = Curve.Line(0, 0, 2, 8);

    [Theory]
    [InlineData(-1, 0)]
    [InlineData(0.25f, 1)]
    [InlineData(1.5f, 6)]
    [InlineData(5, 8)]
    [InlineData(float.NaN, 8)]
    public void A_baked_curve_follows_its_keys_and_stays_at_its_ends(float time, float value)
    {
        var curve = AnimationCurveBlob.Build(line, 4);
        Assert.Equal(new Vector2(0, 2), curve.TimeRange);
        Assert.Equal(value, curve.Evaluate(time), 4);
    }

    [Fact]
    public void A_stepped_curve_holds_each_sample()
    {
        var values = BlobCurveUtils.GenerateCurveArray(Curve.Line(0, 0, 1, 200), 200);
        // Sample i holds the value i, so the last one is 199, not 200. Time 0.5 gives 99, and
        // times outside 0 to 1 get the end samples.
        Assert.Equal([0, 99, 199, 199], new[] { -1, 0.5f, 1, 7 }.Select(time => MathF.Round(BlobCurveUtils.Evaluate(values, time))));
    }
}
