using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// All visible renderers as flat arrays: bounding spheres for culling, and the data that shaders read. There are no gaps between the rows.
/// In each frame only the rows that have moved or changed are updated.
/// </summary>
public sealed class RenderTable
{
    /// <summary>
    /// PERF: room for the densest city from the start. Copying that many rows to larger arrays during a drive takes a third of a frame.
    /// </summary>
    const int LeastRows = 32768;

    /// <summary>The properties that can hold an object's own colour. The first one that is set counts.</summary>
    static readonly PropertyId[] tints = ["_CustomColor", "_BaseColor", "_Color"];
    static readonly PropertyId fade = "_fade", uvLength = "_UVLength", wear = "_Wear", glow = "_Glow";

    readonly List<MeshRenderer> changed = [];
    readonly BatchTable batches = new();
    readonly List<Batch> looseBatches = [];

    /// <summary>Renderers whose mesh has several materials. Their second and further sub-meshes are added as loose rows.</summary>
    readonly List<MeshRenderer> severalParts = [];
    readonly LooseRows furtherParts = new();

    /// <summary>Renderers with a <see cref="MeshRenderer.CullingBounds"/>.</summary>
    readonly List<MeshRenderer> ownBounds = [];
    readonly Action<Batch> placeAll;
    MeshRenderer[] renderers = [];
    Transform[] transforms = [];

    /// <summary>Whether the row's object has moved. PERF: reading the version of every transform instead was much slower.</summary>
    bool[] hasMoved = [];

    internal float[] CenterX = [], CenterY = [], CenterZ = [], Radius = [];

    /// <summary>A bit for the object's layer, or 0 if only its shadow is seen.</summary>
    internal int[] Layers = [];

    /// <summary>A bit for the object's layer, or 0 if it casts no shadow.</summary>
    internal int[] ShadowLayers = [];

    internal int[] BatchNumbers = [];
    ObjectData[] data = [];

    public RenderTable() => placeAll = PlaceAll;

    /// <summary>The number of rows: first those of scene objects, then the loose rows of this picture.</summary>
    public int Count => sceneCount + looseCount;
    int sceneCount, looseCount;

    public LooseRows Loose { get; } = new();
    internal MovedSkins Skins { get; } = new();
    public ReadOnlySpan<ObjectData> Data => data.AsSpan(0, Count);

    /// <summary>Changes whenever <see cref="Data"/> changes.</summary>
    public int Version { get; private set; }
    internal BatchTable Batches => batches;

    internal void MarkChanged(MeshRenderer r)
    {
        if (changed.Count == changed.Capacity)
            ForgetDestroyed();
        r.IsListedAsChanged = true;
        changed.Add(r);
    }

    /// <summary>
    /// Removes destroyed renderers. Usually the next picture empties the list, but a game without pictures
    /// would keep all old scenes in memory.
    /// </summary>
    void ForgetDestroyed()
    {
        var destroyed = changed.RemoveAll(static r => r.IsDestroyed);
        // If few were removed, the list would soon be full again, and would be searched each time. So it gets more room.
        if (destroyed < changed.Count)
            changed.EnsureCapacity(2 * changed.Count);
    }

    internal void Update()
    {
        DropLoose();
        foreach (var r in changed)
        {
            r.IsListedAsChanged = false;
            Refresh(r);
        }
        changed.Clear();
        batches.UpdateChangedMeshes(placeAll);
        PlaceMoved();
        ApplyOwnBounds();
        AddFurtherParts();
        Skins.Refresh();
        PlaceLoose(furtherParts);
        PlaceLoose(Skins.Rows);
        PlaceLoose(Loose);
        batches.EndFrame();
    }

    void AddFurtherParts()
    {
        furtherParts.Clear();
        severalParts.RemoveAll(static r => r.Row < 0 || r.FurtherMaterials.IsEmpty);
        foreach (var r in severalParts)
            for (var i = 1; i < Math.Min(r.Mesh!.SubMeshCount, r.FurtherMaterials.Length + 1); i++)
                furtherParts.AddPart(r, i);
    }

