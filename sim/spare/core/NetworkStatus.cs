/*
 * Describes a game without a separate server: the default world serves as both server and client
 * world, so both roles are true. GetStatus creates the status on the first call and then keeps it.
 */
namespace Streethaul.Sim;

public sealed class DefaultNetworkStatus : INetworkStatus
{
    public required EntityWorld ServerWorld { get; set; }
    public required EntityWorld ClientWorld { get; set; }
    public bool IsServer { get; set; }
    public bool IsClient { get; set; }
    public bool Singleplayer { get; set; }
    public bool KelvoNetwork { get; set; }
}

/// <summary>Always returns the same status object, so that all its users see a change.</summary>
public sealed class NetworkStatus : NetworkStatusBase
{
    DefaultNetworkStatus? cachedStatus;

    public override INetworkStatus GetStatus() => cachedStatus ??= new DefaultNetworkStatus
    {
        ServerWorld = DefaultWorldUtils.DefaultWorld,
        ClientWorld = DefaultWorldUtils.DefaultWorld,
        IsServer = true,
        IsClient = true,
        Singleplayer = true,
    };

    /// <summary>
    /// The next GetStatus creates a new object and reads the default world again; whoever kept the
    /// old status doesn't see changes to the new one.
    /// </summary>
    public override void Dispose() => cachedStatus = null;
}
