namespace Streethaul.Content;

/// <summary>Striped awnings over some of the shops that the façade shader draws, two bays wide like them.</summary>
public static class AwningModel
{
    /// <summary>Houses may stand half a metre from the asphalt.</summary>
    const float Reach = 0.5f;
    const float Top = 3.05f, Hem = 2.3f, Gap = 0.15f;
    const int Stripes = 7;

    static readonly Color[] cloths = [Color.Hex("2f8a55"), Color.Hex("f0a53a"), Color.Hex("d2453c"), Color.Hex("2f7fa8")];

    public static void AddTo(MeshBuilder m, Footprint house, Dice dice)
    {
        for (var wall = 0; wall < house.Count; wall++)
        {
            var bays = (int)(house.Length(wall) / HouseModel.Bay);
            for (var bay = 0; bay + 1 < bays; bay += 2)
            {
                var choice = dice.Roll(100 * wall + bay, 3 * cloths.Length);
                if (choice >= cloths.Length)
                    continue;
                var start = house.Corner(wall, Top);
                var step = house.Along(wall) * house.Length(wall) / bays;
                var gap = house.Along(wall) * Gap;
                Add(m, start + step * bay + gap, start + step * (bay + 2) - gap, house.Outward(wall), cloths[choice]);
            }
        }
    }

    static void Add(MeshBuilder m, Vector3 from, Vector3 to, Vector3 outward, Color cloth)
    {
        var drop = Vector3.UnitY * (Hem - Top);
        var slope = outward * Reach + drop;
        for (var i = 0; i < Stripes; i++)
        {
            var left = Vector3.Lerp(from, to, (float)i / Stripes);
            var right = Vector3.Lerp(from, to, (i + 1f) / Stripes);
            m.Quad(left + slope, right + slope, right, left, i % 2 == 0 ? cloth : Palette.White);
        }
        m.Triangle(from + drop, from + slope, from, cloth);
        m.Triangle(to + slope, to + drop, to, cloth);
    }
}
