/*
 * Hands the Config object itself, not a copy, to the base class as the record to refer to.
 */
namespace Streethaul.Sim;

/// <summary>Holds one record of settings.</summary>
public abstract class RecordConfigAuthoring<TReference, TConfig> : RuntimeConfigUpdater<TReference, TConfig>
    where TReference : struct
    where TConfig : class, new()
{
    public TConfig Config { get; set; } = new();

    protected override TConfig CreateConfigBlob() => Config;
}
