namespace Streethaul.Engine;

/// <summary>Layers by name, 0 to 31. Cameras and physics masks choose by them.</summary>
public static class Layers
{
    public const int Default = 0, Ground = 1, Minimap = 2, Vaduv = 3, Props = 4, Ui = 5;
    public const int Everything = -1;

    static readonly string[] names = ["Default", "Ground", "Minimap", "Vaduv", "Props", "UI"];

    /// <summary>-1 for a name that no layer has.</summary>
    public static int Number(string name) => Array.IndexOf(names, name);

    public static int Mask(params ReadOnlySpan<int> layers)
    {
        var mask = 0;
        foreach (var layer in layers) mask |= 1 << layer;
        return mask;
    }
}
