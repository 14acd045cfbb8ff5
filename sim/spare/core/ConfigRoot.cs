/*
 * Passes a call of SyncConfigs on to the ISyncableConfig components that it finds below its
 * object.
 */
namespace Streethaul.Sim;

/// <summary>The parent of a scene's settings.</summary>
public sealed class ConfigRoot : SceneComponent
{
    public string version = "";

    public string Version => version;

    public void SyncConfigs()
    {
        foreach (var config in Object.GetInChildren<ISyncableConfig>())
            config.SyncConfig();
    }
}
