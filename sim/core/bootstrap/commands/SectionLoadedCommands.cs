using System.Collections;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim;

/// <summary>Waits until the scene section in which the player stands is loaded.</summary>
public abstract class SectionLoadedCommandBase(EntityWorld world, SceneComponent source) : BootstrapRoutineCommandBase(source)
{
    protected EntityWorld World => world;

    protected IEnumerator WaitForSection(Query sections)
    {
        var entities = world.Entities;
        var cullPoints = entities.Query().All<CullPointTag, LocalToWorld>().ToArray();
        if (cullPoints is not [var cullPoint])
            yield break;
        var player = entities.Read<LocalToWorld>(cullPoint).Position with { Y = 0 };
        foreach (var section in sections.ToArray())
        {
            if (!entities.Read<SectionMetadata>(section).Bounds.Contains(player))
                continue;
            while (!entities.IsEnabled<IsSectionLoaded>(section))
                yield return null;
            yield break;
        }
    }
}

/// <summary>Starts streaming: scene sections are loaded and unloaded as the player moves.</summary>
sealed class SceneSectionLoadedCommand(EntityWorld world, SceneComponent source) : SectionLoadedCommandBase(world, source)
{
    protected override IEnumerator InternalRoutine()
    {
        if (!World.Entities.HasSingleton<StreamingLevelConfig>() || !World.Entities.Singleton<StreamingLevelConfig>().StreamingIsEnabled)
            yield break;
        World.GetOrCreate<StreamingSceneSystem>().Enabled = true;
        yield return WaitForSection(World.Entities.Query().All<SectionMetadata>());
    }
}

/// <summary>For a start-up that needs the roads near the player first. The default start-up doesn't use it.</summary>
public sealed class RoadSectionLoadedCommand(EntityWorld world, SceneComponent source) : SectionLoadedCommandBase(world, source)
{
    protected override IEnumerator InternalRoutine()
    {
        if (!World.TryToGetConfig(out RoadStreamingConfigReference streaming) || !streaming.Config.StreamingIsEnabled)
            yield break;
        yield return WaitForSection(World.Entities.Query().All<SectionMetadata, RoadSectionData>());
    }
}
