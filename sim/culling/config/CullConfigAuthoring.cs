/*
 * Turns the assigned CullConfig into a CullSystemConfig through CullSystemConfig.From and wraps it
 * in a reference component.
 */
namespace Streethaul.Sim.Culling;

/// <summary>Bakes the city's cull config with the scene.</summary>
public class CullConfigAuthoring : RuntimeConfigUpdater<CullSystemConfigReference, CullSystemConfig>
{
    public CullConfig? cullConfig;

    public CullConfig? CullConfig { get => cullConfig; set => cullConfig = value; }
    public bool HasCull => cullConfig is { hasCull: true };

    public override CullSystemConfigReference CreateConfig(CullSystemConfig blobRef) => new() { Config = blobRef };

    /// <summary>
    /// cullConfig must be set here; Bake makes sure of it by calling the base only then and logging
    /// an error otherwise.
    /// </summary>
    protected override CullSystemConfig CreateConfigBlob() => CullSystemConfig.From(cullConfig!);

    protected internal override void Bake(EntityManager entities)
    {
        if (cullConfig is not null)
            base.Bake(entities);
        else
            Log.Error("Cull config not assigned!");
    }
}
