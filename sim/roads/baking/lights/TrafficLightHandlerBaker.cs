namespace Streethaul.Sim.Roads;

/// <summary>Turns a light group into the entity that cars and pedestrians obey.</summary>
public sealed class TrafficLightHandlerBaker : Baker<TrafficLightHandler>
{
    protected override void Bake(TrafficLightHandler light)
    {
        var entity = this.CreateAdditionalEntityWithBakerRef(light.Object);
        AddComponent(entity, new LightHandlerComponent { CrossRoadIndex = -1 });
        AddComponent(
            entity,
            new TrafficLightHandlerBakingData { CrossroadEntity = GetEntity(light.TrafficLightCrossroad, TransformUse.None) });
    }
}
