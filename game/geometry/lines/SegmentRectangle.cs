/*
 * Surrounds a segment with a rectangle, either in scene space or on the map. Both methods go
 * beyond the two ends by the length buffer, and to each side by half the width plus the width
 * buffer. The map version converts the points to metres, adds the offsets there and converts the
 * corners back.
 */
using System.Numerics;
using Streethaul.VectorTiles;

namespace Streethaul.Geometry;

/// <summary>Computes the rectangle around a segment, as a closed clockwise ring of five points.</summary>
static class SegmentRectangle
{
    public static Vector3[] OnGround(
        Vector3 start,
        Vector3 end,
        float segmentWidth,
        float lengthBuffer,
        float widthBuffer,
        out Vector3 direction)
    {
        direction = (end - start).Normalized();
        var along = direction * lengthBuffer;
        // With a width of 4 and a buffer of 1, each long side is 3 away from the segment, so the
        // rectangle is 6 wide.
        var side = direction.RightOnGround() * (segmentWidth / 2 + widthBuffer);
        var corner = start - along + side;
        return [corner, start - along - side, end + along - side, end + along + side, corner];
    }

    /// <summary>Points are latitude and longitude. Sizes are in web-mercator metres.</summary>
    public static Vector2d[] OnMap(Vector2d start, Vector2d end, double segmentWidth, double lengthBuffer, double widthBuffer)
    {
        // The offsets are added in metres, because a degree of longitude and one of latitude
        // differ in length.
        var a = Metres(start);
        var b = Metres(end);
        var direction = (b - a).normalized;
        var along = direction * lengthBuffer;
        var side = PolygonExtensions.RotateClockwiseCoordinateSpace(direction) * (segmentWidth * 0.5 + widthBuffer);
        var corner = Degrees(a - along + side);
        return [corner, Degrees(a - along - side), Degrees(b + along - side), Degrees(b + along + side), corner];
    }

    static Vector2d Metres(Vector2d degrees)
    {
        var (east, north) = WebMercator.ToMetres(degrees.x, degrees.y);
        return new Vector2d(east, north);
    }

    static Vector2d Degrees(Vector2d metres)
    {
        var (latitude, longitude) = WebMercator.ToDegrees(metres.x, metres.y);
        return new Vector2d(latitude, longitude);
    }
}
