/*
 * Carries the switch for trigger events into a component that baking can check, while
 * TriggerNodeService reads the same switch from the authoring object.
 */
namespace Streethaul.Sim.Hybrid;

public sealed record TriggerNodeConfig
{
    /// <summary>Whether trigger nodes raise events.</summary>
    public bool IsActivated { get; init; }
}

public struct TriggerNodeConfigReference
{
    public TriggerNodeConfig Config;
}

public sealed class TriggerNodeConfigAuthoring : RecordConfigAuthoring<TriggerNodeConfigReference, TriggerNodeConfig>
{
    public bool IsActivated => Config.IsActivated;

    public override TriggerNodeConfigReference CreateConfig(TriggerNodeConfig blobRef) => new() { Config = blobRef };
}
