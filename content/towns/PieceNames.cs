using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>Plain names for the kinds of road pieces, as the road editor and the messages about a town's mistakes use them.</summary>
static class PieceNames
{
    /// <summary>The names in the order of the editor's buttons.</summary>
    public static readonly IReadOnlyDictionary<RoadSegmentType, string> All = new Dictionary<RoadSegmentType, string>
    {
        [RoadSegmentType.DefaultCrossRoad] = "Crossroad",
        [RoadSegmentType.Roundabout] = "Roundabout",
        [RoadSegmentType.CustomStraightRoad] = "Bent road",
        [RoadSegmentType.StraightRoad] = "Straight road",
        [RoadSegmentType.TurnRoad] = "Corner",
        [RoadSegmentType.MergeCrossRoad] = "Main crossing",
        [RoadSegmentType.MergeStraightRoad] = "Lanes merge",
        [RoadSegmentType.MergeCrossRoadToOneWayRoad] = "One-way arms",
        [RoadSegmentType.OneWayStraight] = "One-way road",
        [RoadSegmentType.OneWayTurn] = "One-way corner",
        [RoadSegmentType.CustomSegment] = "Free piece",
    };
}
