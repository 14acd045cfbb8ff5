using System.Numerics;
using static Streethaul.Splines.GeneralUtility;

namespace Streethaul.Splines;

/// <summary>
/// Connects a scene object with the spline that is its parent. The object's meshes are bent along the spline, or it follows the spline
/// without being bent. If the parent is another spline object, position and rotation are relative to that one.
/// </summary>
public sealed class SplineObject : SceneComponent
{
    /// <summary>
    /// Position in metres: to the right, upwards and along the spline. A change takes effect when the spline is next updated.
    /// </summary>
    public Vector3 localSplinePosition;
    public Quaternion localSplineRotation = Quaternion.Identity;
    public ComponentMode componentMode = ComponentMode.REMOVE_FROM_BUILD;
    public MeshMode meshMode = MeshMode.SAVE_IN_BUILD;

    internal readonly List<MeshContainer> meshContainers = [];
    internal Spline? splineParent;
    internal SplineObject? soParent;
    internal MonitorSplineObject? monitor;
    internal SplineObjectType type = SplineObjectType.NOT_SET;

    /// <summary>
    /// The worker that is processing the object, or 0 if there is none. An object that has a worker isn't given to another one.
    /// </summary>
    internal ulong assignedWorkerId;

    /// <summary>The group of objects that is processed in the same frame; -1 until the object is added to a spline.</summary>
    internal int spreadFrame = -1;
    internal int version, oldVersion;

    /// <summary>The spline's <see cref="Spline.RebuildCount"/> when the object was last bent.</summary>
    internal int bentAfterRebuild;
    internal bool meshRendered = true, canInternallyChangeRenderState = true, initializedMeshes;

    SnapSettings snapSettings;
    RotationMode rotationMode;
    NormalType normalType;
    float lockPosition;
    int projectToSurfaceMask = Layers.Everything;
    bool alignToEnd, skipTangents, mirrorDeformation, projectToSurface, hasBeenEnabled, isInitialized;

    public Spline? SplineParent => splineParent;
    public SplineObject? SoParent => soParent;
    public MonitorSplineObject? Monitor => monitor;
    public int MeshContainerCount => meshContainers.Count;
    public MeshContainer GetMeshContainerAtIndex(int index) => meshContainers[index];

    // ---- settings; after each change the object is bent again ----

    public SplineObjectType Type
    {
        get => type;
        set
        {
            if (type == value)
                return;
            if (value == SplineObjectType.NOT_SET)
                throw new ArgumentException("SplineObjectType cannot be NOT_SET.", nameof(value));
            type = value;
            if (value == SplineObjectType.DEFORMATION)
                rotationMode = RotationMode.FOLLOW_SPLINE;
            MarkVersionDirty();
        }
    }

    /// <summary>If true, positions along the spline are measured from its end.</summary>
    public bool AlignToEnd { get => alignToEnd; set => Set(ref alignToEnd, value); }

    /// <summary>If true, the bent mesh is moved down onto the surface below it, and follows the surface's shape.</summary>
    public bool ProjectToSurface { get => projectToSurface; set => Set(ref projectToSurface, value); }
    public int ProjectToSurfaceMask { get => projectToSurfaceMask; set => Set(ref projectToSurfaceMask, value); }
    public bool MirrorDeformation { get => mirrorDeformation; set => Set(ref mirrorDeformation, value); }
    public NormalType NormalType { get => normalType; set => Set(ref normalType, value); }

    public bool SkipTangents
    {
        get => skipTangents || meshContainers.Count == 0 || !meshContainers[0].MeshComponentIsMeshHolder;
        set => Set(ref skipTangents, value);
    }

    public SnapSettings SnapSettings { get => snapSettings; set => Set(ref snapSettings, value); }

    /// <summary>How rigidly a follower is fixed to its parent: 0 follows the spline, 1 follows the parent.</summary>
    public float LockPosition
    {
        get => lockPosition;
        set
        {
            if (IsEqual(lockPosition, value, Tolerance))
                return;
            lockPosition = Math.Clamp(value, 0, 1);
            MarkVersionDirty();
        }
    }

    public RotationMode RotationMode
    {
        get => rotationMode;
        set
        {
            if (type == SplineObjectType.FOLLOWER)
                Set(ref rotationMode, value);
            else
                Log.Error("[Ormveld] RotationMode can only be set on SplineObjects of type FOLLOWER.");
        }
    }

    void Set<T>(ref T stored, T value)
    {
        if (EqualityComparer<T>.Default.Equals(stored, value))
            return;
        stored = value;
        MarkVersionDirty();
    }

    public void MarkVersionDirty() => version++;

    /// <summary>Returns true only once after each change.</summary>
    public bool IsVersionDirty()
    {
        var isDirty = version != oldVersion;
        oldVersion = version;
        return isDirty;
    }

    // ---- position and rotation in spline space, independent of the parents ----

    public Vector3 splinePosition
    {
        get => Vector3.Transform(localSplinePosition, SplineObjectUtility.GetCombinedParentMatrixs(soParent, false));
        set => localSplinePosition = Matrix4x4.Invert(SplineObjectUtility.GetCombinedParentMatrixs(soParent, false), out var inverse)
            ? Vector3.Transform(value, inverse) : value;
    }

    public Quaternion splineRotation
    {
        get => SplineObjectUtility.GetCombinedParentRotations(soParent) * localSplineRotation;
        set => localSplineRotation = Quaternion.Inverse(SplineObjectUtility.GetCombinedParentRotations(soParent)) * value;
    }

    // ---- visibility ----

    /// <summary>If an object is hidden by this method, only this method can show it again.</summary>
    public void RenderMesh(bool value)
    {
        SetRenderMesh(value);
        canInternallyChangeRenderState = value;
    }

    public bool IsMeshRendered => meshRendered;

    internal void RenderMeshInternal(bool value)
    {
        if (canInternallyChangeRenderState)
            SetRenderMesh(value);
    }

    internal void SetRenderMesh(bool value)
    {
        meshRendered = value;
        if (type is not (SplineObjectType.DEFORMATION or SplineObjectType.FOLLOWER))
            return;
        foreach (var shown in Object.GetInChildren<MeshRenderer>())
            shown.IsVisible = value;
        if (Get<MeshRenderer>() is { } own)
            own.IsVisible = value;
    }

    // ---- start and end ----

    protected override void TurnedOn()
    {
        hasBeenEnabled = true;
        Initalize();
    }

    /// <summary>
    /// Finds the spline and adds the object to it. If there is no spline, it tries again when the object is enabled the next time.
    /// </summary>
    public void Initalize()
    {
        if (!isInitialized)
            FindPlace();
        if (isInitialized)
            splineParent?.AddSplineObject(this);
    }

    void FindPlace()
    {
        if (splineParent is null)
        {
            this.SyncParentData();
            if (type == SplineObjectType.NOT_SET)
                type = SplineObjectType.DEFORMATION;
        }
        monitor ??= new MonitorSplineObject(this);
        if (splineParent is null)
            return;
        isInitialized = true;
        this.SyncMeshContainers();
    }

    protected override void FirstFrame()
    {
        if (splineParent is null)
            Enabled = false;
    }

    protected override void ParentChanged()
    {
        if (hasBeenEnabled)
            this.ChangeParent();
    }

    protected override void TurnedOff() => splineParent?.RemoveSplineObject(this);
}
