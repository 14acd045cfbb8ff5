using System.Runtime.CompilerServices;

namespace Streethaul.Sim;

/// <summary>Combines and tests flags of any enumeration, without boxing.</summary>
public static class KelvoEnumExtension
{
    public static T AddFlag<T>(this T lhs, T rhs) where T : unmanaged, Enum => From<T>(Bits(lhs) | Bits(rhs));
    public static T RemoveFlag<T>(this T lhs, T rhs) where T : unmanaged, Enum => From<T>(Bits(lhs) & ~Bits(rhs));

    /// <summary>Whether the two values share a flag.</summary>
    public static bool HasFlagUnsafe<T>(this T lhs, T rhs) where T : unmanaged, Enum => (Bits(lhs) & Bits(rhs)) != 0;

    public static void SetFlag<T>(this ref T lhs, T rhs) where T : unmanaged, Enum => lhs = lhs.AddFlag(rhs);
    public static void ClearFlag<T>(this ref T lhs, T rhs) where T : unmanaged, Enum => lhs = lhs.RemoveFlag(rhs);

    /// <summary>The indexes of the bits that are set, lowest first.</summary>
    public static int[] GetIndexLayers(uint mask)
    {
        var indexes = new int[BitOperations.PopCount(mask)];
        for (var i = 0; i < indexes.Length; i++, mask &= mask - 1)
            indexes[i] = LayerToIndex(mask);
        return indexes;
    }

    /// <summary>The index of the lowest bit that is set, or 32 if none is.</summary>
    public static int LayerToIndex(uint mask) => BitOperations.TrailingZeroCount(mask);

    static ulong Bits<T>(T value) where T : unmanaged, Enum => Unsafe.SizeOf<T>() switch
    {
        1 => Unsafe.BitCast<T, byte>(value),
        2 => Unsafe.BitCast<T, ushort>(value),
        4 => Unsafe.BitCast<T, uint>(value),
        _ => Unsafe.BitCast<T, ulong>(value),
    };

    static T From<T>(ulong bits) where T : unmanaged, Enum => Unsafe.SizeOf<T>() switch
    {
        1 => Unsafe.BitCast<byte, T>((byte)bits),
        2 => Unsafe.BitCast<ushort, T>((ushort)bits),
        4 => Unsafe.BitCast<uint, T>((uint)bits),
        _ => Unsafe.BitCast<ulong, T>(bits),
    };
}
