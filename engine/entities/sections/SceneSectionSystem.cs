/*
 * Compares two enabled flags on each section's entity, the wish and the state, and calls
 * SectionedScene where they differ. Setting IsSectionLoaded afterwards takes the entity out of the
 * query, so each change is carried out once.
 */
namespace Streethaul.Entities;

/// <summary>Loads and unloads sections as requested by <see cref="RequestSceneLoaded"/>.</summary>
[RunsIn<InitializationSystemGroup>]
public sealed class SceneSectionSystem : EntitySystem
{
    Query missing = null!, unwanted = null!;

    protected internal override void OnCreate()
    {
        missing = Entities.Query().All<SectionMetadata, RequestSceneLoaded>().Off<IsSectionLoaded>();
        unwanted = Entities.Query().All<SectionMetadata, IsSectionLoaded>().Off<RequestSceneLoaded>();
        RunsOnlyWith<SectionMetadata>();
    }

    protected override void OnUpdate()
    {
        // The loop changes a flag that the query filters by, so it runs over a copy of the
        // matches.
        foreach (var section in unwanted.ToArray())
        {
            var metadata = Entities.Read<SectionMetadata>(section);
            metadata.Scene!.Unload(metadata.Section);
            Entities.SetEnabled<IsSectionLoaded>(section, false);
        }
        foreach (var section in missing.ToArray())
        {
            var metadata = Entities.Read<SectionMetadata>(section);
            metadata.Scene!.Load(metadata.Section);
            Entities.SetEnabled<IsSectionLoaded>(section, true);
        }
    }
}