    void PlaceLoose(LooseRows rows)
    {
        while (renderers.Length < sceneCount + looseCount + rows.Count)
            Grow();
        foreach (ref readonly var loose in rows.All)
        {
            var row = sceneCount + looseCount++;
            var casting = loose.Renderer?.ShadowCasting ?? ShadowCastingMode.On;
            var batch = batches.AddObject(loose.Mesh, loose.Material, 0, casting == ShadowCastingMode.TwoSided);
            looseBatches.Add(batch);
            BatchNumbers[row] = batch.Number;
            (Layers[row], ShadowLayers[row]) = LayersOf(loose.Layer, casting, loose.Material);
            data[row] = loose.Data;
            FindBounds(row, loose.Mesh);
            if (loose.Renderer?.CullingBounds is { } bounds)
                SetBounds(row, bounds);
        }
    }

    /// <summary>
    /// Removes the loose rows, so that new scene rows can take their place. They are added again before the next picture.
    /// </summary>
    void DropLoose()
    {
        foreach (var batch in looseBatches)
            BatchTable.RemoveObject(batch);
        looseBatches.Clear();
        looseCount = 0;
    }

    internal void NoteMove(int row) => hasMoved[row] = true;

    void PlaceMoved()
    {
        var moved = hasMoved.AsSpan(0, sceneCount);
        for (var next = moved.IndexOf(true); next >= 0; next = moved.IndexOf(true))
        {
            Place(sceneCount - moved.Length + next);
            moved = moved[(next + 1)..];
        }
    }

    void PlaceAll(Batch batch)
    {
        for (var row = 0; row < sceneCount; row++)
            if (BatchNumbers[row] == batch.Number)
                Place(row);
    }

    void Refresh(MeshRenderer r)
    {
        var isSeen = !r.IsDestroyed
            && r is { IsVisible: true, Mesh: { IsDestroyed: false }, Material: not null }
            && r.Object.IsActiveInHierarchy;
        if (!isSeen)
        {
            Remove(r);
            return;
        }
        var old = r.Row < 0 ? null : BatchOf(r.Row);
        if (old is null)
            Add(r);
        var row = r.Row;
        var mesh = r.FurtherMaterials.IsEmpty ? r.Mesh! : r.Mesh!.Part(0);
        BatchNumbers[row] = batches.AddObject(mesh, r.Material!, r.SortingOrder, r.ShadowCasting == ShadowCastingMode.TwoSided).Number;
        if (!r.FurtherMaterials.IsEmpty && !severalParts.Contains(r))
            severalParts.Add(r);
        if (r.CullingBounds is not null && !ownBounds.Contains(r))
            ownBounds.Add(r);
        if (old is not null)
            BatchTable.RemoveObject(old);
        (Layers[row], ShadowLayers[row]) = LayersOf(r.Object.Layer, r.ShadowCasting, r.Material!);
        if (r.VariantPlace is { } variant)
            data[row].Seed = SeedOf(variant);
        Describe(r, ref data[row]);
        Place(row);
    }

    internal static (int Seen, int Shadow) LayersOf(int layer, ShadowCastingMode mode, Material material)
    {
        var bit = 1 << layer;
        return (
            mode == ShadowCastingMode.ShadowsOnly ? 0 : bit,
            mode != ShadowCastingMode.Off && CastsShadow(material) ? bit : 0);
    }

    /// <summary>Whether objects of this material cast a shadow. Flat layers don't, since they lie on the ground.</summary>
    static bool CastsShadow(Material material) =>
        material is { IsTransparent: false, DepthBias: 0 } && material.Shader != Shaders.Area;

    Batch BatchOf(int row) => batches.ByNumber[BatchNumbers[row]]!;

    static void Describe(MeshRenderer r, ref ObjectData o)
    {
        o.Flags = r.ReceivesShadow ? 0 : ObjectData.NoShadowOnIt;
        o.Tint = uint.MaxValue;
        o.Value = 0;
        if (r.Pose is { } pose)
            o.SetPose(pose);
        if (r.Properties is not { } own)
            return;
        if (TintOf(own) is { } tint)
        {
            o.Tint = tint.ToBytes();
            o.Flags |= ObjectData.HasOwnTint;
        }
        var value = own.Has(fade) ? fade : own.Has(wear) ? wear : glow;
        if (!own.Has(value))
            return;
        o.Value = own.GetFloat(value) * (own.Has(uvLength) ? own.GetFloat(uvLength) : 1);
        o.Flags |= ObjectData.HasOwnValue;
    }

