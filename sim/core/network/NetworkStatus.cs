/*
 * Tells other code which role the process has and which worlds to use. Callers ask
 * NetworkStatusProvider, which forwards to its NetworkStatusBase. The scene's variant is both the
 * asset and the status it returns, so changes made through SetState show at once to whoever holds
 * it.
 */
namespace Streethaul.Sim;

/// <summary>Whether this process is server, client or both, and which worlds it uses.</summary>
public interface INetworkStatus
{
    EntityWorld ServerWorld { get; }
    EntityWorld ClientWorld { get; }
    bool IsServer { get; }
    bool IsClient { get; }
    bool Singleplayer { get; }
    bool KelvoNetwork { get; }
    bool IsHost => IsServer && IsClient;
}

public abstract class NetworkStatusBase : AssetRecord
{
    public abstract INetworkStatus GetStatus();
    public virtual void Dispose() { }
}

/// <summary>A status that the scene can change.</summary>
public sealed class SceneNetworkStatus : NetworkStatusBase, INetworkStatus
{
    /// <summary>
    /// Server and client share the default world here, looked up again on each read.
    /// </summary>
    public EntityWorld ServerWorld => DefaultWorldUtils.DefaultWorld;
    public EntityWorld ClientWorld => DefaultWorldUtils.DefaultWorld;
    public bool IsServer { get; set; }
    public bool IsClient { get; set; }
    /// <summary>
    /// Singleplayer starts with IsServer and IsClient both false, so IsHost is false as well.
    /// </summary>
    public bool Singleplayer { get; set; } = true;
    public bool KelvoNetwork => false;

    public override INetworkStatus GetStatus() => this;

    public void SetState(bool isServer, bool isClient, bool singleplayer)
    {
        IsServer = isServer;
        IsClient = isClient;
        Singleplayer = singleplayer;
    }

    /// <summary>
    /// Restores the starting values rather than freeing anything, so the object stays usable.
    /// </summary>
    public override void Dispose() => SetState(isServer: false, isClient: false, singleplayer: true);
}

/// <summary>Provides the status that the scene has chosen.</summary>
public sealed class NetworkStatusProvider : AssetRecord
{
    public NetworkStatusBase NetworkStatus { get; init; } = new SceneNetworkStatus();

    public INetworkStatus GetStatus() => NetworkStatus.GetStatus();
    public void Dispose() => NetworkStatus.Dispose();
}
