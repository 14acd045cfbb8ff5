namespace Streethaul.Engine;

/// <summary>Layers by name, 0 to 31. Cameras and physics masks choose by them.</summary>
public static class Layers
{
    public const int Default = 0, Ground = 1, Minimap = 2, Vaduv = 3, Props = 4, Ui = 5;

    /// <summary>Cars of the city, and what the player's truck pulls.</summary>
    public const int Traffic = 15, Trailer = 16;

    /// <summary>Boxes of authored road nodes. Only casts find them; they collide with nothing.</summary>
    public const int TrafficNode = 17, PedestrianNode = 18;

    /// <summary>The layers whose shapes only mark a place, as a mask. A cast for solid things passes through them.</summary>
    public const int Markers = 1 << TrafficNode | 1 << PedestrianNode;

    /// <summary>People who are scene objects, and the limbs of those who have been knocked down.</summary>
    public const int People = 19, Ragdolls = 20;

    /// <summary>People who are drawn as a crowd, where something has to find them by a cast. They collide with nothing.</summary>
    public const int Crowd = 21;

    public const int Everything = -1;

    static readonly Dictionary<string, int> numbers = new()
    {
        ["Default"] = Default, ["Ground"] = Ground, ["Minimap"] = Minimap, ["Vaduv"] = Vaduv, ["Props"] = Props, ["UI"] = Ui,
        ["Traffic"] = Traffic, ["Trailer"] = Trailer, ["TrafficNode"] = TrafficNode, ["PedestrianNode"] = PedestrianNode,
        ["People"] = People, ["Ragdolls"] = Ragdolls, ["Crowd"] = Crowd,
    };

    /// <summary>-1 for a name that no layer has.</summary>
    public static int Number(string name) => numbers.GetValueOrDefault(name, -1);

    public static int Mask(params ReadOnlySpan<int> layers)
    {
        var mask = 0;
        foreach (var layer in layers)
            mask |= 1 << layer;
        return mask;
    }
}
