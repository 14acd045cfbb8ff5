/*
 * Ends at once unless a StreamingLevelConfig exists and enables streaming. Otherwise it switches
 * on StreamingSceneSystem and waits, without a time limit, for the first section whose bounds
 * contain the cull point.
 */
using System.Collections;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim;

/// <summary>Lets the level come and go with the player from now on, and waits until the part round him is there.</summary>
sealed class SceneSectionLoadedCommand(EntityWorld world, SceneComponent source) : BootstrapRoutineCommandBase(source)
{
    protected override IEnumerator InternalRoutine()
    {
        EntityManager entities = world.Entities;
        if (!entities.HasSingleton<StreamingLevelConfig>() || !entities.Singleton<StreamingLevelConfig>().StreamingIsEnabled) yield break;
        world.GetOrCreate<StreamingSceneSystem>().Enabled = true;
        Entity[] cullPoints = entities.Query().All<CullPointTag, LocalToWorld>().ToArray();
        // Matches exactly one cull point. With none or several, streaming stays on but nothing is
        // waited for.
        if (cullPoints is not [var cullPoint]) yield break;
        // Height is dropped: a cull point at (12, 30, 7) is tested as (12, 0, 7), so a section
        // matches only if its bounds include height 0.
        Vector3 player = entities.Read<LocalToWorld>(cullPoint).Position with { Y = 0 };
        foreach (Entity section in entities.Query().All<SectionMetadata>().ToArray())
        {
            if (!entities.Read<SectionMetadata>(section).Bounds.Contains(player)) continue;
            while (!entities.IsEnabled<IsSectionLoaded>(section)) yield return null;
            yield break;
        }
    }
}
