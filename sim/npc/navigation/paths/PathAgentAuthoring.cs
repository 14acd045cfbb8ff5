/*
 * Adds the components that PathDestinationSystem and PathPlanSystem work on, either while baking
 * or through a command buffer at run time. The agent stays idle until its PathDestination is
 * enabled.
 */
namespace Streethaul.Sim.Npc;

/// <summary>Lets the entity of its object plan paths on the navigation mesh.</summary>
public sealed class PathAgentAuthoring : SceneComponent
{
    public string type = PathConstants.HUMANOID;
    public Vector3 offset;

    public static void AddComponents(EntityCommandBuffer commands, Entity target) =>
        AddComponents(commands, target, PathConstants.HUMANOID, Vector3.Zero);

    public static void AddComponents(EntityCommandBuffer commands, Entity target, string type, Vector3 offset)
    {
        // The three states start disabled but must be present: the destination system enables
        // PathPlanning, and the planner sets PathProblem according to its result.
        commands.AddDisabled<PathDestination>(target);
        commands.AddDisabled<PathPlanning>(target);
        commands.Add(target, new PathAgent { Offset = offset, TypeID = PathUtils.GetAgentType(type) });
        commands.AddDisabled<PathProblem>(target);
        commands.Add<DynamicBuffer<PathBufferElement>>(target);
    }
}

sealed class PathAgentAuthoringBaker : Baker<PathAgentAuthoring>
{
    protected override void Bake(PathAgentAuthoring authored)
    {
        var commands = new EntityCommandBuffer(Entities);
        PathAgentAuthoring.AddComponents(commands, GetEntity(), authored.type, authored.offset);
        // The components are only recorded until this call applies them.
        commands.Playback();
    }
}
