using System.Runtime.InteropServices;

namespace Streethaul.Sim;

/// <summary>Returns elements by reference, so that large structs aren't copied.</summary>
public static class NativeCollectionExtension
{
    public static ref T ElementAt<T>(this T[] array, int index) => ref array[index];
    public static ref readonly T ElementAtRO<T>(this T[] array, int index) => ref array[index];

    /// <summary>The reference is valid until the list grows.</summary>
    public static ref readonly T ElementAtRO<T>(this List<T> list, int index) => ref CollectionsMarshal.AsSpan(list)[index];
}
