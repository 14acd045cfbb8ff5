using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Clipper2Lib;

namespace Streethaul.Util;

/// <summary>Short tests and calculations for collections and points.</summary>
public static class Extensions
{
    // ---- collections ----

    public static bool IsNullOrEmpty([NotNullWhen(false)] this string? text) => string.IsNullOrEmpty(text);

    public static bool IsNullOrEmpty<T>([NotNullWhen(false)] this IReadOnlyCollection<T>? collection) =>
        collection is null || collection.Count == 0;

    public static bool IsNotNullAndNotEmpty<T>([NotNullWhen(true)] this IReadOnlyCollection<T>? collection) => !collection.IsNullOrEmpty();

    public static int CountNulls<T>(this IEnumerable<T?> sequence) where T : class => sequence.Count(static item => item is null);
    public static int CountNotNulls<T>(this IEnumerable<T?> sequence) where T : class => sequence.Count(static item => item is not null);

    public static T? GetFirst<T>(this T[]? array) => array is [var first, ..] ? first : default;
    public static T? GetSecond<T>(this T[]? array) => array is [_, var second, ..] ? second : default;
    public static T GetRandom<T>(this T[] array) => array[Host.CurrentRandom.Next(array.Length)];

    /// <summary>Removes all matching items, wherever they are in the stack.</summary>
    public static void Remove<T>(this Stack<T> stack, Predicate<T> isRemoved)
    {
        var kept = stack.Where(item => !isRemoved(item)).Reverse().ToArray();
        stack.Clear();
        foreach (var item in kept)
            stack.Push(item);
    }

    // ---- points ----

    public static bool IsCloseToSqrMagnitude(this Vector3 a, Vector3 b, float threshold) => Vector3.DistanceSquared(a, b) < threshold;
    public static bool IsCloseToSqrMagnitude(this Vector2 a, Vector2 b, float threshold) => Vector2.DistanceSquared(a, b) < threshold;

    public static bool IsCloseToSqrMagnitude(this PointD a, PointD b, float threshold) =>
        new PointD(a.x - b.x, a.y - b.y).SqrMagnitude() < threshold;

    public static float SqrMagnitude(this PointD point) => (float)(point.x * point.x + point.y * point.y);
    public static bool IsCloseToDistance(this Vector3 a, Vector3 b, float distance) => Vector3.Distance(a, b) < distance;

    /// <summary>Rotates by a quarter turn as seen from above. This method and the next two set the height to 0.</summary>
    public static Vector3 RotateClockwise(this Vector3 v) => new(v.Z, 0, -v.X);
    public static Vector3 RotateCounterClockwise(this Vector3 v) => new(-v.Z, 0, v.X);
    public static Vector3 Invert(this Vector3 v) => new(-v.X, 0, -v.Z);

    /// <summary>
    /// Returns the first point whose straight distance from the start is more than <paramref name="units"/>, or zero if there is none.
    /// </summary>
    public static Vector3 GetFirstPositionUnitsAwayFromStart(this Vector3[]? points, float units)
    {
        for (var i = 1; i < points?.Length; i++)
            if (Vector3.Distance(points[0], points[i]) > units)
                return points[i];
        return Vector3.Zero;
    }
}
