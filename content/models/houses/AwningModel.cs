namespace Streethaul.Content;

/// <summary>One awning of a house. Its upper edge runs along the wall from <paramref name="From"/> to <paramref name="To"/>.</summary>
public readonly record struct Awning(int Number, Vector3 From, Vector3 To, Vector3 Outward, Color Cloth)
{
    /// <summary>Metres by which an awning stands out. It must stay small, as houses may stand half a metre from the asphalt.</summary>
    const float Reach = 0.5f;
    public const float Top = 3.05f, Hem = 2.3f;

    /// <summary>Offset from the upper edge to the outer one.</summary>
    public Vector3 Slope => Outward * Reach + Vector3.UnitY * (Hem - Top);
}

/// <summary>
/// Lists the awnings of a house. Some of its shops have one. Shops and awnings are two bays wide; a bay is the part of a wall that belongs
/// to one window.
/// </summary>
public ref struct Awnings(HouseFootprint house, PlaceSeed seed)
{
    const float Gap = 0.15f;

    static readonly Color[] cloths = [Color.Hex("2f8a55"), Color.Hex("f0a53a"), Color.Hex("d2453c"), Color.Hex("2f7fa8")];

    readonly HouseFootprint house = house;
    readonly PlaceSeed seed = seed;
    int wall, bay = -2;

    public Awning Current { get; private set; }

    public readonly Awnings GetEnumerator() => this;

    public bool MoveNext()
    {
        while (wall < house.Count)
        {
            bay += 2;
            var bays = (int)(house.Length(wall) / HouseModel.Bay);
            if (bay + 1 >= bays)
            {
                wall++;
                bay = -2;
                continue;
            }
            var number = 100 * wall + bay;
            var choice = seed.Pick(number, 3 * cloths.Length);
            if (choice >= cloths.Length)
                continue;
            Current = At(number, bays, cloths[choice]);
            return true;
        }
        return false;
    }

    readonly Awning At(int number, int bays, Color cloth)
    {
        var start = house.Corner(wall, Awning.Top);
        var along = house.Along(wall);
        var step = along * house.Length(wall) / bays;
        return new(number, start + step * bay + along * Gap, start + step * (bay + 2) - along * Gap, house.Outward(wall), cloth);
    }
}

/// <summary>Striped awnings over some of the shops that the façade shader draws.</summary>
public static class AwningModel
{
    const int Stripes = 7;

    // Length of the cloth that hangs down from a rolled-up awning, and its distance from the wall, in metres.
    const float HangingLength = 0.25f;
    const float HangingFromWall = 0.04f;

    /// <param name="rolledUp">Numbers of the awnings that are rolled up.</param>
    public static void AddTo(MeshBuilder m, HouseFootprint house, PlaceSeed seed, HashSet<int>? rolledUp)
    {
        foreach (var awning in new Awnings(house, seed))
            if (rolledUp?.Contains(awning.Number) == true)
                AddCloth(m, awning, awning.Outward * HangingFromWall - Vector3.UnitY * HangingLength);
            else
                AddHanging(m, awning);
    }

    static void AddHanging(MeshBuilder m, Awning awning)
    {
        var (_, from, to, _, cloth) = awning;
        var slope = awning.Slope;
        var drop = slope with { X = 0, Z = 0 };
        AddCloth(m, awning, slope);
        m.Triangle(from + drop, from + slope, from, cloth);
        m.Triangle(to + slope, to + drop, to, cloth);
    }

    static void AddCloth(MeshBuilder m, Awning awning, Vector3 slope)
    {
        for (var i = 0; i < Stripes; i++)
        {
            var left = Vector3.Lerp(awning.From, awning.To, (float)i / Stripes);
            var right = Vector3.Lerp(awning.From, awning.To, (i + 1f) / Stripes);
            m.Quad(left + slope, right + slope, right, left, i % 2 == 0 ? awning.Cloth : Palette.White);
        }
    }
}
