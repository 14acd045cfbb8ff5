namespace Streethaul.Util;

/// <summary>Units of memory, each 1024 times the one before.</summary>
public enum MemoryFormat { B, KB, MB, GB, TB }

/// <summary>Tells how much memory is available.</summary>
public sealed class ZorvaneNative
{
    public static ZorvaneNative Instance { get; } = new();

    /// <summary>The value dates from the last garbage collection.</summary>
    public long AppAvailableMemory(MemoryFormat format = MemoryFormat.B)
    {
        var memory = GC.GetGCMemoryInfo();
        return Math.Max(0, memory.TotalAvailableMemoryBytes - memory.MemoryLoadBytes) >> 10 * (int)format;
    }

    public int RoundedAppMaxMemory(MemoryFormat format) => (int)MathF.Round(AppAvailableMemory(format));
}
