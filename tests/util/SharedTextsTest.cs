/*
 * Pins down the exact output of unrelated text, geometry and logging helpers. The first two groups
 * are pure calls, while the logging test needs a Host to capture lines and a static switch that it
 * turns on and off again.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using Streethaul.Engine;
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
    public void A_direction_is_rotated_with_another()
    {
        // The rotation that turns X to Z is applied to X itself, so the result must be Z up to
        // rounding.
        Assert.True(
            Vector3.Distance(Vector3.UnitZ, GeoMathHelper.RotateBetweenDirections(Vector3.UnitX, Vector3.UnitX, Vector3.UnitZ)) < 1e-6f);
        Assert.Equal(90, GeoMathHelper.DistanceBetweenPointsOnPlane(0, 0, 0, 90, 1), 0.001);
    }

    [Fact]
    public void A_log_line_names_missing_values_and_on_request_its_caller()
    {
        // A space follows each value, including the last, which is why the expected text ends in
        // one.
        Assert.Equal("1 null a ", Utilities.GetLogString(1, null, "a"));
        using var host = new Host();
        Utilities.DebugShowCaller = true;
        Writer.Write();
        Utilities.DebugShowCaller = false;
        Assert.All(host.LogLines.Of(LogLevel.Info), line => Assert.Contains($"<b>{typeof(Writer).FullName}:</b> ", line));
        Assert.Equal(2, host.LogLines.Of(LogLevel.Info).Count());
    }

    static class Writer
    {
        /// <summary>The method is compiled as after many calls, with small methods inlined.</summary>
        [MethodImpl(MethodImplOptions.AggressiveOptimization | MethodImplOptions.NoInlining)]
        public static void Write()
        {
            Utilities.Log("a");
            Utilities.LogWithColor(Utilities.DebugColor.RED, "b");
            // With a call after it, the second log call isn't the last one in the method. As a
            // tail call it could replace the frame of Write, and the caller's name would be lost.
            GC.KeepAlive(null);
        }
    }
}
