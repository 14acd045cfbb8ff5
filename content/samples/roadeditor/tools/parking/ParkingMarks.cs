using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>Draws planned parking places, and the paths to and from the selected one with their points.</summary>
static class ParkingMarks
{
    const float TurnArrow = 2.5f; // metres

    static readonly Color place = Look.Accent.WithAlpha(0.35f), enter = Look.Accent, exit = Look.Text.WithAlpha(0.6f);

    /// <param name="touched">The point that was clicked last, and can be removed.</param>
    public static void Draw(ParkingPlan plan, Transform piece, Vector3? touched)
    {
        for (var i = 0; i < plan.Settings.PlaceCount; i++)
            DrawPlace(plan.Settings, plan.MiddleOf(i), piece);
        GroundGizmos.Line([.. plan.Exit.Of(plan.Place).Select(piece.ToWorld)], 0.6f, exit);
        GroundGizmos.Line([.. plan.Enter.Of(plan.Place).Select(piece.ToWorld)], 0.3f, enter);
        foreach (var handle in plan.Handles)
            EditorMarks.Point(piece.ToWorld(handle), isSelected: handle == touched);
        var ahead = Vector3.TransformNormal(plan.Settings.NodeDirection, piece.World);
        var tip = piece.ToWorld(plan.TurnHandle) + ahead;
        GroundGizmos.Strip(tip - ahead * TurnArrow, tip, TurnArrow / 2, 0, enter);
    }

    /// <summary>Draws the paths to and from a finished parking place.</summary>
    public static void DrawPaths(TrafficNode parkingPlace)
    {
        EditedNetwork.PieceOf(parkingPlace)!.TryToGetRelatedNodes(parkingPlace, out _, out var pathsIn);
        foreach (var path in pathsIn ?? [])
            EditorMarks.Highlight(path);
        foreach (var path in parkingPlace.Lanes.SelectMany(static lane => lane.paths))
            GroundGizmos.Line(path.WaypointPositions, 0.4f, exit);
    }

    static void DrawPlace(ParkingLineSettings settings, Vector3 middle, Transform piece)
    {
        var half = settings.NodeDirection.Normalized() * (settings.PlaceSize.Z / 2);
        var width = settings.PlaceSize.X - 0.3f;
        GroundGizmos.Strip(piece.ToWorld(middle - half), piece.ToWorld(middle + half), width, width, place);
    }
}
