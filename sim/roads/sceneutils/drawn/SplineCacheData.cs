using Streethaul.Splines;

namespace Streethaul.Sim.Roads;

/// <summary>Remembers the road pieces that were made from a spline.</summary>
public sealed class SplineCacheData : SceneComponent
{
    public Spline? SelectedSpline { get; set; }
    public List<RoadSegmentCreator> Segments { get; set; } = [];
}
