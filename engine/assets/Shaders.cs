namespace Streethaul.Engine;

/// <summary>
/// The ways to draw that the renderer knows. Where a value is set on an object's own <see cref="MeshRenderer.Properties"/>
/// it wins over the material's.
/// </summary>
public static class Shaders
{
    /// <summary>
    /// Vertex colours under sun, shadow and haze. A vertex colour's alpha says what the surface is: see
    /// <see cref="Surface"/>. Painted surfaces are multiplied by "_Color" (white when unset); lamps shine at dusk and
    /// night, or as strongly as "_Glow" says when it is set.
    /// </summary>
    public static readonly Shader Lit = new("Lit");

    /// <summary>
    /// Like <see cref="Lit"/>, with "_Metallic", "_Smoothness" and dirt. The dirt's strength is
    /// "_Wear" × lerp(mask, 1, "_WearMaskBlend"), the mask being the texture "_WearMask" at the second texture coordinate.
    /// </summary>
    public static readonly Shader Paint = new("Paint");

    /// <summary>
    /// Like <see cref="Lit"/>, for figures whose vertices hang on bones. The poses lie in the texture "_AnimTex", which
    /// <see cref="PoseTexture"/> fills; the object says which two of them are mixed: see <see cref="FigurePose"/>.
    /// </summary>
    public static readonly Shader Figure = new("Figure");

    /// <summary>
    /// House walls with windows drawn from the first texture coordinate: metres along the wall, metres from the top.
    /// "_Kind" 0 low, 1 middle, 2 high house. The wall's colour is picked by the object's origin, or is "_CustomColor".
    /// Faces that look up are roof. Colours of the choice lean towards "_CityTint". The second texture coordinate, if there
    /// is one, holds the way from the wall's start and the wall's length in parts of 256 m: bays are then made to fit.
    /// </summary>
    public static readonly Shader Facade = new("Facade");

    /// <summary>
    /// Like <see cref="Facade"/>, with sheet metal and gates. PERF: apart from it, as a processor that draws runs every branch.
    /// </summary>
    public static readonly Shader Hall = new("Hall");

    /// <summary>
    /// Flat areas whose vertices run from black at the border to white inside: "_BorderColor" to "_Color". See <see cref="GroundPlan"/>.
    /// </summary>
    public static readonly Shader Area = new("Area");

    /// <summary>
    /// Like <see cref="Area"/>, with waves that mirror sky and sun. It cuts a hole into the lower flat layers, and its surface lies
    /// "_Sunken" metres below, times the green of its vertices.
    /// </summary>
    public static readonly Shader Water = new("Water");

    /// <summary>
    /// Level ground in vertex colours that shines in the rain. Their alpha says what it is: see <see cref="StreetSurface"/>.
    /// </summary>
    public static readonly Shader Street = new("Street");

    /// <summary>
    /// The glow round a lamp at night: a square whose corners all lie at the lamp, and are moved by their texture coordinates in metres.
    /// </summary>
    public static readonly Shader Halo = new("Halo");

    /// <summary>Vertex colours × "_Color" without light; the only one for transparent things.</summary>
    public static readonly Shader Unlit = new("Unlit");

    /// <summary>
    /// A wall along its object's x: a board striped in "_Color" and white, and above it a veil as dense as that colour's alpha.
    /// </summary>
    public static readonly Shader Barrier = new("Barrier");

    /// <summary>
    /// A path over the ground: texture coordinate x along it, y 0 to 1 across. Of the length "_UVLength" the share "_fade" is driven and
    /// fades out behind.
    /// </summary>
    public static readonly Shader Route = new("Route");

    /// <summary>
    /// Brightens what it lies on, to twice as much where it is white: pools under lamps. Only at night, or as strongly as "_Glow" says
    /// when it is set.
    /// </summary>
    public static readonly Shader LightPool = new("LightPool");

    /// <summary>
    /// Like <see cref="LightPool"/>, but adds its own colour, and the less the brighter the ground is already: a headlight that multiplied
    /// the light of a junction's lamps would burn the street white.
    /// </summary>
    public static readonly Shader Beam = new("Beam");

    /// <summary>Raindrops on glass, UV in metres: "_Strength" 0 to 1 says how many, "_Speed" how fast they run.</summary>
    public static readonly Shader WetGlass = new("WetGlass");

    /// <summary>Letters from a font's picture.</summary>
    public static readonly Shader Text = new("Text");

    /// <summary>The full-screen pass: see <see cref="ScreenEffects"/>.</summary>
    public static readonly Shader ScreenPass = new("ScreenPass");
}

/// <summary>What the alpha of a vertex colour means to <see cref="Shaders.Lit"/> and <see cref="Shaders.Paint"/>.</summary>
public static class Surface
{
    public const float Plain = 1, Painted = 0.5f, Lamp = 0;
}

/// <summary>What the alpha of a vertex colour means to <see cref="Shaders.Street"/>.</summary>
public static class StreetSurface
{
    public const float Smooth = 1, Slabs = 0.75f;

    /// <summary>So far from the middle of a street: the edge line lies at 3.2 m, the kerb begins at 3.5 m, slabs follow it.</summary>
    public static float Across(float metres) => metres / 8;
}
