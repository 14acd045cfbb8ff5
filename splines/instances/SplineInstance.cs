using System.Numerics;

namespace Streethaul.Splines;

/// <summary>
/// A copy of a mesh on a spline that is moved by writing its spline position. Copies with the same mesh and material are
/// drawn together.
/// </summary>
public sealed class SplineInstance(Mesh mesh, Material material)
{
    NativeSplineInstance place = new(Vector3.Zero, Vector3.One, Quaternion.Identity, alignToEnd: false, RotationMode.FOLLOW_SPLINE);
    MeshRenderer? shown;
    bool isRendered = true;

    public Spline? SplineParent { get; private set; }

    /// <summary>To change the copy, change its record: a value set as a whole counts as a change too.</summary>
    public NativeSplineInstance NativeSplineInstance
    {
        get => place;
        set
        {
            place = value;
            place.version++;
        }
    }

    internal ref NativeSplineInstance Place => ref place;

    public Vector3 SplinePosition { get => place.SplinePosition; set => place.SplinePosition = value; }
    public Vector3 Scale { get => place.Scale; set => place.Scale = value; }
    public Quaternion SplineRotation { get => place.SplineRotation; set => place.SplineRotation = value; }
    public bool AlignToEnd { get => place.AlignToEnd; set => place.AlignToEnd = value; }
    public RotationMode RotationMode { get => place.RotationMode; set => place.RotationMode = value; }

    // ---- look ----

    public Mesh Mesh => mesh;
    public Material Material => material;

    public void SetMeshAndMaterial(Mesh newMesh, Material newMaterial)
    {
        (mesh, material) = (newMesh, newMaterial);
        if (shown is not null) (shown.Mesh, shown.Material) = (mesh, material);
    }

    public bool IsMeshRendered => isRendered;

    public void RenderMesh(bool value)
    {
        isRendered = value;
        if (shown is not null) shown.IsVisible = value;
    }

    internal void Show(Vector3 position, Quaternion rotation)
    {
        if (shown is null) return;
        shown.Transform.LocalScale = place.Scale;
        (shown.Transform.LocalPosition, shown.Transform.LocalRotation) = (position, rotation);
    }

    // ---- on which spline ----

    /// <summary>Moves the copy to another spline, or takes it off; it keeps its spline position.</summary>
    public void SetParent(Spline? spline)
    {
        if (spline == SplineParent) return;
        SplineParent?.instances.Remove(this);
        shown?.Object.Destroy();
        (SplineParent, shown) = (spline, null);
        if (spline is null) return;
        spline.instances.Add(this);
        shown = spline.Object.Scene.Create("Instance", spline.Object).Add<MeshRenderer>(r =>
        {
            (r.Mesh, r.Material, r.IsVisible) = (mesh, material, isRendered);
            (r.CastsShadow, r.ReceivesShadow) = (spline.InstancingCastShadows, spline.InstancingReceiveShadows);
        });
        place.version++;
    }

    /// <summary>Appends the links of the nearest segment when it was passed on the way from the previous position.</summary>
    public bool TryFindLinkCrossings(List<Segment> links, Vector3 splinePosition, Vector3 previousSplinePosition)
    {
        if (SplineParent is null || !place.DidCrossSegment(previousSplinePosition, splinePosition)) return false;
        if (SplineParent.segments[place.closestSegmentIndex] is not { links: { Count: > 0 } crossed }) return false;
        links.AddRange(crossed);
        return true;
    }
}
