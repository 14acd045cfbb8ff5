/*
 * Runs a subclass's Bake once for each template entity that the query finds, after one call of
 * OnUpdateBegin for shared preparation. Commands go into one buffer that is played back after the
 * loop, so no Bake sees what another has recorded.
 */
namespace Streethaul.Sim.Pedestrians;

/// <summary>Lets game code add its own components to pedestrians.</summary>
public abstract class PedestrianEntityCustomBakingSystemBase : BakingSystem
{
    Query templates = null!;

    protected override void OnCreate()
    {
        templates = Entities.Query().Present<CustomBakingTag>().WithTemplates();
        RunsOnlyWith(templates);
    }

    protected virtual void OnUpdateBegin() { }
    protected abstract void Bake(EntityCommandBuffer commandBuffer, Entity entity);

    protected override void OnUpdate()
    {
        var commands = new EntityCommandBuffer(Entities);
        OnUpdateBegin();
        foreach (var template in templates.ToArray())
            Bake(commands, template);
        commands.Playback();
    }
}
