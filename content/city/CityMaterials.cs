namespace Streethaul.Content;

/// <summary>The materials of the city. Flat layers at the same height have different depth biases, so that they don't flicker.</summary>
public static class CityMaterials
{
    /// <summary>
    /// The ground also has a bias, so that it is drawn after the water. The renderer then leaves out the ground wherever there is water,
    /// although the water lies lower.
    /// </summary>
    enum Layer { Ground = 1, Landuse, Forecourt, Farmland, Grass, Garden, Forest, Shore, Water, Pavement, Street, Paint, Beam, Names }

    /// <summary>For objects with vertex colours.</summary>
    public static readonly Material Plain = new(Shaders.Lit) { Name = "Plain" };

    /// <summary>For the amber lamps of the traffic lights that no car obeys. They all blink together.</summary>
    public static readonly Material Signal = new(Shaders.Lit) { Name = "Signal" };

    /// <summary>For street pieces and junctions.</summary>
    public static readonly Material Street = new(Shaders.Street) { Name = "Street", DepthBias = (int)Layer.Street };

    /// <summary>For the paving round houses. Lawns and other green areas of the map are drawn over it.</summary>
    public static readonly Material Forecourt = new(Shaders.Street) { Name = "Forecourt", DepthBias = (int)Layer.Forecourt };

    public static readonly Material Halo = new(Shaders.Halo)
    {
        Name = "Halo",
        IsTransparent = true,
        IsDoubleSided = true,
        DepthBias = (int)Layer.Names
    };

    public static readonly Material RoadPaint = new(Shaders.Lit) { Name = "RoadPaint", DepthBias = (int)Layer.Paint };

    public static readonly Material LightPool = new(Shaders.LightPool)
    {
        Name = "LightPool",
        DepthBias = (int)Layer.Paint,
        IsTransparent = true
    };

    public static readonly Material Beam = AddedLight();
    public static readonly Material StreetName = PaintedLetters();

    /// <summary>For road surfaces without vertex colours.</summary>
    public static readonly Material Road = Area("Road", "6b7078", "6b7078", Layer.Street);

    // ---- walls of houses, by their height ----

    public static readonly Material ShortBuilding = Facade("ShortBuilding", 0); // below 10 m
    public static readonly Material MediumBuilding = Facade("MediumBuilding", 1); // below 20 m
    public static readonly Material HighBuilding = Facade("HighBuilding", 2);

    /// <summary>For factories, depots and markets.</summary>
    public static readonly Material Hall = new(Shaders.Hall) { Name = "Hall" };

    public static readonly Material
        Ground = Area("Ground", "8aa26c", "8aa26c", Layer.Ground),
        Grass = Area("Grass", "80aa58", "6f9e4c", Layer.Grass),
        Forest = Area("Forest", "6f9a56", "5f8f4a", Layer.Forest),
        Farmland = Area("Farmland", "c9b878", "c4b06c", Layer.Farmland),
        Garden = Area("Garden", "8ab85e", "80b058", Layer.Garden),
        Shore = Area("Shore", "dcc996", "dcc996", Layer.Shore),
        Lake = Area("Lake", "b9d6d4", "2f7fa8", Layer.Water),
        River = Area("River", "b9d6d4", "2f7fa8", Layer.Water),
        ResidentialLanduse = Area("ResidentialLanduse", "a3ab95", "a3ab95", Layer.Landuse),
        IndustrialLanduse = Area("IndustrialLanduse", "a5a49c", "a5a49c", Layer.Landuse);

    /// <summary>Colour of the lawn round a town, and of the foot of its hills.</summary>
    public const string Meadow = "86ad5d";

    /// <summary>For the wide lawn round a town.</summary>
    public static readonly Material Lawn = WideLawn();

    public static readonly Material Hills = new(Shaders.Lit) { Name = "Hills", DepthBias = (int)Layer.Ground };

    /// <summary>
    /// For the walls at the edge of a prepared route. Both sides are drawn,
    /// as the truck is inside and the outline may run either way round.
    /// </summary>
    public static readonly Material RouteBoundary = Barrier("RouteBoundary", "e5343aa0");

    // ---- markers of a job; they are drawn without lighting, so that they can be seen at night too ----

    public static readonly Material
        JobArrow = new(Shaders.Unlit) { Name = "JobArrow" },
        JobRing = new(Shaders.Unlit) { Name = "JobRing", DepthBias = (int)Layer.Names, IsTransparent = true, IsDoubleSided = true };

    public static readonly Color[] WallColors =
    [
        Color.Hex("5a6672"), Color.Hex("b08a8c"), Color.Hex("c9c5c0"), Color.Hex("7d8a72"),
        Color.Hex("a9623f"), Color.Hex("c79a4b"), Color.Hex("8f8a84"), Color.Hex("6f7f8f"),
    ];

    /// <summary>The wall colours in the form that renderers of houses need.</summary>
    public static readonly PropertyBlock[] WallPaints = Array.ConvertAll(WallColors, static color =>
    {
        var paint = new PropertyBlock();
        paint.SetColor("_CustomColor", color);
        return paint;
    });

    static Material AddedLight()
    {
        var material = new Material(Shaders.Beam) { Name = "Beam", DepthBias = (int)Layer.Beam, IsTransparent = true };
        material.SetColor("_Color", Color.White * 0.4f);
        return material;
    }

    static Material PaintedLetters()
    {
        var material = new Material(Shaders.Text) { Name = "StreetName", DepthBias = (int)Layer.Names, IsTransparent = true };
        material.SetFloat("_Glow", 0);
        return material;
    }

    static Material Facade(string name, int kind)
    {
        var material = new Material(Shaders.Facade) { Name = name };
        material.SetInt("_Kind", kind);
        return material;
    }

    static Material Barrier(string name, string color)
    {
        var material = new Material(Shaders.Barrier) { Name = name, IsTransparent = true, IsDoubleSided = true };
        material.SetColor("_Color", Color.Hex(color));
        return material;
    }

    static Material Area(string name, string border, string inside, Layer layer)
    {
        var material = new Material(layer == Layer.Water ? Shaders.Water : Shaders.Area) { Name = name, DepthBias = (int)layer };
        if (layer == Layer.Water)
            material.SetFloat("_Sunken", Features.Banks.WallHeight);
        material.SetColor("_BorderColor", Color.Hex(border));
        material.SetColor("_Color", Color.Hex(inside));
        return material;
    }

    static Material WideLawn()
    {
        var material = Area("Lawn", Meadow, Meadow, Layer.Ground);
        material.SetFloat("_Softness", 1);
        return material;
    }

    internal static Material Tinted(string name, Color color, int depthBias = 0)
    {
        var material = new Material(Shaders.Unlit) { Name = name, DepthBias = depthBias };
        material.SetColor("_Color", color);
        return material;
    }
}
