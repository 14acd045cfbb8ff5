using System.Runtime.InteropServices;

namespace Streethaul.Sim.Culling;

/// <summary>The differences between the culling systems.</summary>
[Flags]
enum CullTraits
{
    None = 0,

    /// <summary>
    /// For entities with a <see cref="PreInitInCameraTag"/>, which have the state <see cref="CullState.PreInitInCamera"/> too.
    /// </summary>
    Preinit = 1,

    /// <summary>
    /// For entities with their own distances. They have no threshold, which keeps others from flickering at the edge of the visible range.
    /// </summary>
    Custom = 2,

    /// <summary>Other distances apply outside the camera's view.</summary>
    Camera = 4,

    /// <summary>There are several cull points. If <see cref="Camera"/> is set as well, each of them has its own camera.</summary>
    Multiplayer = 8,
}

/// <summary>
/// Updates the states of one kind of cullable entity in every frame, by the distance to the nearest cull point. It writes only states that
/// change. <see cref="CullInitializerSystem"/> chooses which of the derived systems run.
/// </summary>
[RunsIn<CullSimulationGroup>]
public abstract class CullingSystem : EntitySystem, IChunkJob
{
    readonly record struct CullPoint(Vector3 Position, Vector3 Forward, Matrix4x4 ViewProjection);

    readonly CullTraits traits;
    readonly List<CullPoint> points = [];
    CullLimits commonLimits;
    bool hasCull;
    StillChunks? stillChunks;
    Query cullPoints = null!;
    Query cameras = null!;
    Query cullable = null!;

    private protected CullingSystem(CullTraits traits) => this.traits = traits;

    bool HasPreinitState => (traits & CullTraits.Preinit) != 0;
    bool UsesCamera => (traits & CullTraits.Camera) != 0;
    bool HasOwnLimits => (traits & CullTraits.Custom) != 0;
    bool HasCameraForEachPoint => UsesCamera && (traits & CullTraits.Multiplayer) != 0;

    protected override void OnCreate()
    {
        cullPoints = Entities.Query().All<CullPointTag, LocalTransform>();
        if (HasCameraForEachPoint)
            cullPoints.All<CameraData>();
        RunsOnlyWith(cullPoints);
        RunsOnlyWith<CullSystemConfigReference>();

        cameras = Entities.Query().All<CameraData>().Absent<CullPointTag>();
        if (UsesCamera && !HasCameraForEachPoint)
            RunsOnlyWith(cameras);
        cullable = ChooseEntities();
    }

    protected override void OnUpdate()
    {
        FindPlayers();
        FindStillChunks();
        cullable.RunParallel(this);
    }

    /// <summary>
    /// Returns the state that an entity would have at this place. A car or a pedestrian that is created elsewhere than
    /// <see cref="CullState.CloseToCamera"/> either appears in view, or is removed at once. Call <see cref="FindPlayers"/> first.
    /// </summary>
    public CullState StateAt(Vector3 place) =>
        hasCull ? StateOf(place, CullState.Uninitialized, commonLimits) : CullState.InViewOfCamera;

    /// <summary>Whether the place lies on the side to which any player faces. Call <see cref="FindPlayers"/> first.</summary>
    public bool IsAheadOfPlayer(Vector3 place)
    {
        foreach (ref readonly var point in CollectionsMarshal.AsSpan(points))
            if (Vector3.Dot(place - point.Position, point.Forward) > 0)
                return true;
        return false;
    }

    /// <summary>Reads the settings, and where the players are and look.</summary>
    public void FindPlayers()
    {
        FindPoints();
        var config = Entities.Singleton<CullSystemConfigReference>().Config;
        hasCull = config.HasCull;
        commonLimits = CullLimits.Of(config);
        // What lies behind one camera may lie ahead of another. So the pre-init state ends at the same distance on all sides.
        if (HasCameraForEachPoint)
            commonLimits = commonLimits with { Behind = commonLimits.Behind with { PreinitSQ = commonLimits.InView.PreinitSQ } };
        if (!HasPreinitState)
            commonLimits = commonLimits.WithoutPreinit();
    }

    /// <summary>
    /// PERF: unchanged chunks can be skipped only if there is one cull point, and the same distances apply to all entities.
    /// </summary>
    void FindStillChunks()
    {
        if (points.Count > 1 || UsesCamera || HasOwnLimits)
            stillChunks = null;
        else if (stillChunks?.Limits != commonLimits)
            stillChunks = new StillChunks(commonLimits);
        stillChunks?.Follow(points[0].Position);
    }

