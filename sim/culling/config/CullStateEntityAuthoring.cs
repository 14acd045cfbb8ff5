namespace Streethaul.Sim.Culling;

/// <summary>Makes an authored object cullable, with distances of its own if it wants them. Distances in metres.</summary>
public class CullStateEntityAuthoring : SceneComponent
{
    public bool addCullComponents = true;
    public CullStateList cullStateList = CullStateList.Default;
    public bool overrideCullConfig;

    /// <summary>Anything but the camera view means by distance.</summary>
    public CullMethod cullMethod = CullMethod.CalculateDistance;
    public bool ignoreY;
    public float maxDistance = 65;
    public float preinitDistance;
    public float visibleDistance = 26;
    public float viewPortSquareSize = 1.1f;
    public bool overrideBehindCamera;
    public float behindMaxDistance = 65;
    public float behindPreinitDistance;
    public float behindVisibleDistance = 26;

    /// <summary>The same distances as a common config would have them.</summary>
    internal CullSystemConfig ToConfig() => CullSystemConfig.From(new CullConfig
    {
        cullMethod = cullMethod == CullMethod.CameraView ? CullMethod.CameraView : CullMethod.CalculateDistance,
        ignoreY = ignoreY,
        maxDistance = maxDistance,
        preinitDistance = preinitDistance,
        visibleDistance = visibleDistance,
        viewPortSquareSize = viewPortSquareSize,
        overrideBehindCamera = overrideBehindCamera,
        behindMaxDistance = behindMaxDistance,
        behindPreinitDistance = behindPreinitDistance,
        behindVisibleDistance = behindVisibleDistance,
    });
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
            AddCullSharedConfig(entity, authored.ToConfig());
    }

    void AddCullSharedConfig(Entity entity, CullSystemConfig config) => AddComponent(entity, new CullSharedConfig
    {
        IgnoreY = config.IgnoreY,
        MaxDistanceSQ = config.MaxDistanceSQ,
        VisibleDistanceSQ = config.VisibleDistanceSQ,
        PreinitDistanceSQ = config.PreinitDistanceSQ,
    });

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
