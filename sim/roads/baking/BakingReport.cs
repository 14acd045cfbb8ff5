namespace Streethaul.Sim.Roads;

/// <summary>Logs what baking left out of a road network, and where.</summary>
static class BakingReport
{
    public static void Warn(string text) => Log.Warning(text + TrafficObjectFinderMessage.GetMessage());
    public static void Info(string text) => Log.Info(text + TrafficObjectFinderMessage.GetMessage());

    public static string IdOf(EngineObject o) => $"{ObjectUtils.InstanceIdText} {ObjectUtils.GetInstanceID(o)}";
}
