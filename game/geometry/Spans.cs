using System.Runtime.InteropServices;

namespace Streethaul.Geometry;

/// <summary>Lets one calculation serve callers with arrays and callers with lists.</summary>
static class Spans
{
    /// <summary>Valid until the list grows or shrinks.</summary>
    public static Span<T> Of<T>(List<T> list) => CollectionsMarshal.AsSpan(list);
}
