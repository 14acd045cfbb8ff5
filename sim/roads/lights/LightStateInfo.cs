namespace Streethaul.Sim.Roads;

/// <summary>One step of a light's cycle. Duration in seconds.</summary>
public record struct LightStateInfo(LightState LightState, float Duration);

/// <summary>Shows what a traffic light says.</summary>
public interface ITrafficLightListener
{
    void UpdateState(LightState lightState);
}
