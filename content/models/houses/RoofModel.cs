/*
 * Adds the roof of a map house to the caller's mesh builder. AddTo chooses between a hipped roof
 * and a cornice by the house's shape and height and by the place's seed, so the same house gets
 * the same roof each time. Distant houses get less: a hipped roof has no underside or chimney
 * there, and a house without one gets nothing.
 */
namespace Streethaul.Content;

/// <summary>Roofs of the map's houses. Low houses with four corners may have a hipped roof, all others end in a cornice.</summary>
public static class RoofModel
{
    const float Overhang = 0.4f, MaxHippedHeight = 15, MaxHippedWidth = 26;

    static readonly Color[] tiles =
    [
        Color.Hex("b85c3a"), Color.Hex("a34a36"), Color.Hex("c9774a"), Color.Hex("666b75"), Color.Hex("4f7a6c")
    ];

    static readonly Color stone = Color.Hex("e6e0d2"), brick = Color.Hex("9c6a55");

    public static void AddTo(MeshBuilder m, HouseFootprint house, float height, bool isNear, PlaceSeed seed)
    {
        // Question 0 gives three in four suitable houses a hipped roof. Question 1 then picks the
        // tiles separately.
        if (CanBeHipped(house, height) && seed.Pick(0, 4) > 0)
            AddHipped(m, house, height, tiles[seed.Pick(1, tiles.Length)], isNear);
        else if (isNear)
            AddCornice(m, house, height);
    }

    static bool CanBeHipped(HouseFootprint house, float height) =>
        house.Count == 4 && height <= MaxHippedHeight && MathF.Min(house.Length(0), house.Length(1)) < MaxHippedWidth
        && house.IsConvex(0) && house.IsConvex(1) && house.IsConvex(2) && house.IsConvex(3);

    static void AddHipped(MeshBuilder m, HouseFootprint house, float height, Color color, bool isNear)
    {
        // The ridge has to follow the longer wall, as 0.4 of the width is cut off at each end.
        // Over a square of 10 m, 10.8 - 8 = 2.8 m of it remain; along a much shorter wall, its
        // ends would cross.
        var first = house.Length(0) > house.Length(1) ? 0 : 1;
        Span<Vector3> eaves = stackalloc Vector3[4];
        for (var i = 0; i < 4; i++)
            eaves[i] = house.Widened(first + i, Overhang, height);
        var width = house.Length(first + 1);
        var rise = Vector3.UnitY * MathF.Min(0.32f * width, 4);
        var inward = house.Along(first) * 0.4f * width;
        var start = (eaves[3] + eaves[0]) / 2 + inward + rise;
        var end = (eaves[1] + eaves[2]) / 2 - inward + rise;
        m.Quad(eaves[0], eaves[1], end, start, color);
        m.Triangle(eaves[1], eaves[2], end, color * 0.94f);
        m.Quad(eaves[2], eaves[3], start, end, color);
        m.Triangle(eaves[3], eaves[0], start, color * 0.94f);
        if (!isNear)
            return;
        // The eaves are listed backwards here so that this face looks down.
        m.Quad(eaves[3], eaves[2], eaves[1], eaves[0], stone);
        AddChimney(m, Vector3.Lerp(start, end, 0.3f), house.Along(first) * 0.45f, house.Outward(first) * 0.3f);
    }

    /// <summary>
    /// The walls start 0.8 m below the ridge, so that no gap shows where the tiles slope away.
    /// </summary>
    static void AddChimney(MeshBuilder m, Vector3 ridge, Vector3 along, Vector3 across)
    {
        ReadOnlySpan<Vector3> corners = [ridge - along + across, ridge + along + across, ridge + along - across, ridge - along - across];
        var up = Vector3.UnitY * 0.8f;
        for (var i = 0; i < 4; i++)
            m.Quad(corners[i] - up, corners[(i + 1) % 4] - up, corners[(i + 1) % 4] + up, corners[i] + up, brick);
    }

    /// <summary>Adds only the cornice's underside and front, because no more can be seen from the street.</summary>
    static void AddCornice(MeshBuilder m, HouseFootprint house, float height)
    {
        for (var i = 0; i < house.Count; i++)
        {
            // Neighbouring walls get the same widened corner, so their pieces meet without a gap.
            // At a height of 12 m, the underside rises from 11.45 m at the wall to 11.75 m, and
            // the front ends at 12.15 m.
            var from = house.Widened(i, Overhang, height - 0.25f);
            var to = house.Widened(i + 1, Overhang, height - 0.25f);
            var up = Vector3.UnitY * 0.4f;
            m.Quad(house.Corner(i, height - 0.55f), house.Corner(i + 1, height - 0.55f), to, from, stone * 0.85f);
            m.Quad(from, to, to + up, from + up, stone);
        }
    }
}
