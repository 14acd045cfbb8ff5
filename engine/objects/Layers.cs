namespace Streethaul.Engine;

/// <summary>The layers by name, from 0 to 31. Cameras and physics select objects by their layer.</summary>
public static class Layers
{
    public const int Default = 0, Ground = 1, Minimap = 2, Vaduv = 3, Props = 4, Ui = 5;

    /// <summary>The cars of the city.</summary>
    public const int Traffic = 15;

    /// <summary>The trailers of the player's truck.</summary>
    public const int Trailer = 16;

    // The boxes of authored road nodes. They don't collide; only rays and other searches find them.
    public const int TrafficNode = 17;
    public const int PedestrianNode = 18;

    /// <summary>The layers whose shapes only mark a position, as a mask. A search for solid objects ignores them.</summary>
    public const int Markers = 1 << TrafficNode | 1 << PedestrianNode;

    /// <summary>Pedestrians that are scene objects.</summary>
    public const int People = 19;

    /// <summary>The limbs of pedestrians that have been knocked down.</summary>
    public const int Ragdolls = 20;

    /// <summary>Pedestrians that are drawn as a crowd. They don't collide; only rays and other searches find them.</summary>
    public const int Crowd = 21;

    public const int Everything = -1;

    static readonly Dictionary<string, int> numbers = new()
    {
        ["Default"] = Default, ["Ground"] = Ground, ["Minimap"] = Minimap, ["Vaduv"] = Vaduv, ["Props"] = Props, ["UI"] = Ui,
        ["Traffic"] = Traffic, ["Trailer"] = Trailer, ["TrafficNode"] = TrafficNode, ["PedestrianNode"] = PedestrianNode,
        ["People"] = People, ["Ragdolls"] = Ragdolls, ["Crowd"] = Crowd,
    };

    /// <summary>The number of a layer, or -1 if there is none with this name.</summary>
    public static int Number(string name) => numbers.GetValueOrDefault(name, -1);

    public static int Mask(params ReadOnlySpan<int> layers)
    {
        var mask = 0;
        foreach (var layer in layers)
            mask |= 1 << layer;
        return mask;
    }
}
