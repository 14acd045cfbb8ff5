namespace Streethaul.Sim.Roads;

/// <summary>What counts as an object's position.</summary>
public enum PositionSourceType
{
    ObjectPosition = 0,

    /// <summary>The centre of its visible parts.</summary>
    MeshCenter = 1,
}

public enum ObjectFindMethod
{
    ByTag = 0,
    ByLayer = 1,
}

/// <summary>What is disabled of an authored object, because its chunk shows it instead.</summary>
public enum DisableObjectType
{
    /// <summary>Only its meshes, so it can still be hit.</summary>
    MeshRenderer = 0,

    Parent = 1,
    ParentIfNoMesh = 2,
}

/// <summary>What is left out of the chunks if an object has a component of a certain type.</summary>
public enum PostProcessType
{
    DeleteComponent = 0,

    /// <summary>The object and everything below it.</summary>
    DeleteObject = 1,
}

/// <param name="ComponentTypeName">Without its namespace.</param>
public sealed record PostProcessData(string ComponentTypeName, PostProcessType PostProcessType);

/// <summary>
/// Sorts objects that don't belong to the roads, such as houses, into squares of the ground. Each is a section that is loaded only near the
/// player, at the distances of <see cref="StreamingLevelConfigAuthoring"/>.
/// </summary>
public sealed class SubSceneChunkCreator : SceneComponent
{
    /// <summary>Side of a square, in metres.</summary>
    public float chunkSize = 100;
    public PositionSourceType positionSourceType;
    public ObjectFindMethod objectFindMethod;
    public string targetTag = "";

    /// <summary>A mask of layers.</summary>
    public int targetLayer;
    public DisableObjectType disableSourceObjectType;

    // Changes that apply only to the objects in the chunks. They have to be set before baking.
    public bool postProcessNewObject;
    public readonly List<PostProcessData> postProcessDatas = [];
    public bool assignNewLayer;

    /// <summary>A mask with a single layer.</summary>
    public int newObjectLayer;

    /// <summary>The chunks by the key of their square.</summary>
    public readonly Dictionary<int, SceneChunkData> chunkData = [];

    /// <summary>
    /// Sorts all objects that <see cref="TryToFindObjects"/> finds into chunks. An object below another one belongs to the same chunk.
    /// </summary>
    public void FillChunks()
    {
        chunkData.Clear();
        var found = TryToFindObjects().ToHashSet();
        foreach (var o in found)
            if (!IsBelowAny(o, found))
                chunkData[GetOrAddChunk(GetObjectPosition(o))].ChunkObjects.Add(new ChunkObjectData(o));
    }

    static bool IsBelowAny(SceneObject o, HashSet<SceneObject> others)
    {
        for (var above = o.Transform.Parent; above is not null; above = above.Parent)
            if (others.Contains(above.Object))
                return true;
        return false;
    }

    /// <summary>All active objects of the scene that have the tag or one of the layers.</summary>
    public List<SceneObject> TryToFindObjects()
    {
        var found = new List<SceneObject>();
        foreach (var root in Object.Scene.Roots)
            AddFound(root, found);
        return found;
    }

    void AddFound(SceneObject o, List<SceneObject> found)
    {
        if (!o.IsActive)
            return;
        if (IsTarget(o))
            found.Add(o);
        foreach (var child in o.Transform.Children)
            AddFound(child.Object, found);
    }

    /// <summary>
    /// All components of this type in the host. PERF: every light post asks for them, and the search through a whole town took a tenth of a
    /// second.
    /// </summary>
    public static IReadOnlyList<SubSceneChunkCreator> AllOf(Host host) => host.ServiceOrNew<List<SubSceneChunkCreator>>();

    protected override void Attached()
    {
        base.Attached();
        Host.ServiceOrNew<List<SubSceneChunkCreator>>().Add(this);
    }

    protected override void Detached()
    {
        Host.ServiceOrNew<List<SubSceneChunkCreator>>().Remove(this);
        base.Detached();
    }

