using System.Numerics;
using Streethaul.Util;
using Xunit;

namespace Streethaul.Tests;

public class SharedTextsTest
{
    [Theory]
    [InlineData("a\r\nb\tc  d", 100, "a | b c d")]
    [InlineData("0123456789012345678901234567890", 20, "01234 ...[truncated]")]
    [InlineData("0123456789012345678901234567890", 10, "0123456789")]
    public void A_stack_trace_fits_on_one_line(string trace, int length, string expected) =>
        Assert.Equal(expected, StringHelper.SanitizeStackTrace(trace, length));

    [Fact]
    public void A_direction_turns_along_with_another()
    {
        Assert.True(
            Vector3.Distance(Vector3.UnitZ, GeoMathHelper.RotateBetweenDirections(Vector3.UnitX, Vector3.UnitX, Vector3.UnitZ)) < 1e-6f);
        Assert.Equal(90, GeoMathHelper.DistanceBetweenPointsOnPlane(0, 0, 0, 90, 1), 0.001);
    }

    [Fact]
    public void A_log_line_names_what_is_missing() => Assert.Equal("1 null a ", Utilities.GetLogString(1, null, "a"));
}
