namespace Streethaul.Sim;

/// <summary>
/// Makes a part of the simulation's systems when the scene starts. The bootstrap calls it, by the process's part in the network.
/// </summary>
public abstract class InitializerBase : SceneComponent
{
    protected EntityWorld World => DefaultWorldHolder.Of(Host);
    public INetworkStatus? NetworkStatus { get; internal set; }

    /// <summary>In single player and on servers.</summary>
    public virtual void Initialize() { }

    /// <summary>The bootstrap is gone.</summary>
    public virtual void Dispose() { }

    /// <summary>On clients, and on hosts before <see cref="Initialize"/>.</summary>
    public virtual void InitClient() { }
}

/// <summary>An initializer with something to do before the baked settings are there.</summary>
public interface IPreInitializer
{
    void PreInitialize();
}

/// <summary>An initializer with something to do once the city lives.</summary>
public interface ILateInitializer
{
    void LateInitialize();
}
