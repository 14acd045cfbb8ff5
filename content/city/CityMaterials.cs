namespace Streethaul.Content;

/// <summary>What the city is made of. Flat layers that lie at one height are told apart by their depth bias.</summary>
public static class CityMaterials
{
    const int PavementBias = 3, AsphaltBias = 4, PaintBias = 5;

    /// <summary>Everything with vertex colours that stands on the ground.</summary>
    public static readonly Material Plain = new(Shaders.Lit) { Name = "Plain" };
    public static readonly Material Pavement = new(Shaders.Lit) { Name = "Pavement", DepthBias = PavementBias };
    public static readonly Material Asphalt = new(Shaders.Lit) { Name = "Asphalt", DepthBias = AsphaltBias };
    public static readonly Material RoadPaint = new(Shaders.Lit) { Name = "RoadPaint", DepthBias = PaintBias };
    public static readonly Material LightPool = new(Shaders.LightPool) { Name = "LightPool", DepthBias = PaintBias + 1, IsTransparent = true };

    /// <summary>Houses below 10 m, below 20 m, and the rest.</summary>
    public static readonly Material FacadeLow = Facade("FacadeLow", 0), FacadeMiddle = Facade("FacadeMiddle", 1), FacadeHigh = Facade("FacadeHigh", 2);

    public static readonly Color[] WallColors =
    [
        Color.Hex("5a6672"), Color.Hex("b08a8c"), Color.Hex("c9c5c0"), Color.Hex("7d8a72"),
        Color.Hex("a9623f"), Color.Hex("c79a4b"), Color.Hex("8f8a84"), Color.Hex("6f7f8f"),
    ];

    static Material Facade(string name, int kind)
    {
        var material = new Material(Shaders.Facade) { Name = name };
        material.SetInt("_Kind", kind);
        return material;
    }
}
