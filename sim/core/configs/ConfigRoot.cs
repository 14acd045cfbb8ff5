namespace Streethaul.Sim;

/// <summary>A component that copies its settings from, or to, another part of the scene.</summary>
public interface ISyncableConfig
{
    void SyncConfig();
}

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
