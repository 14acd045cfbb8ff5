using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>Shows planned parking places, the ways into the chosen one and out of it, and the points of these.</summary>
static class ParkingMarks
{
    static readonly Color place = Look.Accent.WithAlpha(0.35f), enter = Look.Accent, exit = Look.Text.WithAlpha(0.6f);

    public static void Draw(ParkingPlan plan, Transform piece)
    {
        for (var i = 0; i < plan.Settings.PlaceCount; i++)
            DrawPlace(plan.Settings, plan.MiddleOf(i), piece);
        GroundMarks.Way([.. plan.WayOut.Select(piece.ToWorld)], 0.6f, exit);
        GroundMarks.Way([.. plan.WayIn.Select(piece.ToWorld)], 0.3f, enter);
        foreach (var handle in plan.Handles)
            EditorMarks.Point(piece.ToWorld(handle), isSelected: handle == plan.Settings.LineStartPointLocal);
    }

    static void DrawPlace(ParkingLineSettings settings, Vector3 middle, Transform piece)
    {
        var half = settings.NodeDirection.Normalized() * (settings.PlaceSize.Z / 2);
        var width = settings.PlaceSize.X - 0.3f;
        GroundMarks.Stretch(piece.ToWorld(middle - half), piece.ToWorld(middle + half), width, width, place);
    }
}
