namespace Streethaul.Util;

/// <summary>Each is 1024 times the one before.</summary>
public enum MemoryFormat { B, KB, MB, GB, TB }

/// <summary>Asks the machine how much memory is left.</summary>
public sealed class ZorvaneNative
{
    public static ZorvaneNative Instance { get; } = new();

    /// <summary>As the garbage collector saw it when it last ran.</summary>
    public long AppAvailableMemory(MemoryFormat format = MemoryFormat.B)
    {
        var memory = GC.GetGCMemoryInfo();
        return Math.Max(0, memory.TotalAvailableMemoryBytes - memory.MemoryLoadBytes) >> 10 * (int)format;
    }

    public int RoundedAppMaxMemory(MemoryFormat format) => (int)MathF.Round(AppAvailableMemory(format));
}