    public void Execute(Chunk chunk)
    {
        if (stillChunks?.TrySkip(chunk) == true)
            return;
        var places = chunk.Read<LocalTransform>();
        var states = chunk.Read<CullStateComponent>();
        var limits = commonLimits;
        foreach (var i in chunk)
        {
            if (HasOwnLimits)
                limits = OwnLimits(chunk, i);
            var state = StateOf(places[i].Position, states[i].State, limits);
            if (state != states[i].State)
                ChangeState(chunk, i, state);
        }
    }

    Query ChooseEntities()
    {
        var chosen = Entities.Query().All<CullStateComponent, LocalTransform>()
            .Present<CulledEventTag, InPermittedRangeTag>().Present<InViewOfCameraTag>().None<PooledEventTag>();
        if (HasPreinitState)
            chosen.Present<PreInitInCameraTag>();
        else
            chosen.Absent<PreInitInCameraTag>();
        if (!HasOwnLimits)
            return chosen.Absent<CullSharedConfig>().Absent<CullCameraSharedConfig>();
        return UsesCamera ? chosen.Present<CullCameraSharedConfig>() : chosen.Present<CullSharedConfig>();
    }

    void FindPoints()
    {
        points.Clear();
        var mainCamera = UsesCamera && !HasCameraForEachPoint && !cameras.IsEmpty
            ? Entities.Read<CameraData>(cameras.Single()).ViewProjectionMatrix
            : default;
        foreach (var chunk in cullPoints)
        {
            var places = chunk.Read<LocalTransform>();
            var cameras = chunk.Read<CameraData>();
            foreach (var i in chunk)
                points.Add(
                    new(places[i].Position, places[i].Forward, HasCameraForEachPoint ? cameras[i].ViewProjectionMatrix : mainCamera));
        }
    }

    CullLimits OwnLimits(Chunk chunk, int i)
    {
        var limits = UsesCamera ? CullLimits.Of(chunk.Read<CullCameraSharedConfig>()[i]) : CullLimits.Of(chunk.Read<CullSharedConfig>()[i]);
        return HasPreinitState ? limits : limits.WithoutPreinit();
    }

    /// <summary>
    /// The cull point that gives the nearest state decides. A visible entity stays visible a little
    /// beyond the limit, so that it doesn't flicker there.
    /// </summary>
    CullState StateOf(Vector3 place, CullState oldState, in CullLimits limits)
    {
        var margin = oldState == CullState.InViewOfCamera ? limits.ThresholdSQ : 0;
        var closest = CullState.Culled;
        foreach (ref readonly var point in CollectionsMarshal.AsSpan(points))
        {
            var offset = point.Position - place;
            if (limits.IgnoreY)
                offset.Y = 0;
            var isBehind = UsesCamera && !CullUtils.InViewOfCamera(point.ViewProjection, place, limits.ViewPortOffset);
            var state = (isBehind ? limits.Behind : limits.InView).StateAt(offset.LengthSquared() - margin);
            if (state == CullState.InViewOfCamera)
                return state;
            if (IsCloser(state, closest))
                closest = state;
        }
        return closest;
    }

    /// <summary>The states are numbered from near to far. Only Culled is -1, which the cast turns into the largest number.</summary>
    static bool IsCloser(CullState state, CullState other) => (byte)state < (byte)other;

    void ChangeState(Chunk chunk, int i, CullState newState)
    {
        ref var component = ref chunk.Write<CullStateComponent>()[i];
        var culledEvent = new EnabledFlag(chunk.Enabled<CulledEventTag>(), i);
        var inPermittedRange = new EnabledFlag(chunk.Enabled<InPermittedRangeTag>(), i);
        var inViewOfCamera = new EnabledFlag(chunk.Enabled<InViewOfCameraTag>(), i);
        if (HasPreinitState)
        {
            var preInitInCamera = new EnabledFlag(chunk.Enabled<PreInitInCameraTag>(), i);
            CullStatePreinitUtils.ChangeState(newState, ref component, culledEvent, inPermittedRange, preInitInCamera, inViewOfCamera);
        }
        else
            CullStateUtils.ChangeState(newState, ref component, culledEvent, inPermittedRange, inViewOfCamera);
    }
}
