namespace Streethaul.Sim.Roads;

/// <summary>One step of a light's cycle. The duration is in seconds.</summary>
public record struct LightStateInfo(LightState LightState, float Duration);

/// <summary>Shows the state of a traffic light.</summary>
public interface ITrafficLightListener
{
    void UpdateState(LightState lightState);
}
