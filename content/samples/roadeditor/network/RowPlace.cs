using Streethaul.Sim;
using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>Position of a row of parking places relative to its lane. It is restored when the road is bent or moved.</summary>
/// <param name="FromRoad">Distance in metres from the middle of the road to that of the row.</param>
/// <param name="Yaw">Angle in degrees from the direction of the lane to that of the row.</param>
sealed record RowPlace(float FromRoad, float Yaw)
{
    // Smaller differences are rounding errors.
    const float LeastMove = 0.01f; // metres
    const float LeastTurn = 0.1f; // degrees

    public static RowPlace Of(ParkingLineSettings row, BesideLane road)
    {
        var middle = road.FromPiece(MiddleOf(row));
        var direction = Vector3.Transform(row.LineDirection, Quaternion.Inverse(road.TurnAt(middle.Z)));
        return new(MathF.Round(middle.X, 3), MathF.Round(Rotations.Degrees(MathF.Atan2(direction.X, direction.Z)), 2));
    }

    static Vector3 MiddleOf(ParkingLineSettings row) => row.LineStartPointLocal + row.GetLocalLineOffset(row.PlaceCount - 1) / 2;

    /// <summary>Moves and turns the row with its paths if the road has moved.</summary>
    public void Restore(ParkingLineData line, BesideLane road)
    {
        var row = line.ParkingLineSettings;
        var now = Of(row, road);
        if (MathF.Abs(now.FromRoad - FromRoad) < LeastMove && MathF.Abs(now.Yaw - Yaw) < LeastTurn)
            return;
        var old = MiddleOf(row);
        var middle = road.ToPiece(road.FromPiece(old) with { X = FromRoad });
        var turn = Rotations.Yaw(Yaw - now.Yaw);
        row.LineStartPointLocal = Move(row.LineStartPointLocal);
        row.LineDirection = Vector3.Transform(row.LineDirection, turn);
        row.NodeDirection = Vector3.Transform(row.NodeDirection, turn);
        foreach (var path in new[] { line.SavedEnterPath, line.SavedExitPath }.OfType<TempParkingPathData>())
        {
            for (var i = 0; i < path.Nodes.Count; i++)
                path.Nodes[i] = path.Nodes[i] with { LocalPosition = Move(path.Nodes[i].LocalPosition) };
        }
        foreach (var offsets in new[] { line.EnterPathOffsets, line.ExitPathOffsets })
        {
            foreach (var (place, node, offset) in offsets.All.ToArray())
                offsets[place, node] = Vector3.Transform(offset, turn);
        }

        Vector3 Move(Vector3 point) => middle + Vector3.Transform(point - old, turn);
    }
}
