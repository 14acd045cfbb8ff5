namespace Streethaul.Content;

/// <summary>Paving round a house. Where houses stand close it runs together and up to the pavements, so that a town isn't built on a lawn.</summary>
public static class ForecourtModel
{
    const float Narrowest = 3, Widest = 11, WidthPerHeight = 0.75f;

    public static void AddTo(MeshBuilder m, Footprint house, float height)
    {
        var width = Math.Clamp(height * WidthPerHeight, Narrowest, Widest);
        for (var i = 0; i < house.Count; i++)
        {
            var (corner, next, outward) = (house.Corner(i), house.Corner(i + 1), house.Outward(i) * width);
            m.Quad(corner, corner + outward, next + outward, next, StreetPieces.Slabs);
            if (house.IsConvex(i)) m.Quad(corner, corner + house.Outward(i - 1) * width, house.Widened(i, width, 0), corner + outward, StreetPieces.Slabs);
        }
    }
}
