namespace Streethaul.Sim.Roads;

/// <summary>Enabled on a node when a vehicle there asks for green.</summary>
public struct LightTriggerEnabledTag;

/// <summary>The vehicle that asks.</summary>
public struct LightTriggerBinding
{
    public Entity TriggerEntity;
}
