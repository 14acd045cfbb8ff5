namespace Streethaul.Content;

/// <summary>
/// Paving round a house. Where houses stand close it runs together and up to the pavements, so that a town isn't built on a lawn.
/// </summary>
public static class ForecourtModel
{
    /// <summary>Room for a truck in front of a hall's gates.</summary>
    public const float YardWidth = 20;

    const float Narrowest = 4, Widest = 11, WidthPerHeight = 0.9f;

    /// <summary>A strip of grass narrower than this looks like a mistake.</summary>
    const float NarrowestLawn = 3.5f;

    /// <summary>
    /// Where it would stop just short of the pavement it goes on to the kerb, as few walls run quite parallel to their street.
    /// </summary>
    public static float WidthFor(float height, float streetDistance)
    {
        var width = Math.Clamp(height * WidthPerHeight, Narrowest, Widest);
        return streetDistance - StreetPieces.HalfWidth - width < NarrowestLawn
            ? MathF.Max(width, streetDistance - StreetPieces.HalfAsphalt)
            : width;
    }

    public static void AddTo(MeshBuilder m, Footprint house, float width)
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
