using Streethaul.Splines;

namespace Streethaul.Visual;

/// <summary>A pool of splines along which streets are laid.</summary>
public sealed class MySplinePool(Template template, Transform defaultParent, int defaultCapacity, int maximum)
    : Pool<ProceduralSpline>(defaultCapacity,
        maximum)
{
    protected override ProceduralSpline Create()
    {
        var holder = new ProceduralSpline(Copy(template, defaultParent));
        holder.Clear();
        return holder;
    }

    protected override void Prepare(ProceduralSpline holder) => holder.spline.Enabled = true;

    protected override void Reset(ProceduralSpline holder)
    {
        holder.Clear();
        holder.spline.Enabled = false;
        holder.spline.RebuildCache();
    }

    /// <summary>The object stays, because pieces of street that are back in their own pool still lie below it.</summary>
    protected override void Destroy(ProceduralSpline holder) => holder.spline.Destroy();
}

/// <summary>A pool of pieces of street that are bent along a spline.</summary>
public sealed class MySplineObjectPool(Template template, Transform defaultParent, int defaultCapacity,
    int maximum) : Pool<SceneObject>(defaultCapacity, maximum)
{
    protected override SceneObject Create() => Copy(template, defaultParent);
    protected override void Prepare(SceneObject piece) => piece.SetActive(true);
    protected override void Reset(SceneObject piece) => piece.SetActive(false);
    protected override void Destroy(SceneObject piece) => piece.Destroy();
}

/// <summary>A spline, and the pieces that are bent along it.</summary>
public sealed class ProceduralSpline(SceneObject o) : SimulationObject
{
    /// <summary>True while the pieces are being bent.</summary>
    public bool isBaking;
    public readonly Transform splineTransform = o.Transform;
    public readonly Splines.Spline spline = o.Get<Splines.Spline>()!;
    public readonly List<SceneObject> deformationObjects = [];

    public void Clear()
    {
        while (spline.SegmentCount > 0)
            spline.RemoveSegmentAt(0);
        deformationObjects.Clear();
        isBaking = false;
    }
}