    /// <summary>Whether the object belongs to a chunk, by itself or with one above it.</summary>
    public bool TakesIn(SceneObject o) => IsTarget(o) || o.Transform.Parent is { } above && TakesIn(above.Object);

    bool IsTarget(SceneObject o) => objectFindMethod == ObjectFindMethod.ByTag
        ? targetTag.Length > 0 && o.Tag == targetTag
        : (targetLayer & 1 << o.Layer) != 0;

    public Vector3 GetObjectPosition(SceneObject o)
    {
        var position = positionSourceType == PositionSourceType.MeshCenter && ShownBox.InWorld(o) is { } box
            ? box.Center
            : o.Transform.Position;
        return position with { Y = 0 };
    }

    /// <summary>Returns the key of the chunk at a position, and extends the chunk's bounds to this position.</summary>
    public int GetOrAddChunk(Vector3 position)
    {
        position.Y = 0;
        var key = HashMapHelper.GetHashMapPosition(position, chunkSize);
        if (!chunkData.TryGetValue(key, out var chunk))
            chunkData[key] = chunk = new SceneChunkData();
        chunk.MinPosition = Vector3.Min(chunk.MinPosition, position);
        chunk.MaxPosition = Vector3.Max(chunk.MaxPosition, position);
        return key;
    }

    /// <summary>Excludes parts from baking, without changing the authored object.</summary>
    internal void PostProcessNewObject(SceneObject o, SceneBaking baking)
    {
        if (!postProcessNewObject)
            return;
        foreach (var rule in postProcessDatas)
            foreach (var found in o.GetInChildren<Component>(includeInactive: true))
                if (found.GetType().Name == rule.ComponentTypeName.Trim())
                    LeaveOut(found, rule.PostProcessType, baking);
    }

    static void LeaveOut(Component found, PostProcessType type, SceneBaking baking)
    {
        if (type == PostProcessType.DeleteComponent)
            baking.Skip(found);
        else
            foreach (var part in found.Object.GetInChildren<Component>(includeInactive: true))
                baking.Skip(part);
    }

    /// <summary>Shows the authored objects, or hides them because their chunks show them.</summary>
    public void SwitchSceneObjects(bool isEnable)
    {
        foreach (var o in chunkData.Values.SelectMany(chunk => chunk.ChunkObjects))
        {
            if (o.SourceObject.IsDestroyed)
                continue;
            if (IsSwitchedAsWhole(o))
                o.SourceObject.SetActive(isEnable);
            else
                foreach (var shown in o.RelatedMeshRenders)
                    shown.IsVisible = isEnable;
        }
    }

    /// <summary>Shows the authored objects again, and removes all chunks.</summary>
    public void ClearButton()
    {
        SwitchSceneObjects(isEnable: true);
        chunkData.Clear();
    }

    bool IsSwitchedAsWhole(ChunkObjectData o) => disableSourceObjectType switch
    {
        DisableObjectType.Parent => true,
        DisableObjectType.ParentIfNoMesh => o.RelatedMeshRenders.Count == 0,
        _ => false,
    };
}

sealed class SubSceneChunkBaker : Baker<SubSceneChunkCreator>
{
    protected override void Bake(SubSceneChunkCreator authored)
    {
        authored.FillChunks();
        var level = Guid.NewGuid(); // otherwise, its sections would be taken for those of the roads
        var index = 0;
        foreach (var chunk in authored.chunkData.Values)
        {
            index++;
            foreach (var o in chunk.ChunkObjects)
                BakeInto(new SceneSection(level, index), o.SourceObject, authored);
        }
        authored.SwitchSceneObjects(isEnable: false);
    }

    void BakeInto(SceneSection chunk, SceneObject source, SubSceneChunkCreator authored)
    {
        authored.PostProcessNewObject(source, Baking);
        var layer = source.Layer;
        if (authored.assignNewLayer)
            source.Layer = BitOperations.Log2((uint)authored.newObjectLayer);
        Baking.BakeInto(chunk, source);
        source.Layer = layer;
    }
}
