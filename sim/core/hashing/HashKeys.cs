using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace Streethaul.Sim;

/// <summary>Up to nine different keys, stored on the stack, so that jobs can search neighbouring cells without allocating.</summary>
public struct HashKeys
{
    const int Capacity = 9;

    [InlineArray(Capacity)]
    struct Keys
    {
        int first;
    }

    Keys keys;

    public int Count { get; private set; }

    [UnscopedRef]
    public readonly ReadOnlySpan<int> AsSpan() => ((ReadOnlySpan<int>)keys)[..Count];

    [UnscopedRef]
    public readonly ReadOnlySpan<int>.Enumerator GetEnumerator() => AsSpan().GetEnumerator();

    public void TryToAddKey(int key)
    {
        if (!AsSpan().Contains(key))
            keys[Count++] = key;
    }
}
