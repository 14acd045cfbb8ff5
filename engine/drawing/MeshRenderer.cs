using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Draws a mesh at its object's position.</summary>
public class MeshRenderer : Component
{
    Mesh? mesh;
    Material? material;
    Material[] further = [];
    PropertyBlock? properties;
    bool isVisible = true, receivesShadow = true;
    ShadowCastingMode shadowCasting = ShadowCastingMode.On;
    Bounds? cullingBounds;
    int sortingOrder;
    Vector3? variantPlace;
    FigurePose? pose;

    /// <summary>The row in the <see cref="RenderTable"/>, or -1 if the renderer isn't in it.</summary>
    internal int Row = -1;
    internal bool IsListedAsChanged;

    /// <summary>The table that contains the row.</summary>
    RenderTable? table;

    /// <summary>The next renderer of the same object, which also has to be told when the object moves.</summary>
    MeshRenderer? nextShown;

    public Mesh? Mesh { get => mesh; set => Set(ref mesh, value); }

    /// <summary>The first material. If there is no other, it is used for the whole mesh.</summary>
    public Material? Material { get => material; set => Set(ref material, value); }

    /// <summary>One material for each sub-mesh.</summary>
    public IReadOnlyList<Material> Materials
    {
        get => material is null ? [] : [material, .. further];
        set
        {
            material = value.Count > 0 ? value[0] : null;
            further = [.. value.Skip(1)];
            Changed();
        }
    }

    /// <summary>The materials from the second sub-mesh on. Most meshes have none.</summary>
    internal ReadOnlySpan<Material> FurtherMaterials => further;

    /// <summary>
    /// Values that override the material's for this object alone, or null. Call <see cref="Changed"/> after changing them.
    /// </summary>
    public PropertyBlock? Properties { get => properties; set => Set(ref properties, value); }

    public bool IsVisible
    {
        get => isVisible;
        set
        {
            if (isVisible != value)
            {
                isVisible = value;
                Changed();
            }
        }
    }

    public ShadowCastingMode ShadowCasting { get => shadowCasting; set => Set(ref shadowCasting, value); }

    public bool CastsShadow
    {
        get => shadowCasting != ShadowCastingMode.Off;
        set => ShadowCasting = value ? ShadowCastingMode.On : ShadowCastingMode.Off;
    }

    public bool ReceivesShadow { get => receivesShadow; set => Set(ref receivesShadow, value); }

    /// <summary>
    /// A box in the world. The object is drawn when this box is in view, wherever the object itself is. Null uses the mesh's own box.
    /// </summary>
    public Bounds? CullingBounds { get => cullingBounds; set => Set(ref cullingBounds, value); }

    /// <summary>The order of drawing among all solid or all transparent objects: one with a higher value is drawn later.</summary>
    public int SortingOrder { get => sortingOrder; set => Set(ref sortingOrder, value); }

    /// <summary>
    /// The position by which a façade gets its colour and windows. Null uses the object's position at the moment when it becomes visible.
    /// </summary>
    public Vector3? VariantPlace { get => variantPlace; set => Set(ref variantPlace, value); }

    /// <summary>The pose of a figure, for materials with <see cref="Shaders.Figure"/>.</summary>
    public FigurePose? Pose { get => pose; set => Set(ref pose, value); }

    /// <summary>Applies changes of this renderer in the next picture.</summary>
    public void Changed()
    {
        if (Object is not null && !IsListedAsChanged)
            VisibleWorld.Of(Host).Table.MarkChanged(this);
    }

    void Set<T>(ref T setting, T value)
    {
        setting = value;
        Changed();
    }

    internal void FollowMoves(RenderTable shownIn)
    {
        table = shownIn;
        nextShown = Transform.ShownBy;
        Transform.ShownBy = this;
    }

    internal void ForgetMoves()
    {
        ref var link = ref Transform.ShownBy;
        while (link != this)
            link = ref link!.nextShown;
        link = nextShown;
        nextShown = null;
        table = null;
    }

    /// <summary>Called when the object or one above it has moved.</summary>
    internal void NoteMove()
    {
        table!.NoteMove(Row);
        nextShown?.NoteMove();
    }

    protected internal override void Attached() => Changed();
    protected internal override void ActivityChanged(bool active) => Changed();
    protected internal override void LayerChanged() => Changed();

    protected internal override void Detached()
    {
        VisibleWorld.Of(Host).Table.Remove(this);
        // A removed renderer needs no updates, so its later changes aren't listed.
        IsListedAsChanged = true;
    }
}
