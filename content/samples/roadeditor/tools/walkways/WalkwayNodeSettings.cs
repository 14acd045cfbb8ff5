/*
 * Builds the panels of settings for one walkway node and stores what the user changes in them.
 * Each insertion goes to the front, so the final order is place, settings of the kind, people. A
 * node that belongs to a road gets no panel for its place. Edits in the panels end in Finish,
 * which stores the change before it marks the walkways as changed.
 */
using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>Returns the settings of a single walkway node.</summary>
static class WalkwayNodeSettings
{
    public static IReadOnlyList<ToolSettings> Of(PedestrianNode node, RoadEditor editor)
    {
        var changes = new WalkwayChanges(editor.Network);
        List<ToolSettings> settings = [new("People", node, () =>
        {
            // Read before the type changes, so that editing a node that already has seats doesn't
            // set up its bench again.
            var wasBench = node.Get<PedestrianNodeSeatSettings>() is not null;
            node.ChangeNodeType();
            if (node.PedestrianNodeType == PedestrianNodeType.Sit && !wasBench)
                TownBench.SetUp(node);
            Finish();
        })];
        if (WalkwayText.SettingsOfKind(node) is { } kind)
            settings.Insert(0, new($"{node.PedestrianNodeType}", kind, Finish));
        if (WalkwayNames.RoadOf(node) is null)
        {
            var place = new PlaceSettings(node.Transform);
            settings.Insert(0, new("Node of a walkway", place, () =>
            {
                place.ApplyTo(node.Transform);
                Finish();
            }));
        }
        return settings;

        void Finish()
        {
            changes.StoreChange();
            editor.MarkChanged<WalkwaysPart>();
        }
    }
}
