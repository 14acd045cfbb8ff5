using System.Numerics;
using static Streethaul.Splines.GeneralUtility;

namespace Streethaul.Splines;

public enum PopulationFillMode : byte
{
    /// <summary>All copies keep their length. The last one may extend beyond the end.</summary>
    NONE,

    /// <summary>The last copy is stretched up to the end.</summary>
    SNAP_LAST,

    /// <summary>All copies are stretched equally so that they fill the spline.</summary>
    SCALE_TO_FIT,
}

public enum PopulationRemoveOption
{
    DISABLE_AND_POOL,
    DESTROY,

    /// <summary>The copies stay on the spline.</summary>
    DO_NOTHING,
}

public enum PopulationSpawnSource : byte
{
    CREATED,
    POOLED,
}

/// <summary>Copies of one template in a row along a spline. They are bent along it or follow it.</summary>
public sealed class Population
{
    internal readonly List<SplineObject> activeSet = [], deformingSet = [];
    /// <summary>True if the copies must be placed again.</summary>
    internal bool isOutdated;
    /// <summary>True if new copies were placed but are still hidden. They are shown when all of them have been bent.</summary>
    internal bool waitsToBeShown;

    readonly TemplateBounds template;
    float startPadding, endPadding, xOffset, yOffset, spacing, splineLength;
    int resolution, maxInstances, version, oldVersion, checksSinceClear;
    bool skipTangents;
    PopulationFillMode fillMode = PopulationFillMode.SNAP_LAST;
    Quaternion templateRotationOffset = Quaternion.Identity;
    Bounds templateBounds;

    /// <param name="template">The template of the copies.</param>
    /// <param name="deform">If true, the copies are bent along the spline. Otherwise they follow it.</param>
    /// <param name="updateOverTime">If true, the old copies stay visible until new ones have been bent.</param>
    /// <param name="parent">The parent of the copies. If it is null, the parent is the spline.</param>
    public Population(
        Scene scene,
        Template template,
        bool deform,
        bool updateOverTime = false,
        Transform? parent = null,
        bool worldPositionStays = false)
    {
        Scene = scene;
        Template = template;
        Deform = deform;
        UpdateOverTime = updateOverTime;
        Parent = parent;
        WorldPositionStays = worldPositionStays;
        this.template = Splines.TemplateBounds.Measure(scene, template);
        templateBounds = this.template.Box;
    }

    public Scene Scene { get; }
    public Template Template { get; }
    public bool Deform { get; }
    public bool UpdateOverTime { get; }
    public Transform? Parent { get; }
    public bool WorldPositionStays { get; }

    /// <summary>True if the template has no mesh.</summary>
    public bool Invalid => !template.HasMesh;

    /// <summary>
    /// True if children of the template have meshes. Such templates can be used only with <see cref="Populations.BakePopulation"/>.
    /// </summary>
    public bool HasTemplateParts => template.HasParts;

    /// <summary>The local scale of the template, which the copies keep.</summary>
    internal Vector3 TemplateScale => template.Scale;

    // ---- settings, in metres; after each change the copies are placed again ----

    public float StartPadding { get => startPadding; set => Set(ref startPadding, value); }
    public float EndPadding { get => endPadding; set => Set(ref endPadding, value); }
    public float XOffset { get => xOffset; set => Set(ref xOffset, value); }
    public float YOffset { get => yOffset; set => Set(ref yOffset, value); }
    public float Spacing { get => spacing; set => Set(ref spacing, value); }

    /// <summary>How often the meshes are subdivided before they are bent. At 0, the template's own setting is used.</summary>
    public int Resolution { get => resolution; set => Set(ref resolution, value); }
    public bool SkipTangents { get => skipTangents; set => Set(ref skipTangents, value); }

    /// <summary>The largest number of copies; 0 means as many as fit.</summary>
    public int MaxInstances { get => maxInstances; set => Set(ref maxInstances, value); }
    public PopulationFillMode FillMode { get => fillMode; set => Set(ref fillMode, value); }

    public Quaternion TemplateRotationOffset
    {
        get => templateRotationOffset;
        set
        {
            if (!IsEqual(templateRotationOffset, value, Tolerance))
                Set(ref templateRotationOffset, value);
        }
    }

    public Bounds TemplateBounds
    {
        get => templateBounds;
        set
        {
            if (!IsEqual(templateBounds, value, Tolerance))
                Set(ref templateBounds, value);
        }
    }

    void Set(ref float stored, float value)
    {
        if (IsEqual(stored, value, Tolerance))
            return;
        stored = value;
        version++;
    }

    void Set<T>(ref T stored, T value)
    {
        if (EqualityComparer<T>.Default.Equals(stored, value))
            return;
        stored = value;
        version++;
    }

    // ---- events ----

    public event Action<SplineObject, PopulationSpawnSource>? afterInstanceSpawned;
    public event Action<SplineObject>? afterInstanceDespawned;

    /// <summary>Raised after the copies were placed again.</summary>
    public event Action? afterUpdate;

    public void InvokeAfterInstanceSpawned(SplineObject copy, PopulationSpawnSource source) => afterInstanceSpawned?.Invoke(copy, source);
    public void InvokeAfterInstanceDespawned(SplineObject copy) => afterInstanceDespawned?.Invoke(copy);
    public void InvokeAfterUpdate() => afterUpdate?.Invoke();

    // ---- tracking changes ----

    /// <summary>
    /// Returns true once after each change. After the start and after <see cref="Clear"/>, also returns true at the first call, or at the
    /// first two if <see cref="UpdateOverTime"/> is set.
    /// </summary>
    public bool IsVersionDirty(float currentSplineLength)
    {
        var isDirty = version != oldVersion
            || checksSinceClear < (UpdateOverTime ? 2 : 1)
            || !IsEqual(currentSplineLength, splineLength, Tolerance);
        oldVersion = version;
        splineLength = currentSplineLength;
        checksSinceClear++;
        return isDirty;
    }

    /// <summary>Clears the lists of copies, but doesn't destroy the copies.</summary>
    public void Clear()
    {
        version = 0;
        oldVersion = 0;
        splineLength = 0;
        checksSinceClear = 0;
        isOutdated = false;
        waitsToBeShown = false;
        activeSet.Clear();
        deformingSet.Clear();
    }
}
