using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// Extends the streets of a tile to exactly those points of the border where the streets of the next tile begin. If a junction lies
/// close to the border, the piece of street between them is too short to be built. The junction's asphalt covers it, but traffic
/// still needs a street there.
/// </summary>
/// <remarks>Both tiles must find the same points. All they have in common is where the map's streets cross the border.</remarks>
sealed class StreetsToBorder(List<List<Vector3>> streets, TileSquare square)
{
    /// <summary>Metres within which streets cross the border in one common point.</summary>
    const float WidestGap = 5;

    /// <summary>Smallest distance in metres between the border and a junction, so that cars have room to turn.</summary>
    const float MinJunctionDistance = 2;

    /// <summary>Largest distance in metres between the border and the junction of a street that was too short to be built.</summary>
    const float MaxJunctionDistance = 16;

    /// <summary>
    /// Metres. Shorter streets are straightened: they have no room for bends, and their points may lead beyond the border and back.
    /// </summary>
    const float MinBuiltLength = 12;

    public static void Extend(List<List<Vector3>> streets, Tile tile)
    {
        var extension = new StreetsToBorder(streets, new TileSquare(tile.SceneTileCenter.OnGround(), MappingConstants.HalfTileSize));
        foreach (var crossing in extension.FindCrossings(tile))
            extension.ExtendTo(crossing.Place, crossing.OtherEnd);
    }

    /// <summary>Returns each point where a street crosses the border, with the other end of that street.</summary>
    List<(Vector3 Place, Vector3 OtherEnd)> FindCrossings(Tile tile)
    {
        List<(Vector3 Place, Vector3 OtherEnd)> crossings = [];
        var ends = from trace in tile.GetFeatures<StreetTrace>(StreetTrace.Slot) ?? []
                   let start = trace.featureWorldPoints[0].OnGround()
                   let end = trace.featureWorldPoints[^1].OnGround()
                   from crossing in ((Vector3 Place, Vector3 OtherEnd)[])[(start, end), (end, start)]
                   where square.HasAtBorder(crossing.Place)
                   orderby crossing.Place.X + crossing.Place.Z
                   select crossing;
        foreach (var end in ends)
            if (!crossings.Exists(crossing => IsAt(end.Place, crossing.Place)))
                crossings.Add(end);
        return crossings;
    }

    void ExtendTo(Vector3 crossing, Vector3 otherEnd)
    {
        SplitLoops(crossing);
        var streetsHere = streets.FindAll(street => IsAt(street[0], crossing) || IsAt(street[^1], crossing));
        if (streetsHere is [var only])
            MoveEnd(only, crossing, crossing);
        else if (streetsHere.Count > 1)
        {
            var junction = crossing + square.InwardsFrom(crossing) * MinJunctionDistance;
            foreach (var street in streetsHere)
                MoveEnd(street, crossing, junction);
            streets.Add([junction, crossing]);
        }
        else if (OnlyTouches(crossing, otherEnd))
            streets.Add([otherEnd, crossing]);
        else if (FindJunction(crossing) is { } junction)
            streets.Add([junction, crossing]);
    }

    /// <summary>
    /// Whether a street's end lies close to a place where it can cross the border. Both must be at the same side of the tile: at a corner,
    /// a street may cross two borders within a few metres.
    /// </summary>
    bool IsAt(Vector3 end, Vector3 crossing) =>
        Vector3.Distance(end, crossing) < WidestGap
        && square.HasAtBorder(end, MinJunctionDistance)
        && square.InwardsFrom(end) == square.InwardsFrom(crossing);

    /// <summary>
    /// A street that enters the tile and leaves it at the same place becomes two streets. It is removed if all of it stays close to the
    /// border.
    /// </summary>
    void SplitLoops(Vector3 crossing)
    {
        foreach (var loop in streets.FindAll(street => IsAt(street[0], crossing) && IsAt(street[^1], crossing)))
        {
            streets.Remove(loop);
            if (loop.TrueForAll(point => Vector3.Distance(point, crossing) < MaxJunctionDistance))
                continue;
            streets.Add(loop[..(loop.Count / 2 + 1)]);
            streets.Add(loop[(loop.Count / 2)..]);
        }
    }

    /// <summary>True for a street that only runs through a corner of the tile, from one neighbour to another.</summary>
    bool OnlyTouches(Vector3 crossing, Vector3 otherEnd) =>
        square.HasAtBorder(otherEnd) && !IsAt(otherEnd, crossing) && Vector3.Distance(otherEnd, crossing) < MaxJunctionDistance;

    void MoveEnd(List<Vector3> street, Vector3 crossing, Vector3 end)
    {
        if (Vector3.Distance(street[0], street[^1]) < MinBuiltLength)
            street.RemoveRange(1, street.Count - 2);
        var isStart = IsAt(street[0], crossing);
        if (isStart)
            street.Reverse();
        StreetMiddle.MoveEnd(street, end);
        if (isStart)
            street.Reverse();
    }

    Vector3? FindJunction(Vector3 crossing)
    {
        var ends = streets.SelectMany(static street => (Vector3[])[street[0], street[^1]])
            .Where(end => !square.HasAtBorder(end) && Vector3.Distance(end, crossing) < MaxJunctionDistance).ToList();
        return ends.Count == 0 ? null : ends.MinBy(end => Vector3.Distance(end, crossing));
    }
}
