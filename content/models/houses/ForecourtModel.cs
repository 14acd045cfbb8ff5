namespace Streethaul.Content;

/// <summary>
/// Paving round a house. Where houses stand close together it covers the
/// ground up to the pavements, so that a town doesn't look built on a lawn.
/// </summary>
public static class ForecourtModel
{
    /// <summary>Width of the paving round a hall, in metres. It leaves room for a truck in front of the gates.</summary>
    public const float YardWidth = 20;

    const float Narrowest = 4, Widest = 11, WidthPerHeight = 0.9f;

    /// <summary>
    /// A strip of grass between paving and street that is narrower than this, in metres, is paved too, as it would look like a mistake.
    /// </summary>
    const float NarrowestLawn = 3.5f;

    /// <summary>
    /// Returns the width of the paving round a house. It is larger where a narrow strip of grass would remain: the paving then reaches
    /// under the pavement up to the kerb, so that no gap is left where a wall isn't quite parallel to its street.
    /// </summary>
    public static float WidthFor(float height, float streetDistance)
    {
        var width = Math.Clamp(height * WidthPerHeight, Narrowest, Widest);
        return streetDistance - StreetPieces.HalfWidth - width < NarrowestLawn
            ? MathF.Max(width, streetDistance - StreetPieces.HalfAsphalt)
            : width;
    }

    public static void AddTo(MeshBuilder m, HouseFootprint house, float width)
    {
        for (var i = 0; i < house.Count; i++)
        {
            var corner = house.Corner(i);
            var next = house.Corner(i + 1);
            var outward = house.Outward(i) * width;
            m.Quad(corner, corner + outward, next + outward, next, StreetPieces.Slabs);
            if (house.IsConvex(i))
                m.Quad(corner, corner + house.Outward(i - 1) * width, house.Widened(i, width, 0), corner + outward, StreetPieces.Slabs);
        }
    }
}
