/*
 * Completes the light entities of each junction from the LightCrossroadBakingData that
 * TrafficLightCrossroadBaker stored. For each light it resolves the entity, adds the runtime
 * components, hands cycle and ids to RuntimeRoadManagerBase, and sets the first state. It runs
 * after the section conversion, because streamed lights take their section from the junction's
 * SegmentComponent.
 */
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Sim.Roads;

/// <summary>Sets the ids and cycles of all junctions' lights.</summary>
[RunsAfter<TrafficSectionConversionSystem>]
public sealed class TrafficLightConversionSystem : BakingSystem
{
    Query crossroads = null!;

    protected override void OnCreate()
    {
        crossroads = Entities.Query().All<LightCrossroadBakingData>();
        RunsOnlyWith(crossroads);
    }

    protected override void OnUpdate()
    {
        var scene = new RoadScene(Entities);
        var crossroadIndex = 0;
        foreach (var crossroad in crossroads.ToArray())
        {
            var lights = Entities.Read<LightCrossroadBakingData>(crossroad);
            foreach (var light in lights.LightHandlerEntities)
            {
                // The baker stored a reference to the authored light, but the light's components
                // are on an additional entity, so the reference has to be resolved first.
                var handler = Entities.GetEntity(light.Entity);
                Entities.Add(handler, ComponentType.Of<LightHandlerInitTag>(), ComponentType.Of<LightHandlerStateUpdateTag>(),
                    ComponentType.Of<LightHandlerID>(), ComponentType.Of<DynamicBuffer<LightHandlerStateElement>>());
                RuntimeRoadManagerBase.SetLightSettings(
                    Entities,
                    handler,
                    light.LightStates,
                    crossroadIndex,
                    lights.UniqueID,
                    light.HandlerIndex);
                Entities.Write<LightHandlerComponent>(handler).State = LightState.Green;
                // If a junction is divided into parts, its lights are in section 0, where all parts find them.
                if (scene.IsStreamed && Entities.TryRead(crossroad, out SegmentComponent segment))
                    Entities.Add(handler, new SceneSection(scene.Id, segment.SectionIndex));
            }
            // Lights of one junction share an index: 0 for the first junction, 1 for the second. A
            // junction whose light list is empty still uses one up.
            crossroadIndex++;
        }
    }
}
