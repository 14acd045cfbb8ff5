namespace Streethaul.Content.Samples;

/// <summary>Hides the crowns of trees between the camera and the player, so that only their trunks are left.</summary>
sealed class HidesBlockingTrees : SceneComponent
{
    static readonly Mesh trunk = Build();

    readonly List<(MeshRenderer Tree, Mesh Mesh)> trees = [];

    /// <summary>Runs after the camera has moved.</summary>
    public override int Order => 1600;

    protected override void FirstFrame()
    {
        foreach (var shown in Host.FindAll<MeshRenderer>())
            if (shown.Mesh is { } mesh && TreeModels.Limes.Contains(mesh))
                trees.Add((shown, mesh));
    }

    protected override void LateFrame()
    {
        var followed = VisibleWorld.Of(Host).LiveRig?.Follow;
        foreach (var (tree, mesh) in trees)
            if (!tree.Object.IsDestroyed)
                tree.Mesh = followed is { Object.IsDestroyed: false } && Hides(tree, mesh, followed.Position) ? trunk : mesh;
    }

    bool Hides(MeshRenderer tree, Mesh mesh, Vector3 followed)
    {
        var size = mesh.Bounds;
        var crown = tree.Transform.Position + new Vector3(0, size.Max.Y - size.Extents.X, 0);
        var sight = Transform.Position - followed;
        var along = Math.Clamp(Vector3.Dot(crown - followed, sight) / sight.LengthSquared(), 0, 1);
        return Vector3.Distance(crown, followed + along * sight) < size.Extents.X;
    }

    static Mesh Build()
    {
        var m = new MeshBuilder();
        m.Rod(Vector3.Zero, new(0, 1.2f, 0), 0.17f, 0.13f, 6, Color.Hex("6f5138"));
        return m.ToMesh("Trunk");
    }
}
