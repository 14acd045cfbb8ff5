/*
 * Saves the parking presets in the network's Config, each as a name and the settings that differ
 * from a new ParkingLineSettings. Reading lays those differences over a newly created container
 * and adds it to Config, one per record and in the saved order.
 */
using System.Text.Json.Nodes;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>The user's own presets for lines of parking places.</summary>
sealed class ParkingPresetsPart : NetworkPart<List<ParkingPresetsPart.Record>>
{
    public sealed record Record(string Name, JsonObject? Settings);

    static readonly JsonObject usual = SettingsText.Write(new ParkingLineSettings());

    public override string Key => "parkingPresets";
    public override bool RefersToPieces => false;

    /// <summary>
    /// With no presets the result is null, so NetworkText writes no key for this part.
    /// </summary>
    protected override List<Record>? WriteRecord(EditedNetwork network) => network.Config.ParkingLineConfigs.Count == 0 ? null :
        [.. network.Config.ParkingLineConfigs.Select(static preset =>
            new Record(preset.Name, SettingsText.WriteChanges(preset.ParkingLineSettings, usual)))];

    protected override void ReadRecord(List<Record> record, EditedNetwork network)
    {
        foreach (var saved in record)
        {
            var preset = new ParkingLineSettingsContainer { Name = saved.Name };
            SettingLimits.Read(preset.ParkingLineSettings, saved.Settings);
            network.Config.AddParkingConfig(preset);
        }
    }
}
