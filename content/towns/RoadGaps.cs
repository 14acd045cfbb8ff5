using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>A place where two ends face each other, but stay apart.</summary>
readonly record struct RoadGap(Vector3 From, Vector3 To)
{
    /// <summary>Metres within which an end has kept its place. It may change a little when its piece is created again.</summary>
    const float SamePlace = 0.1f;

    public static RoadGap Between(TrafficNode node, TrafficNode next) => new(node.Transform.Position, next.Transform.Position);

    public bool IsLike(RoadGap other) => AreSame(From, other.From) && AreSame(To, other.To);

    public bool HasEndAt(Vector3 place) => AreSame(From, place) || AreSame(To, place);

    /// <summary>Whether both ends are still in their places.</summary>
    public bool IsAmong(Vector3[] ends)
    {
        var (from, to) = this;
        return Array.Exists(ends, end => AreSame(from, end)) && Array.Exists(ends, end => AreSame(to, end));
    }

    static bool AreSame(Vector3 one, Vector3 other) => Vector3.Distance(one, other) < SamePlace;
}

/// <summary>
/// The gaps between the roads of a town. <see cref="TownEnds.SeparateAskew"/> keeps them open. If one of the two ends is moved, they are
/// joined as usual.
/// </summary>
sealed class RoadGaps : SceneComponent
{
    public List<RoadGap> All { get; } = [];

    public bool IsBetween(TrafficNode node, TrafficNode next) => All.Exists(RoadGap.Between(node, next).IsLike);
}
