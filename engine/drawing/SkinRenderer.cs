namespace Streethaul.Engine;

/// <summary>
/// Shows a mesh that is bent by bones which are scene objects. It is seen where its first bone is: a fallen body leaves its root behind.
/// </summary>
public sealed class SkinRenderer : Component
{
    internal bool IsListed;

    /// <summary>Each of its vertices names a bone: see <see cref="Engine.Mesh.Bones"/>. It has a bind pose for every bone.</summary>
    public Mesh? Mesh { get; private set; }
    public IReadOnlyList<Transform> Bones { get; private set; } = [];

    public bool IsVisible { get; set; } = true;

    public void Show(Figure figure, IReadOnlyList<Transform> bones)
    {
        figure.Mesh.BindPoses = figure.Skeleton.BindPoses;
        Show(figure.Mesh, bones);
    }

    public void Show(Mesh mesh, IReadOnlyList<Transform> bones)
    {
        Mesh = mesh;
        Bones = bones;
    }

    protected internal override void Attached() => ActivityChanged(Object.IsActiveInHierarchy);

    protected internal override void ActivityChanged(bool active)
    {
        if (active)
            VisibleWorld.Of(Host).Table.Skins.Add(this);
        else
            Detached();
    }

    protected internal override void Detached() => VisibleWorld.Of(Host).Table.Skins.Remove(this);
}
