namespace Streethaul.Sim;

/// <summary>Prepares a part of the simulation when the scene starts, mostly by creating systems. Called by the bootstrap.</summary>
public abstract class InitializerBase : SceneComponent
{
    protected EntityWorld World => DefaultWorldHolder.Of(Host);
    public INetworkStatus? NetworkStatus { get; internal set; }

    /// <summary>Called in single player and on servers.</summary>
    public virtual void Initialize() { }

    /// <summary>Called when the bootstrap is turned off.</summary>
    public virtual void Dispose() { }

    /// <summary>Called on clients. If the client is also the server, this is called before <see cref="Initialize"/>.</summary>
    public virtual void InitClient() { }
}

/// <summary>An initializer with work to do before the baked settings are loaded.</summary>
public interface IPreInitializer
{
    void PreInitialize();
}

/// <summary>An initializer with work to do after all bootstrap commands.</summary>
public interface ILateInitializer
{
    void LateInitialize();
}
