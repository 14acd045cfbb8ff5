/*
 * Carries out the lamp switching that the base class derives from a light state, by activating or
 * deactivating one scene object per colour.
 */
namespace Streethaul.Sim.Roads;

/// <summary>Three lamps. Each is an object that is active while the lamp is on.</summary>
public class TrafficLightFrame : TrafficLightFrameBase
{
    public SceneObject? redLight;
    public SceneObject? yellowLight;
    public SceneObject? greenLight;

    public SceneObject? RedLight => redLight;
    public SceneObject? YellowLight => yellowLight;
    public SceneObject? GreenLight => greenLight;

    /// <summary>
    /// Without this object, the base class lights red alone for both Yellow and RedYellow.
    /// </summary>
    public override bool HasYellowLight => yellowLight.Exists();

    /// <summary>
    /// A colour whose field is null is skipped, so a frame may lack lamps.
    /// </summary>
    public override void SwitchLight(LightColor lightColor, bool isOn) => GetLightObject(lightColor)?.SetActive(isOn);

    public SceneObject? GetLightObject(LightColor lightColor) => lightColor switch
    {
        LightColor.Red => redLight,
        LightColor.Yellow => yellowLight,
        LightColor.Green => greenLight,
        _ => null,
    };
}
