using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Shows a mesh at its object's placement.</summary>
public class MeshRenderer : Component
{
    Mesh? mesh;
    Material? material;
    Material[] further = [];
    PropertyBlock? properties;
    bool isVisible = true, castsShadow = true, receivesShadow = true;
    int sortingOrder;
    Vector3? variantPlace;
    FigurePose? pose;

    /// <summary>Place in the table of what can be seen, -1 outside it.</summary>
    internal int Row = -1;
    internal bool IsListedAsChanged;

    /// <summary>The table that has the row, and another renderer of the same object that has to hear of its moves.</summary>
    RenderTable? table;
    MeshRenderer? nextShown;

    public Mesh? Mesh
    {
        get => mesh;
        set
        {
            mesh = value;
            Changed();
        }
    }

    /// <summary>The first one, for the whole mesh when there is no other.</summary>
    public Material? Material
    {
        get => material;
        set
        {
            material = value;
            Changed();
        }
    }

    /// <summary>One for each sub-mesh.</summary>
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

    /// <summary>From the second sub-mesh on; none for nearly all.</summary>
    internal ReadOnlySpan<Material> FurtherMaterials => further;

    /// <summary>Values for this object alone; null leaves the material's. Call <see cref="Changed"/> after writing into it.</summary>
    public PropertyBlock? Properties
    {
        get => properties;
        set
        {
            properties = value;
            Changed();
        }
    }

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

    public bool CastsShadow
    {
        get => castsShadow;
        set
        {
            castsShadow = value;
            Changed();
        }
    }

    public bool ReceivesShadow
    {
        get => receivesShadow;
        set
        {
            receivesShadow = value;
            Changed();
        }
    }

    /// <summary>Higher is drawn later, above the rest.</summary>
    public int SortingOrder
    {
        get => sortingOrder;
        set
        {
            sortingOrder = value;
            Changed();
        }
    }

    /// <summary>Picks a façade's colour and windows; null takes the place where the object was first seen.</summary>
    public Vector3? VariantPlace
    {
        get => variantPlace;
        set
        {
            variantPlace = value;
            Changed();
        }
    }

    /// <summary>How the figure stands, for materials with <see cref="Shaders.Figure"/>.</summary>
    public FigurePose? Pose
    {
        get => pose;
        set
        {
            pose = value;
            Changed();
        }
    }

    /// <summary>Makes the next picture look at this renderer again.</summary>
    public void Changed()
    {
        if (Object is not null && !IsListedAsChanged)
            VisibleWorld.Of(Host).Table.MarkChanged(this);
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

    /// <summary>The object, or one above it, has moved.</summary>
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
        IsListedAsChanged = true;
    }
}
