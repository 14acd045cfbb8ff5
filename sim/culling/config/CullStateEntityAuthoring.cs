/*
 * Lets a scene object opt into culling and, if wanted, bring its own distances. The baker adds the
 * cull components and the distances independently of each other. ToConfig runs the authored metres
 * through CullSystemConfig.From, which derives missing distances and squares them, and the baker
 * copies the result into CullCameraSharedConfig for CameraView or CullSharedConfig for the other
 * methods. EachFrame can draw the visible and maximum distances.
 */
namespace Streethaul.Sim.Culling;

/// <summary>Makes an authored object cullable, by its own distances if it overrides the common ones. Distances are in metres.</summary>
public class CullStateEntityAuthoring : SceneComponent
{
    static readonly Color visibleColor = new(0, 1, 0), maxColor = new(1, 1, 0);

    /// <summary>
    /// Each pair keeps visible at or below max: setting visibleDistance to 80 raises a maxDistance
    /// of 65 to 80. ToConfig can therefore assign the two in either order.
    /// </summary>
    CullRange range = CullRange.Usual, behind = CullRange.Usual;

    public bool addCullComponents = true;
    public CullStateList cullStateList = CullStateList.Default;
    public bool overrideCullConfig;

    /// <summary>All values but <see cref="CullMethod.CameraView"/> cull by distance.</summary>
    public CullMethod cullMethod = CullMethod.CalculateDistance;
    public bool ignoreY;

    /// <summary>Whether the object's own cull distances are drawn round the object and round each cull point.</summary>
    public bool showDebug;
    public float maxDistance { get => range.Max; set => range.Max = value; }
    /// <summary>
    /// 0 means derived: a visibleDistance of 26 gives 26 * 1.3 = 33.8, cut to maxDistance if that
    /// is smaller.
    /// </summary>
    public float preinitDistance;
    public float visibleDistance { get => range.Visible; set => range.Visible = value; }
    /// <summary>
    /// Baked as the margin beyond the screen, here 1.1 - 1 = 0.1, and only for CameraView.
    /// </summary>
    public float viewPortSquareSize = 1.1f;
    /// <summary>
    /// If false, objects outside the view get the normal maximum and preinit distances and a
    /// visible distance of 0.
    /// </summary>
    public bool overrideBehindCamera;
    public float behindMaxDistance { get => behind.Max; set => behind.Max = value; }
    public float behindPreinitDistance;
    public float behindVisibleDistance { get => behind.Visible; set => behind.Visible = value; }

    /// <summary>The object's own distances, which replace the city's.</summary>
    internal CullSystemConfig ToConfig() => CullSystemConfig.From(new CullConfig
    {
        cullMethod = cullMethod,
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

    protected override void EachFrame()
    {
        // Without the override the distances have no effect, so they aren't drawn.
        if (!showDebug || !overrideCullConfig || !DebugDraw.IsOn)
            return;
        DrawDistances(Transform.Position);
        foreach (var point in FindCullPoints())
            DrawDistances(point);
    }

    void DrawDistances(Vector3 place)
    {
        DebugDraw.Sphere(place, visibleDistance, visibleColor);
        DebugDraw.Sphere(place, maxDistance, maxColor);
    }

    /// <summary>
    /// Empty while there is no entity world; otherwise the query runs anew on each call.
    /// </summary>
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
        // Without own distances the common ones apply, so no config component is added.
        if (!authored.overrideCullConfig)
            return;
        if (authored.cullMethod == CullMethod.CameraView)
            AddCameraCullSharedConfig(entity, authored.ToConfig());
        else
            AddCullSharedConfig(entity, authored.ToConfig());
    }

    void AddCullSharedConfig(Entity entity, CullSystemConfig config) => AddComponent(entity, new CullSharedConfig(config));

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
