using System.Text.Json.Nodes;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>Writes and reads the settings of a walkway node, including those that only its kind has.</summary>
static class WalkwayText
{
    const string OfKind = "kind";

    /// <summary>Returns null for most kinds, because they have no settings of their own.</summary>
    public static SceneComponent? SettingsOfKind(PedestrianNode node) =>
        node.Get<PedestrianNodeSeatSettings>()
        ?? node.Get<PedestrianNodeIdleSettings>()
        ?? (SceneComponent?)node.Get<PedestrianNodeStopStationSettings>();

    public static JsonObject Write(PedestrianNode node)
    {
        var text = SettingsText.Write(node);
        if (SettingsOfKind(node) is { } kind)
            text[OfKind] = SettingsText.Write(kind);
        return text;
    }

    public static void Read(PedestrianNode node, JsonObject? changes)
    {
        if (changes is null)
            return;
        var common = changes.DeepClone().AsObject();
        common.Remove(OfKind);
        SettingLimits.Read(node, common);
        node.ChangeNodeType();
        if (SettingsOfKind(node) is { } kind)
            SettingLimits.Read(kind, changes[OfKind] as JsonObject);
    }
}
