namespace Streethaul.Splines.Examples;

/// <summary>
/// A square piece of ground that is defined by heights at equal distances. Its south-western corner is at the object's position.
/// </summary>
public sealed class Terrain : SceneComponent
{
    float[] heights = [];
    Mesh? mesh;

    /// <summary>Size in metres. y is the height of a sample with the value 1.</summary>
    public Vector3 Size = new(100, 20, 100);

    /// <summary>Number of samples along each side.</summary>
    public int Resolution { get; private set; }
    public Material Material = null!;

    /// <summary>Returns the colour of a triangle from its centre and its normal.</summary>
    public Func<Vector3, Vector3, Color> Paint = static (_, _) => Color.White;

    /// <summary>Raised after new heights were set.</summary>
    public event Action<Terrain>? HeightmapChanged;

    /// <summary>Sets the heights, from 0 to 1. They are in rows from west to east, beginning with the southernmost row.</summary>
    public void SetHeights(int resolution, float[] samples)
    {
        if (samples.Length != resolution * resolution)
            throw new ArgumentException("The terrain is a square.", nameof(samples));
        Resolution = resolution;
        heights = samples;
        if (IsActiveAndEnabled)
            Build();
        HeightmapChanged?.Invoke(this);
    }

    public float GetHeight(int x, int z) => heights[z * Resolution + x];

    protected override void TurnedOn()
    {
        if (mesh is null && Resolution > 1)
            Build();
    }

    void Build()
    {
        mesh ??= new Mesh { Name = "Terrain" };
        var side = Resolution - 1;
        var step = Size / (Resolution - 1);
        var corners = new Vector3[side * side * 6];
        var colors = new Color[side * side * 6];
        var normals = new Vector3[side * side * 6];
        Vector3 At(int x, int z) => new(x * step.X, GetHeight(x, z) * Size.Y, z * step.Z);
        for (var i = 0; i < side * side; i++)
        {
            var (x, z) = (i % side, i / side);
            var a = At(x, z);
            var b = At(x, z + 1);
            var c = At(x + 1, z + 1);
            var d = At(x + 1, z);
            // The diagonal changes its direction from square to square. Otherwise slopes would show a pattern of parallel lines.
            ReadOnlySpan<Vector3> faces = (x + z) % 2 == 0 ? [a, b, c, a, c, d] : [a, b, d, b, c, d];
            faces.CopyTo(corners.AsSpan(i * 6));
        }
        for (var i = 0; i < corners.Length; i += 3)
        {
            var normal = Vector3.Cross(corners[i + 1] - corners[i], corners[i + 2] - corners[i]).Normalized();
            normals.AsSpan(i, 3).Fill(normal);
            colors.AsSpan(i, 3).Fill(Paint(Transform.ToWorld((corners[i] + corners[i + 1] + corners[i + 2]) / 3), normal));
        }
        mesh.Positions = corners;
        mesh.Normals = normals;
        mesh.Colors = colors;
        mesh.Triangles = [.. Enumerable.Range(0, corners.Length)];
        mesh.RecalculateBounds();
        mesh.Changed();
        Show();
    }

    void Show()
    {
        var shown = Object.GetOrAdd<MeshRenderer>();
        shown.Mesh = mesh;
        shown.Material = Material;
        Object.GetOrAdd<MeshCollider>().Mesh = mesh;
    }

    protected override void Removed() => mesh?.Destroy();
}
