using System.Numerics;
using static Streethaul.Splines.GeneralUtility;

namespace Streethaul.Splines;

/// <summary>
/// Binds a scene object to the spline above it: its meshes are bent along the spline, or it is carried on it. Objects
/// nest: the position and rotation of one below another are meant within that one.
/// </summary>
public sealed class SplineObject : SceneComponent
{
    /// <summary>Metres to the right, up and along the spline. Moving the object this way is noticed in the next frame.</summary>
    public Vector3 localSplinePosition;
    public Quaternion localSplineRotation = Quaternion.Identity;
    public ComponentMode componentMode = ComponentMode.REMOVE_FROM_BUILD;
    public MeshMode meshMode = MeshMode.SAVE_IN_BUILD;

    internal readonly List<MeshContainer> meshContainers = [];
    internal Spline? splineParent;
    internal SplineObject? soParent;
    internal MonitorSplineObject? monitor;
    internal SplineObjectType type = SplineObjectType.NOT_SET;

    /// <summary>The worker that holds the object, 0 for none: one that is held is not collected again.</summary>
    internal ulong assignedWorkerId;

    /// <summary>The slice of frames in which the object is processed, -1 until it joins a spline.</summary>
    internal int spreadFrame = -1;
    internal int version, oldVersion;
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

    // ---- settings; each change bends the object anew ----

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

    /// <summary>Positions along the spline are measured from its end.</summary>
    public bool AlignToEnd { get => alignToEnd; set => Set(ref alignToEnd, value); }

    /// <summary>Bent vertices drop onto what lies below them.</summary>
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

    /// <summary>How rigidly a follower is carried by the frame at its parent's origin, 0 to 1.</summary>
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

    /// <summary>Tells a change once.</summary>
    public bool IsVersionDirty()
    {
        var isDirty = version != oldVersion;
        oldVersion = version;
        return isDirty;
    }

    // ---- in the spline's space, whatever the object hangs under ----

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

    // ---- shown or hidden ----

    /// <summary>An object hidden this way stays hidden until it is shown the same way.</summary>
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

    // ---- life ----

    protected override void TurnedOn()
    {
        hasBeenEnabled = true;
        Initalize();
    }

    /// <summary>Finds the spline and joins it; an object without a spline tries again when it is next switched on.</summary>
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