    /// <summary>The object's own colour, or null to keep the material's.</summary>
    internal static Color? TintOf(PropertyBlock? own)
    {
        if (own is null)
            return null;
        foreach (var name in tints)
            if (own.Has(name))
                return own.GetColor(name);
        return null;
    }

    void Place(int row)
    {
        hasMoved[row] = false;
        data[row].Place(transforms[row].World);
        FindBounds(row, BatchOf(row).Mesh);
    }

    /// <summary>Computes the bounding sphere of a row that has just been placed.</summary>
    void FindBounds(int row, Mesh mesh)
    {
        if (mesh.Bounds == default)
            mesh.RecalculateBounds();
        ref readonly var place = ref data[row];
        var center = new Vector4(mesh.Bounds.Center, 1);
        CenterX[row] = Vector4.Dot(place.X, center);
        CenterY[row] = Vector4.Dot(place.Y, center);
        CenterZ[row] = Vector4.Dot(place.Z, center);
        Radius[row] = mesh.Bounds.Extents.Length() * place.LargestScale;
        Version++;
    }

    void ApplyOwnBounds()
    {
        ownBounds.RemoveAll(static r => r.Row < 0 || r.CullingBounds is null);
        foreach (var r in ownBounds)
            SetBounds(r.Row, r.CullingBounds!.Value);
    }

    void SetBounds(int row, in Bounds bounds)
    {
        (CenterX[row], CenterY[row], CenterZ[row]) = (bounds.Center.X, bounds.Center.Y, bounds.Center.Z);
        Radius[row] = bounds.Extents.Length();
    }

    void Add(MeshRenderer r)
    {
        if (sceneCount == renderers.Length)
            Grow();
        r.Row = sceneCount++;
        renderers[r.Row] = r;
        transforms[r.Row] = r.Transform;
        r.FollowMoves(this);
        data[r.Row].Seed = SeedOf(r.Transform.Position);
    }

    /// <summary>
    /// Chooses a variant by the position, so it is the same in every run. The variant stays when the origin of the world is moved later.
    /// </summary>
    internal static float SeedOf(Vector3 position)
    {
        var number = (uint)((int)MathF.Round(position.X) * 73856093 ^ (int)MathF.Round(position.Z) * 19349663) * 2654435761u;
        return (number >> 8) / (float)(1 << 24);
    }

    internal void Remove(MeshRenderer r)
    {
        var row = r.Row;
        if (row < 0)
            return;
        BatchTable.RemoveObject(BatchOf(row));
        r.ForgetMoves();
        r.Row = -1;
        var last = --sceneCount;
        if (row != last)
            MoveRow(last, row);
        renderers[last] = null!;
        transforms[last] = null!;
    }

    void MoveRow(int from, int to)
    {
        renderers[to] = renderers[from];
        renderers[to].Row = to;
        transforms[to] = transforms[from];
        hasMoved[to] = hasMoved[from];
        CenterX[to] = CenterX[from];
        CenterY[to] = CenterY[from];
        CenterZ[to] = CenterZ[from];
        Radius[to] = Radius[from];
        Layers[to] = Layers[from];
        ShadowLayers[to] = ShadowLayers[from];
        BatchNumbers[to] = BatchNumbers[from];
        data[to] = data[from];
        Version++;
    }

    void Grow()
    {
        var size = Math.Max(LeastRows, renderers.Length * 2);
        Array.Resize(ref renderers, size);
        Array.Resize(ref transforms, size);
        Array.Resize(ref hasMoved, size);
        Array.Resize(ref CenterX, size);
        Array.Resize(ref CenterY, size);
        Array.Resize(ref CenterZ, size);
        Array.Resize(ref Radius, size);
        Array.Resize(ref Layers, size);
        Array.Resize(ref ShadowLayers, size);
        Array.Resize(ref BatchNumbers, size);
        Array.Resize(ref data, size);
    }
}
