namespace Streethaul.Sim.Roads;

/// <summary>What counts as an object's place.</summary>
public enum PositionSourceType
{
    ObjectPosition = 0,

    /// <summary>The middle of all that it shows.</summary>
    MeshCenter = 1,
}

public enum ObjectFindMethod
{
    ByTag = 0,
    ByLayer = 1,
}

/// <summary>What is switched off of an object whose chunk shows it from now on.</summary>
public enum DisableObjectType
{
    /// <summary>Only what it shows: one still bumps into it.</summary>
    MeshRenderer = 0,

    /// <summary>The whole object.</summary>
    Parent = 1,
    ParentIfNoMesh = 2,
}

/// <summary>
/// Cuts what stands beside the roads into squares of the ground, each a section that comes and goes
/// with the player. <see cref="StreamingLevelConfigAuthoring"/> says how near he has to be.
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

    /// <summary>By the key of their square.</summary>
    public readonly Dictionary<int, SceneChunkData> chunkData = [];

    /// <summary>Puts all objects into their chunks. What lies below one of them goes with it.</summary>
    public void FillChunks()
    {
        chunkData.Clear();
        var found = TryToFindObjects().ToHashSet();
        foreach (SceneObject o in found)
            if (!IsBelowAny(o, found))
                chunkData[GetOrAddChunk(GetObjectPosition(o))].ChunkObjects.Add(new ChunkObjectData(o));
    }

    static bool IsBelowAny(SceneObject o, HashSet<SceneObject> others)
    {
        for (Transform? above = o.Transform.Parent; above is not null; above = above.Parent)
            if (others.Contains(above.Object))
                return true;
        return false;
    }

    /// <summary>All active objects of the scene that have the tag or one of the layers.</summary>
    public List<SceneObject> TryToFindObjects()
    {
        var found = new List<SceneObject>();
        foreach (SceneObject root in Object.Scene.Roots)
            AddFound(root, found);
        return found;
    }

    void AddFound(SceneObject o, List<SceneObject> found)
    {
        if (!o.IsActive)
            return;
        if (IsTarget(o))
            found.Add(o);
        foreach (Transform child in o.Transform.Children)
            AddFound(child.Object, found);
    }

    bool IsTarget(SceneObject o) => objectFindMethod == ObjectFindMethod.ByTag
        ? targetTag.Length > 0 && o.Tag == targetTag
        : (targetLayer & 1 << o.Layer) != 0;

    /// <summary>The object's place on the ground.</summary>
    public Vector3 GetObjectPosition(SceneObject o)
    {
        Vector3 position = positionSourceType == PositionSourceType.MeshCenter && GetShownBox(o) is { } box
            ? box.Center
            : o.Transform.Position;
        return position with { Y = 0 };
    }

    static Bounds? GetShownBox(SceneObject o)
    {
        Bounds? all = null;
        foreach (MeshRenderer shown in o.GetInChildren<MeshRenderer>())
        {
            if (shown.Mesh is not { } mesh)
                continue;
            Bounds box = mesh.Bounds.Transformed(shown.Transform.World);
            if (all is { } sum)
                box.Include(sum);
            all = box;
        }
        return all;
    }

    /// <summary>The key of the chunk in which a place lies. The chunk reaches at least to there from now on.</summary>
    public int GetOrAddChunk(Vector3 position)
    {
        position.Y = 0;
        int key = HashMapHelper.GetHashMapPosition(position, chunkSize);
        if (!chunkData.TryGetValue(key, out SceneChunkData? chunk))
            chunkData[key] = chunk = new SceneChunkData();
        chunk.MinPosition = Vector3.Min(chunk.MinPosition, position);
        chunk.MaxPosition = Vector3.Max(chunk.MaxPosition, position);
        return key;
    }

    /// <summary>Shows the authored objects themselves, or leaves that to their chunks.</summary>
    public void SwitchSceneObjects(bool isEnable)
    {
        foreach (ChunkObjectData o in chunkData.Values.SelectMany(chunk => chunk.ChunkObjects))
        {
            if (o.SourceObject.IsDestroyed)
                continue;
            if (IsSwitchedAsWhole(o))
                o.SourceObject.SetActive(isEnable);
            else
                foreach (MeshRenderer shown in o.RelatedMeshRenders)
                    shown.IsVisible = isEnable;
        }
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
        var level = Guid.NewGuid(); // or its sections would be taken for those of the roads
        int index = 0;
        foreach (SceneChunkData chunk in authored.chunkData.Values)
        {
            index++;
            foreach (ChunkObjectData o in chunk.ChunkObjects)
                Baking.BakeInto(new SceneSection(level, index), o.SourceObject);
        }
        authored.SwitchSceneObjects(isEnable: false);
    }
}
