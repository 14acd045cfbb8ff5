namespace Streethaul.Sim;

public interface IRuntimeConfigManager
{
    /// <summary>
    /// Raised when <see cref="RuntimeConfigManager.Initialize"/> has handled all configs. Some may still wait for their baked entity.
    /// </summary>
    event Action? OnInitialized;
}

/// <summary>Initializes all configs of a scene.</summary>
public sealed class RuntimeConfigManager : InitializerBase, IRuntimeConfigManager
{
    /// <summary>Whether the components' current values replace the baked settings.</summary>
    public bool RecreateOnStart { get; set; }

    /// <summary>Configs that aren't baked: their entities are created at the start.</summary>
    public List<RuntimeEntityConfigBase> Configs { get; } = [];
    public List<RuntimeConfigAwaiter?> RuntimeConfigUpdaters { get; } = [];

    public event Action? OnInitialized;

    /// <summary>Does nothing if the config is already listed.</summary>
    public void AddConfig(RuntimeEntityConfigBase? config) => Configs.TryToAdd(config);

    public override void Initialize()
    {
        foreach (var config in Configs)
            config.Create();
        for (var i = 0; i < RuntimeConfigUpdaters.Count; i++)
        {
            if (RuntimeConfigUpdaters[i] is { IsDestroyed: false } updater)
                updater.Initialize(RecreateOnStart);
            else
                Log.Error($"RuntimeConfigManager. Runtime config at {i} index is null");
        }
        OnInitialized?.Invoke();
    }
}
