using Streethaul.Splines;

namespace Streethaul.Sim.Roads;

/// <summary>Stores the road pieces that were created from a spline.</summary>
public sealed class SplineCacheData : SceneComponent
{
    public Spline? SelectedSpline { get; set; }
    public List<RoadSegmentCreator> Segments { get; set; } = [];
}
