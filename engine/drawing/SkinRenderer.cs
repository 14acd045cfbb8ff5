namespace Streethaul.Engine;

/// <summary>
/// Draws a mesh that is moved by bones, where each bone is a scene object. Culling uses the position of the first bone, since the fallen
/// body of a pedestrian may lie far from its object's own position.
/// </summary>
public sealed class SkinRenderer : Component
{
    internal bool IsListed;
    Figure? figure;

    /// <summary>The mesh. <see cref="Engine.Mesh.Bones"/> names a bone for each vertex, and there is a bind pose for each bone.</summary>
    public Mesh? Mesh { get; private set; }
    public IReadOnlyList<Transform> Bones { get; private set; } = [];

    public bool IsVisible { get; set; } = true;

    /// <summary>The colour of the painted surfaces; null keeps the colours of the mesh.</summary>
    public Color? Tint { get; set; }

    public void Show(Figure figure, IReadOnlyList<Transform> bones)
    {
        this.figure = figure;
        figure.Mesh.BindPoses = figure.Skeleton.BindPoses;
        Show(figure.Mesh, bones);
    }

    public void Show(Mesh mesh, IReadOnlyList<Transform> bones)
    {
        Mesh = mesh;
        Bones = bones;
    }

    /// <summary>Chooses the <see cref="Tint"/> of a person by his number, as <see cref="Figure.TintOf"/> does for the crowd.</summary>
    public void TintFor(int number) => Tint = figure?.TintOf(number);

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
