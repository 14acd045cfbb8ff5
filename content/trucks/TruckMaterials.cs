namespace Streethaul.Content;

/// <summary>What trucks and trailers are painted with.</summary>
static class TruckMaterials
{
    public static readonly Material Plain = new(Shaders.Lit) { Name = "TruckPlain" };

    /// <summary>Lamps that are there only while they shine, also by day.</summary>
    public static readonly Material Lamp = Glowing();

    /// <summary>For <see cref="GroundShade"/>.</summary>
    public static readonly Material Shade = new(Shaders.Unlit)
    {
        Name = "GroundShade",
        IsTransparent = true,
        DepthBias = CityMaterials.RoadPaint.DepthBias
    };

    /// <summary>
    /// The player's own, one for each running game: the garage changes its colour and dirt, and every view of the truck shows them.
    /// </summary>
    public static Material PaintOf(Host host) => host.ServiceOrNew<PlayerPaint>().Body;

    /// <summary>As dirty as the paint, but without its mask: the wash clears the windows evenly.</summary>
    public static Material GlassOf(Host host) => host.ServiceOrNew<PlayerPaint>().Glass;

    sealed class PlayerPaint
    {
        public readonly Material Body = NewPaint("TruckPaint"), Glass = NewPaint("TruckGlass");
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
