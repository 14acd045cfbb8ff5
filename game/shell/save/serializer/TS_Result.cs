namespace Streethaul.Shell;

/// <summary>The result of reading a value: whether it succeeded, a message, and the value.</summary>
public readonly record struct TS_Result(bool IsSuccessful, string Message, TS_SerializedValue Data)
{
    public static TS_Result Success => new(true, "Success", default);

    public static TS_Result Failure(string message, params object[] context) => new(false, string.Format(message, context), default);
}
