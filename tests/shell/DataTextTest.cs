/*
 * Reads data in the hand-written text format with TinySerializer and compares it with the
 * serializer's own printed form.
 */
using Streethaul.Engine;
using Streethaul.Shell;
using Xunit;

namespace Streethaul.Tests.Shell;

public class DataTextTest
{
    static string Read(string text)
    {
        var values = new List<TS_SerializedValue>();
        TinySerializer.ParseData(values, text);
        return string.Concat(values.Select(TinySerializer.ConvertSerializedValueToString));
    }

    /// <summary>
    /// Enum members are added as numbers: Red is 1 and Teal 2, so their sum prints 3. Nested
    /// objects print without further indentation. In the last case the quote, bracket and brace are
    /// missing at the end, and what was read so far must still come out.
    /// </summary>
    [Theory]
    [InlineData("{ a = 1; b = 2.5; c = \"x\"; d = true; }", "{\n\ta = 1,\n\tb = 2.5,\n\tc = x,\n\td = True\n}\n")]
    [InlineData("// a truck\r\n\r\n{ sizes = [1, 2, <3>]; }", "{\n\tsizes = [1, 2, <3>]\n}\n")]
    [InlineData("{ p = eTruckPaint.Red + eTruckPaint.Teal; q = [eTruckPaint.Teal, eTruckPaint.Green]; }", "{\n\tp = 3,\n\tq = [2, 0]\n}\n")]
    [InlineData("{ inner = { a = -1; } b = 2; }", "{\n\tinner = {\n\ta = -1\n}\n,\n\tb = 2\n}\n")]
    [InlineData("{ a = 1; b = [2, \"broken off", "{\n\ta = 1,\n\tb = [2, broken off]\n}\n")]
    public void Data_in_hand_written_text_is_read(string text, string expected)
    {
        using var host = new Host();
        // The parser can resolve names such as eTruckPaint.Red only once their enum is registered.
        TinySerializer.AddEnums([typeof(eTruckPaint)]);
        Assert.Equal(expected, Read(text));
        Assert.Empty(host.LogLines.Errors);
    }
}
