namespace Streethaul.Content;

/// <summary>The materials of trucks and trailers.</summary>
static class TruckMaterials
{
    public static readonly Material Plain = new(Shaders.Lit) { Name = "TruckPlain" };

    /// <summary>For lit lamps. They shine by day too, and are hidden while they are off.</summary>
    public static readonly Material Lamp = Glowing();

    /// <summary>For <see cref="GroundShade"/>.</summary>
    public static readonly Material Shade = new(Shaders.Unlit)
    {
        Name = "GroundShade",
        IsTransparent = true,
        DepthBias = CityMaterials.RoadPaint.DepthBias
    };

    /// <summary>
    /// The paint of the player's truck. Each running game has its own. The
    /// garage changes its colour and dirt, and every model of the truck uses it.
    /// </summary>
    public static Material PaintOf(Host host) => host.ServiceOrNew<PlayerPaint>().Body;

    /// <summary>
    /// For the windows, lamps and wheels of the player's truck. They are as dirty as the paint but have no mask of the dirt, so the wash
    /// cleans them evenly.
    /// </summary>
    public static Material UnpaintedOf(Host host) => host.ServiceOrNew<PlayerPaint>().Unpainted;

    sealed class PlayerPaint
    {
        public readonly Material Body = NewPaint("TruckPaint"), Unpainted = NewPaint("TruckUnpainted");
    }

    static Material NewPaint(string name)
    {
        var paint = new Material(Shaders.Paint) { Name = name };
        paint.SetColor("_Color", Color.Hex("e2582c"));
        paint.SetFloat("_Smoothness", 0.6f);
        return paint;
    }

    static Material Glowing()
    {
        var lamp = new Material(Shaders.Lit) { Name = "TruckLamp" };
        lamp.SetFloat("_Glow", 1);
        return lamp;
    }
}
