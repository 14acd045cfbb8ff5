using System.Numerics;

namespace Streethaul.Splines;

/// <summary>
/// A copy of a mesh on a spline. Change its <c>SplinePosition</c> to move it. It is shown by a simple renderer, so the engine draws all
/// copies with the same mesh and materials in one call.
/// </summary>
public sealed class SplineInstance
{
    Mesh mesh = null!;

    /// <summary>Never changed but replaced by a new array, because the batch still uses the old one.</summary>
    Material[] materials = [];

    /// <summary>The data of the instance while it isn't in a batch.</summary>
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

    // ---- position ----

    internal ref NativeSplineInstance Record => ref batch is null ? ref cachedNsi : ref batch.NativeSplineInstances[batchIndex];

    /// <summary>
    /// Setting this marks the instance as changed. The keys for the batch are kept, so the data may come from another instance.
    /// </summary>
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

    // ---- mesh and materials ----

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

    /// <summary>One material for each sub-mesh.</summary>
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

    /// <summary>Shows the instance at a position. Until the first call it is invisible.</summary>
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
        var look = (mesh, spline.InstancingCastShadows, spline.InstancingReceiveShadows, batch!.CullingBounds);
        if ((shown.Mesh, shown.ShadowCasting, shown.ReceivesShadow, shown.CullingBounds) != look)
            (shown.Mesh, shown.ShadowCasting, shown.ReceivesShadow, shown.CullingBounds) = look;
    }

    // ---- parent ----

    /// <summary>
    /// Moves the instance to another spline, or removes it if <paramref name="spline"/> is null. Its spline position doesn't change.
    /// </summary>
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
        // The stored index belongs to a segment of the old spline.
        cachedNsi.closestSegmentIndex = -1;
        spline?.instances.Add(this);
    }

    /// <summary>If the nearest segment lies between the two positions, adds its links to the list and returns true.</summary>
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
