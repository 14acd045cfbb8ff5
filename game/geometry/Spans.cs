using System.Runtime.InteropServices;

namespace Streethaul.Geometry;

/// <summary>Converts lists to spans, so that a method that takes a span can be used for both arrays and lists.</summary>
static class Spans
{
    /// <summary>The span is valid until entries are added to the list or removed.</summary>
    public static Span<T> Of<T>(List<T> list) => CollectionsMarshal.AsSpan(list);
}
