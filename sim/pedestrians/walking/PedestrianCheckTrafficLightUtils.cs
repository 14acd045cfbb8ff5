using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Makes pedestrians wait before they cross a road.</summary>
public static class PedestrianCheckTrafficLightUtils
{
    /// <summary>Stores the lights at both ends of the new walkway, and requests walking, waiting or crossing.</summary>
    public static void Process(EntityManager entities, ref DestinationComponent destination, ref NextStateComponent next)
    {
        entities.TryRead(destination.PreviuosDestinationNode, out NodeLightSettingsComponent from);
        entities.TryRead(destination.DestinationNode, out NodeLightSettingsComponent to);
        destination.DestinationLightEntity = to.LightEntity;
        destination.PreviousLightEntity = from.LightEntity;
        next.TryToSetNextState(GetState(entities, from, to), ref destination);
    }

    /// <summary>Returns the state for walking from one end of a crosswalk to the other, or for ordinary walking.</summary>
    public static ActionState GetCrossingState(EntityManager entities, in DestinationComponent destination)
    {
        var isCrossing = entities.TryRead(destination.DestinationNode, out NodeLightSettingsComponent to)
            && entities.TryRead(destination.PreviuosDestinationNode, out NodeLightSettingsComponent from)
            && to.CrosswalkIndex != -1 && to.CrosswalkIndex == from.CrosswalkIndex;
        return isCrossing ? ActionState.CrossingTheRoad : ActionState.MovingToNextTargetPoint;
    }

    /// <summary>
    /// Pedestrians also stop where no light is. Whether they may really set out, also at green, is decided by
    /// <see cref="PedestrianCrosswalkSystem"/>.
    /// </summary>
    static ActionState GetState(EntityManager entities, in NodeLightSettingsComponent from, in NodeLightSettingsComponent to)
    {
        if (!from.IsCrosswalk(to))
            return ActionState.MovingToNextTargetPoint;
        return entities.TryRead(from.LightEntity, out LightHandlerComponent light) && light.State == LightState.Green
            ? ActionState.CrossingTheRoad
            : ActionState.WaitForGreenLight;
    }
}
