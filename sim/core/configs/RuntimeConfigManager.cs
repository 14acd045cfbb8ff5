namespace Streethaul.Sim;

public interface IRuntimeConfigManager
{
    /// <summary>All configs have been asked for. Some may still wait for their scene.</summary>
    event Action? OnInitialized;
}

/// <summary>Starts all configs of a scene.</summary>
public sealed class RuntimeConfigManager : InitializerBase, IRuntimeConfigManager
{
    /// <summary>Replace what was baked by the present values.</summary>
    public bool RecreateOnStart { get; set; }

    /// <summary>Configs that nobody bakes.</summary>
    public List<RuntimeEntityConfigBase> Configs { get; } = [];
    public List<RuntimeConfigAwaiter?> RuntimeConfigUpdaters { get; } = [];

    public event Action? OnInitialized;

    public override void Initialize()
    {
        foreach (var config in Configs)
            config.Create();
        for (int i = 0; i < RuntimeConfigUpdaters.Count; i++)
        {
            if (RuntimeConfigUpdaters[i] is { IsDestroyed: false } updater)
                updater.Initialize(RecreateOnStart);
            else
                Log.Error($"RuntimeConfigManager. Runtime config at {i} index is null");
        }
        OnInitialized?.Invoke();
    }
}
