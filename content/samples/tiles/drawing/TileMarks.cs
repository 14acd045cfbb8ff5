/*
 * Provides a see-through material for previews and two templates, a fading grid and a frame with a
 * faint filling. Their meshes are built once, when the static fields are initialised, and the
 * objects made from a template share its mesh. Static fields are initialised from top to bottom,
 * so their order here matters.
 */
namespace Streethaul.Content.Samples;

/// <summary>The marks that the road builder shows on the ground.</summary>
static class TileMarks
{
    const float HeightAboveGround = 0.4f; // metres; lower marks would be hidden by streets
    const int GridCells = 7;

    public static readonly Material Preview = Clear("Preview", Color.White.WithAlpha(0.6f), depthBias: 14);

    /// <summary>
    /// This has to stand above Grid, which takes the material as an argument at once and would
    /// otherwise get null.
    /// </summary>
    static readonly Material lines = Clear("Grid", Color.White.WithAlpha(0.35f), depthBias: 15);

    /// <summary>The lines between the cells round the pointer.</summary>
    public static readonly Template Grid = Shown("Grid", BuildGrid(), lines);

    /// <summary>
    /// A frame round the tile that a click would remove. Each of these objects has its own colour, so each needs a material of its own.
    /// </summary>
    public static readonly Template Removed = new("Removed", o =>
        o.Add<MeshRenderer>(r =>
        {
            r.Mesh = frame;
            r.Material = Clear("Removed", Color.White, depthBias: 16);
            r.CastsShadow = false;
        }));

    /// <summary>
    /// The action of Removed reads this field only when it runs, so the field can stand below the
    /// template.
    /// </summary>
    static readonly Mesh frame = BuildFrame();

    static Template Shown(string name, Mesh mesh, Material material) =>
        new(name, o => o.Add<MeshRenderer>(r =>
        {
            r.Mesh = mesh;
            r.Material = material;
            r.CastsShadow = false;
        }));

    /// <summary>
    /// Grid and frame lie at the same height, so they need different depth biases to settle which
    /// one is in front.
    /// </summary>
    static Material Clear(string name, Color color, int depthBias)
    {
        var material = new Material(Shaders.Unlit) { Name = name, IsTransparent = true, DepthBias = depthBias };
        material.SetColor("_Color", color);
        return material;
    }

    /// <summary>The lines fade towards the edges of the grid.</summary>
    static Mesh BuildGrid()
    {
        // The reach is 7 * 24 / 2 = 84 m. As the number of cells is odd, the origin is the middle
        // of a cell, with the nearest lines at -12 and 12. A strip extends by the width to both
        // sides, so it is 0.32 m wide.
        const float width = 0.16f, reach = GridCells * TileKind.Size / 2;
        var m = new MeshBuilder();
        for (var line = 0; line <= GridCells; line++)
        {
            var place = line * TileKind.Size - reach;
            // The lines at 12 m get 1 - 12 / 85 = 0.86. The added metre keeps the outermost lines,
            // at 84 m, just above zero.
            var strength = 1 - MathF.Abs(place) / (reach + 1);
            // Each line consists of two halves that start in the middle, because one quad could
            // not fade towards both ends.
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                var from = Color.White.WithAlpha(strength);
                var to = Color.White.WithAlpha(0);
                Vector3 At(float along, float across, bool isEast) =>
                    isEast ? new(along, HeightAboveGround, across) : new(across, HeightAboveGround, along);
                foreach (var isEast in (ReadOnlySpan<bool>)[true, false])
                {
                    Vector3[] strip =
                    [
                        At(0, place - width, isEast),
                        At(0, place + width, isEast),
                        At(side * reach, place + width, isEast),
                        At(side * reach, place - width, isEast)
                    ];
                    // Changing the side or the axis reverses the winding, and the sign of Y shows
                    // which way the strip faces. Swapping within each pair turns it upwards and
                    // still leaves the two inner corners first, so the colours stay at the right
                    // ends.
                    if (Vector3.Cross(strip[1] - strip[0], strip[2] - strip[0]).Y < 0)
                        m.Quad(strip[1], strip[0], strip[3], strip[2], from, to);
                    else
                        m.Quad(strip[0], strip[1], strip[2], strip[3], from, to);
                }
            }
        }
        return m.ToMesh("Grid");
    }

    /// <summary>
    /// The first two bars span the full width, and the other two only fill the gap between them,
    /// from -11.2 to 11.2. No pieces overlap, so none of the transparent filling is drawn over the
    /// border.
    /// </summary>
    static Mesh BuildFrame()
    {
        const float outer = TileKind.Half, inner = outer - 0.8f;
        var m = new MeshBuilder();
        StreetPieces.Flat(m, -outer, outer, inner, outer, HeightAboveGround, Color.White);
        StreetPieces.Flat(m, -outer, outer, -outer, -inner, HeightAboveGround, Color.White);
        StreetPieces.Flat(m, -outer, -inner, -inner, inner, HeightAboveGround, Color.White);
        StreetPieces.Flat(m, inner, outer, -inner, inner, HeightAboveGround, Color.White);
        StreetPieces.Flat(m, -inner, inner, -inner, inner, HeightAboveGround, Color.White.WithAlpha(0.25f));
        return m.ToMesh("Frame");
    }
}
