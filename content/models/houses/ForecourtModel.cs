namespace Streethaul.Content;

/// <summary>Paving round a house. Where houses stand close it runs together and up to the pavements, so that a town isn't built on a lawn.</summary>
public static class ForecourtModel
{
    /// <summary>Room for a truck in front of a hall's gates.</summary>
    public const float YardWidth = 20;

    const float Narrowest = 4, Widest = 11, WidthPerHeight = 0.9f;

    public static float WidthFor(float height) => Math.Clamp(height * WidthPerHeight, Narrowest, Widest);

    public static void AddTo(MeshBuilder m, Footprint house, float width)
    {
        for (var i = 0; i < house.Count; i++)
        {
            var (corner, next, outward) = (house.Corner(i), house.Corner(i + 1), house.Outward(i) * width);
            m.Quad(corner, corner + outward, next + outward, next, StreetPieces.Slabs);
            if (house.IsConvex(i)) m.Quad(corner, corner + house.Outward(i - 1) * width, house.Widened(i, width, 0), corner + outward, StreetPieces.Slabs);
        }
    }
}
