/*
 * Runs in baking, on the nodes that carry TriggerNodeValidationTag. If the config is activated
 * they stay as they are; otherwise a message gives the reason and their type is reset.
 */
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Hybrid;

/// <summary>Turns trigger nodes into default nodes if trigger events are switched off.</summary>
public sealed class TriggerNodeValidationSystem : BakingSystem
{
    Query nodes = null!;

    protected override void OnCreate()
    {
        nodes = Entities.Query().All<TriggerNodeValidationTag>();
        RunsOnlyWith(nodes);
    }

    protected override void OnUpdate()
    {
        // A missing config counts as switched off; the flag is kept to choose the message.
        var hasConfig = Entities.HasSingleton<TriggerNodeConfigReference>();
        if (hasConfig && Entities.Singleton<TriggerNodeConfigReference>().Config.IsActivated)
            return;
        Log.Info("TriggerNodeValidationSystem. Some of the nodes are of type <b>Trigger</b>, but "
            + (hasConfig ? "<b>TriggerNodeConfig</b> not activated" : "<b>TriggerNodeConfigAuthoring</b> doesn't exist in the subscene"));
        foreach (var node in nodes.ToArray())
        {
            // Pedestrian and traffic nodes keep their type in different components, so each is
            // checked for before it is written.
            if (Entities.Has<NodeSettingsComponent>(node))
                Entities.Write<NodeSettingsComponent>(node).NodeType = PedestrianNodeType.Default;
            if (Entities.Has<TrafficNodeSettingsComponent>(node))
                Entities.Write<TrafficNodeSettingsComponent>(node).TrafficNodeType = TrafficNodeType.Default;
        }
    }
}
