using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Sim.Roads;

/// <summary>Gives the lights of every crossroad their ids and cycles.</summary>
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
        int crossroadIndex = 0;
        foreach (Entity crossroad in crossroads.ToArray())
        {
            var lights = Entities.Read<LightCrossroadBakingData>(crossroad);
            foreach (var light in lights.LightHandlerEntities)
            {
                Entity handler = Entities.GetEntity(light.Entity);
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
                // A crossroad that is cut into parts has its lights where all of them find them: in section 0.
                if (scene.IsStreamed && Entities.TryRead(crossroad, out SegmentComponent segment))
                    Entities.Add(handler, new SceneSection(scene.Id, segment.SectionIndex));
            }
            crossroadIndex++;
        }
    }
}
