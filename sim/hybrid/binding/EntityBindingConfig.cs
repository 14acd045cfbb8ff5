/*
 * Carries the switch for entity binding from authoring to baking: CreateConfig wraps the record in
 * a reference component, which EntityBindingBakingSystem reads as a singleton before it adds ids.
 */
namespace Streethaul.Sim.Hybrid;

public sealed record EntityBindingConfig
{
    /// <summary>Whether scene objects can refer to baked entities.</summary>
    public bool IsAvailable { get; init; }
}

public struct EntityBindingConfigReference
{
    public EntityBindingConfig Config;
}

public sealed class EntityBindingConfigAuthoring : RecordConfigAuthoring<EntityBindingConfigReference, EntityBindingConfig>
{
    public bool BindingAvailable => Config.IsAvailable;

    public override EntityBindingConfigReference CreateConfig(EntityBindingConfig blobRef) => new() { Config = blobRef };
}
