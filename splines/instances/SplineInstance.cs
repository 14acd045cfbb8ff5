using System.Numerics;

namespace Streethaul.Splines;

/// <summary>
/// A copy of a mesh on a spline that is moved by writing its spline position. It is shown by a bare renderer under the spline,
/// and the engine draws all with the same mesh and material in one call.
/// </summary>
public sealed class SplineInstance
{
    Mesh mesh = null!;

    /// <summary>Replaced as a whole, because the batch keeps the one it was made with.</summary>
    Material[] materials = [];

    /// <summary>The record while the copy is in no batch.</summary>
    internal NativeSplineInstance cachedNsi = new(
        Vector3.Zero,
        Vector3.One,
        Quaternion.Identity,
        alignToEnd: false,
        RotationMode.FOLLOW_SPLINE);

    internal InstanceBatch? batch;
    internal int batchIndex = -1;

    MeshRenderer? shown;
    Material[]? shownMaterials;

    public SplineInstance(Mesh mesh, IReadOnlyList<Material> materials) => SetMeshAndMaterials(mesh, materials);
    public SplineInstance(Mesh mesh, Material material) => SetMeshAndMaterial(mesh, material);

    public Spline? SplineParent { get; private set; }

    // ---- where ----

    internal ref NativeSplineInstance Record => ref batch is null ? ref cachedNsi : ref batch.NativeSplineInstances[batchIndex];

    /// <summary>Setting it counts as a change. The copy stays in its batch, whichever copy the record came from.</summary>
    public NativeSplineInstance NativeSplineInstance
    {
        get => Record;
        set =>
            Record = value with
            {
                splineInstanceKey = Record.splineInstanceKey,
                instanceBatcheKey = Record.instanceBatcheKey,
                version = value.version + 1
            };
    }

    public Vector3 SplinePosition { get => Record.SplinePosition; set => Record.SplinePosition = value; }
    public Vector3 Scale { get => Record.Scale; set => Record.Scale = value; }
    public Quaternion SplineRotation { get => Record.SplineRotation; set => Record.SplineRotation = value; }
    public bool AlignToEnd { get => Record.AlignToEnd; set => Record.AlignToEnd = value; }
    public RotationMode RotationMode { get => Record.RotationMode; set => Record.RotationMode = value; }

    // ---- look ----

    public Mesh Mesh
    {
        get => mesh;
        set
        {
            if (value == mesh)
                return;
            if (value.SubMeshCount == materials.Length)
                SetLook(value, materials);
            else
                Log.Error("[Ormveld] Could not set mesh! Needs to have the same sub mesh count as material count! "
                    + "Use splineInstance.SetMeshAndMaterials() instead.");
        }
    }

    /// <summary>One for each sub-mesh.</summary>
    internal IReadOnlyList<Material> Materials => materials;

    public int MaterialCount => materials.Length;
    public Material GetMaterialAtIndex(int index) => materials[index];

    public void SetMaterialAtIndex(int index, Material material)
    {
        Material[] changed = [.. materials];
        changed[index] = material;
        SetLook(mesh, changed);
    }

    public bool IsMeshRendered { get; private set; } = true;

    public void SetMeshAndMaterial(Mesh newMesh, Material newMaterial) => SetMeshAndMaterials(newMesh, [newMaterial]);

    public void SetMeshAndMaterials(Mesh newMesh, IReadOnlyList<Material> newMaterials)
    {
        if (newMesh.SubMeshCount == newMaterials.Count)
            SetLook(newMesh, [.. newMaterials]);
        else
            Log.Error("[Ormveld] Sub mesh count is not the same as total materials!");
    }

    void SetLook(Mesh newMesh, Material[] newMaterials)
    {
        mesh = newMesh;
        materials = newMaterials;
        SplineParent?.instances.SwitchBatch.Add(this);
    }

    public void RenderMesh(bool value)
    {
        if (SplineParent is null)
            return;
        IsMeshRendered = value;
        SplineParent.instances.SwitchBatch.Add(this);
    }

    /// <summary>Nothing is seen of a copy before it was first placed.</summary>
    internal void Show(Vector3 position, Quaternion rotation)
    {
        var spline = SplineParent!;
        shown ??= spline.Object.Scene.Create("Instance", spline.Object).Add<MeshRenderer>();
        shown.Transform.LocalPosition = position;
        shown.Transform.LocalRotation = rotation;
        shown.Transform.LocalScale = Scale;
        shown.IsVisible = IsMeshRendered;
        if (shownMaterials != materials)
            shown.Materials = shownMaterials = materials;
        var look = (mesh, spline.InstancingCastShadows, spline.InstancingReceiveShadows);
        if ((shown.Mesh, shown.CastsShadow, shown.ReceivesShadow) != look)
            (shown.Mesh, shown.CastsShadow, shown.ReceivesShadow) = look;
    }

    // ---- on which spline ----

    /// <summary>Moves the copy to another spline, or takes it off; it keeps its spline position.</summary>
    public void SetParent(Spline? spline)
    {
        if (spline == SplineParent)
            return;
        SplineParent?.instances.Remove(this);
        if (shown.Exists())
            shown.Object.Destroy();
        SplineParent = spline;
        shown = null;
        shownMaterials = null;
        // The segment it was near belongs to the spline it left.
        cachedNsi.closestSegmentIndex = -1;
        spline?.instances.Add(this);
    }

    /// <summary>Appends the links of the nearest segment when it was passed on the way from the previous position.</summary>
    public bool TryFindLinkCrossings(List<Segment> links, Vector3 splinePosition, Vector3 previousSplinePosition)
    {
        if (SplineParent is null || !Record.DidCrossSegment(previousSplinePosition, splinePosition))
            return false;
        if (SplineParent.segments.ElementAtOrDefault(Record.closestSegmentIndex) is not { links: { Count: > 0 } crossed })
            return false;
        links.AddRange(crossed);
        return true;
    }
}
