using System.Numerics;

namespace Streethaul.Engine;

/// <summary>A box that moves with its object. If <see cref="Carving"/> is set, it cuts a hole into the navigation mesh.</summary>
public sealed class NavigationObstacle : SceneComponent
{
    NavigationHole? cut;
    NavigationHole lastPlace;
    double movedAt;

    public Vector3 Center { get; set; }
    public Vector3 Size { get; set; } = Vector3.One;
    public bool Carving { get; set; }

    /// <summary>The hole is moved when the box is farther than this from it, in metres.</summary>
    public float CarvingMoveThreshold { get; set; } = 0.1f;

    /// <summary>Seconds without movement after which the box counts as standing.</summary>
    public float CarvingTimeToStationary { get; set; } = 0.5f;

    /// <summary>Whether the hole is removed while the box moves.</summary>
    public bool CarveOnlyStationary { get; set; }

    protected internal override void TurnedOn()
    {
        lastPlace = HoleHere();
        movedAt = Host.Time.Now;
    }

    protected internal override void EachFrame()
    {
        var here = HoleHere();
        if (HasMoved(lastPlace, here))
        {
            lastPlace = here;
            movedAt = Host.Time.Now;
        }
        var stands = Host.Time.Now - movedAt >= CarvingTimeToStationary;
        if (!Carving || CarveOnlyStationary && !stands)
            Cut(null);
        else if (cut is not { } old || HasMoved(old, here))
            Cut(here);
    }

    protected internal override void TurnedOff() => Cut(null);

    void Cut(NavigationHole? hole)
    {
        if (cut == hole)
            return;
        cut = hole;
        NavigationMesh.Of(Host).SetHole(this, hole);
    }

    NavigationHole HoleHere() => new(Transform.ToWorld(Center), Transform.Rotation, Size * 0.5f);

    bool HasMoved(in NavigationHole from, in NavigationHole to) =>
        from.HalfSize != to.HalfSize || IsFar(from.Corner(0, 0), to.Corner(0, 0)) || IsFar(from.Corner(2, 0), to.Corner(2, 0));

    bool IsFar(Vector3 from, Vector3 to) => Vector3.Distance(from, to) > CarvingMoveThreshold;
}
