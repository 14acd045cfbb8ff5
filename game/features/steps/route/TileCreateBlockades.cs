/*
 * Cuts each side of the route's outline at the tile's border, so that a long side gets only the
 * part that belongs to this tile. ProcessTile collects the parts as lines, and FinalizeProcessing
 * hands them to the tile. A side for which Clip returns null adds no line.
 */
using System.Numerics;

namespace Streethaul.Features;

/// <summary>Builds walls along those parts of the route's boundary that lie in the tile.</summary>
public sealed class TileCreateBlockades : TileStep
{
    List<RouteBoundaryLine> routeBoundaryLines = [];

    public override string StepTitle => "Route boundary";

    public override void ProcessTile(Tile tile, TileConfiguration configuration)
    {
        routeBoundaryLines = [];
        foreach (var side in Rings.Edges(RouteInTile.Outline))
            if (Clip(side, tile.BoundaryFrame) is var (start, end))
                routeBoundaryLines.Add(new RouteBoundaryLine(start, end));
    }

    static (Vector3 Start, Vector3 End)? Clip(Edge side, Frame frame)
    {
        var startsInside = frame.IsPointWithinEitherHoles(side.start);
        var endsInside = frame.IsPointWithinEitherHoles(side.end);
        if (startsInside && endsInside)
            return (side.start, side.end);
        // With one end inside, the wall joins that end to the border. With both outside, two
        // crossings are needed, and a side with fewer gets no wall.
        var crossings = frame.Crossings(side);
        return (startsInside, endsInside, crossings.Count) switch
        {
            (true, _, > 0) => (side.start, crossings[0]),
            (_, true, > 0) => (crossings[0], side.end),
            (false, false, > 1) => (crossings[0], crossings[1]),
            _ => null,
        };
    }

    public override void FinalizeProcessing(Tile tile) => tile.AddFinalFeatures(RouteBoundaryLine.Slot, routeBoundaryLines);

    public override object Clone() => new TileCreateBlockades();
}
