namespace Streethaul.Sim;

/// <summary>A component that copies its settings from, or to, another part of the scene.</summary>
public interface ISyncableConfig
{
    void SyncConfig();
}
