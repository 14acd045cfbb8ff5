namespace Streethaul.Sim.Culling;

/// <summary>Makes an authored object cullable, by its own distances if it overrides the common ones. Distances are in metres.</summary>
public class CullStateEntityAuthoring : SceneComponent
{
    static readonly Color visibleColor = new(0, 1, 0), maxColor = new(1, 1, 0);

    readonly CullConfig own = new() { viewPortSquareSize = 1.1f };

    public bool addCullComponents = true;
    public CullStateList cullStateList = CullStateList.Default;
    public bool overrideCullConfig;

    /// <summary>All values but <see cref="CullMethod.CameraView"/> cull by distance.</summary>
    public CullMethod cullMethod { get => own.cullMethod; set => own.cullMethod = value; }
    public bool ignoreY { get => own.ignoreY; set => own.ignoreY = value; }

    /// <summary>Draws its own cull distances round the object and round each cull point.</summary>
    public bool showDebug;
    public float maxDistance { get => own.maxDistance; set => own.maxDistance = value; }
    public float preinitDistance { get => own.preinitDistance; set => own.preinitDistance = value; }
    public float visibleDistance { get => own.visibleDistance; set => own.visibleDistance = value; }
    public float viewPortSquareSize { get => own.viewPortSquareSize; set => own.viewPortSquareSize = value; }
    public bool overrideBehindCamera { get => own.overrideBehindCamera; set => own.overrideBehindCamera = value; }
    public float behindMaxDistance { get => own.behindMaxDistance; set => own.behindMaxDistance = value; }
    public float behindPreinitDistance { get => own.behindPreinitDistance; set => own.behindPreinitDistance = value; }
    public float behindVisibleDistance { get => own.behindVisibleDistance; set => own.behindVisibleDistance = value; }

    /// <summary>The object's own distances, which replace the city's.</summary>
    internal CullSystemConfig ToConfig() => CullSystemConfig.From(own);

    protected override void EachFrame()
    {
        if (!showDebug || !overrideCullConfig || !DebugDraw.IsOn)
            return;
        DrawDistances(Transform.Position);
        foreach (Vector3 point in FindCullPoints())
            DrawDistances(point);
    }

    void DrawDistances(Vector3 place)
    {
        DebugDraw.Sphere(place, visibleDistance, visibleColor);
        DebugDraw.Sphere(place, maxDistance, maxColor);
    }

    IEnumerable<Vector3> FindCullPoints() => Host.EntityWorld is not { } world ? [] : world.Entities.Query()
        .All<CullPointTag, LocalTransform>()
        .ToArray()
        .Select(point => world.Entities.Read<LocalTransform>(point).Position);
}

sealed class CullSharedConfigEntityAuthoringBaker : Baker<CullStateEntityAuthoring>
{
    protected override void Bake(CullStateEntityAuthoring authored)
    {
        var entity = GetEntity();
        if (authored.addCullComponents)
            Entities.Add(entity, CullComponentsExtension.GetComponentSet(authored.cullStateList));
        if (!authored.overrideCullConfig)
            return;
        if (authored.cullMethod == CullMethod.CameraView)
            AddCameraCullSharedConfig(entity, authored.ToConfig());
        else
            AddComponent(entity, new CullSharedConfig(authored.ToConfig()));
    }

    void AddCameraCullSharedConfig(Entity entity, CullSystemConfig config) => AddComponent(entity, new CullCameraSharedConfig
    {
        IgnoreY = config.IgnoreY,
        MaxDistanceSQ = config.MaxDistanceSQ,
        VisibleDistanceSQ = config.VisibleDistanceSQ,
        PreinitDistanceSQ = config.PreinitDistanceSQ,
        ViewPortOffset = config.ViewPortOffset,
        BehindMaxDistanceSQ = config.BehindMaxDistanceSQ,
        BehindVisibleDistanceSQ = config.BehindVisibleDistanceSQ,
        BehindPreinitDistanceSQ = config.BehindPreinitDistanceSQ,
    });
}
