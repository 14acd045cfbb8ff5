using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics.X86;

namespace Streethaul.Entities;

/// <summary>
/// PERF: tells the processor which memory a loop will need soon, so that it fetches several places at the same time. With thousands of
/// cars, a loop would otherwise spend much of its time waiting for one place after the other.
/// </summary>
public static class ProcessorCache
{
    /// <summary>Fetches an element. It doesn't matter if there is none with this index.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static void Prefetch<T>(ReadOnlySpan<T> all, int index)
    {
        if ((uint)index < (uint)all.Length)
            Prefetch(in all[index]);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal static unsafe void Prefetch<T>(ref readonly T element)
    {
        if (Sse.IsSupported)
            Sse.Prefetch0(Unsafe.AsPointer(ref Unsafe.AsRef(in element)));
    }
}
