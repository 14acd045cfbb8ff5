using System.Numerics;
using static Streethaul.Splines.GeneralUtility;

namespace Streethaul.Splines;

public enum PopulationFillMode : byte
{
    /// <summary>Copies keep their length; the last one may stick out.</summary>
    NONE,

    /// <summary>The last copy is stretched to the end.</summary>
    SNAP_LAST,

    /// <summary>All copies are stretched alike so that they fill the spline.</summary>
    SCALE_TO_FIT,
}

public enum PopulationRemoveOption
{
    DISABLE_AND_POOL,
    DESTROY,

    /// <summary>The copies stay where they are.</summary>
    DO_NOTHING,
}

public enum PopulationSpawnSource : byte
{
    CREATED,
    POOLED,
}

/// <summary>Copies of one template laid end to end along a spline, bent with it or only placed on it.</summary>
public sealed class Population
{
    internal readonly List<SplineObject> activeSet = [], deformingSet = [];
    /// <summary>The last change is laid out of sight and needs one more round to be shown.</summary>
    internal bool waitsToBeShown;

    readonly TemplateBounds template;
    float startPadding, endPadding, xOffset, yOffset, spacing, splineLength;
    int resolution, maxInstances, version, oldVersion, checksSinceClear;
    bool skipTangents;
    PopulationFillMode fillMode = PopulationFillMode.SNAP_LAST;
    Quaternion templateRotationOffset = Quaternion.Identity;
    Bounds templateBounds;

    /// <param name="template">Makes one copy.</param>
    /// <param name="deform">Copies are bent along the spline, not only carried on it.</param>
    /// <param name="updateOverTime">New copies are bent out of sight while the old ones are still shown.</param>
    /// <param name="parent">What copies hang under; none is the spline.</param>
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

    /// <summary>The template shows nothing.</summary>
    public bool Invalid => !template.HasMesh;

    /// <summary>Some of the template's meshes hang below it; only <see cref="Populations.BakePopulation"/> takes such.</summary>
    public bool HasTemplateParts => template.HasParts;

    /// <summary>The local scale that the template gives its copies.</summary>
    internal Vector3 TemplateScale => template.Scale;

    // ---- settings in metres; every change lays the copies anew ----

    public float StartPadding { get => startPadding; set => Set(ref startPadding, value); }
    public float EndPadding { get => endPadding; set => Set(ref endPadding, value); }
    public float XOffset { get => xOffset; set => Set(ref xOffset, value); }
    public float YOffset { get => yOffset; set => Set(ref yOffset, value); }
    public float Spacing { get => spacing; set => Set(ref spacing, value); }

    /// <summary>How often meshes are divided before they are bent; 0 leaves it to the template.</summary>
    public int Resolution { get => resolution; set => Set(ref resolution, value); }
    public bool SkipTangents { get => skipTangents; set => Set(ref skipTangents, value); }

    /// <summary>0 for as many as fit.</summary>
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

    /// <summary>Raised when the spline has laid the copies anew.</summary>
    public event Action? afterUpdate;

    public void InvokeAfterInstanceSpawned(SplineObject copy, PopulationSpawnSource source) => afterInstanceSpawned?.Invoke(copy, source);
    public void InvokeAfterInstanceDespawned(SplineObject copy) => afterInstanceDespawned?.Invoke(copy);
    public void InvokeAfterUpdate() => afterUpdate?.Invoke();

    // ---- is it time to lay the copies? ----

    /// <summary>Tells a change once.</summary>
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

    /// <summary>Forgets the copies without touching them.</summary>
    public void Clear()
    {
        version = 0;
        oldVersion = 0;
        splineLength = 0;
        checksSinceClear = 0;
        waitsToBeShown = false;
        activeSet.Clear();
        deformingSet.Clear();
    }
}
