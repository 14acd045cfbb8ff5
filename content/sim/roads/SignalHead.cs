using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>Three lamps on a post, which face its +z. They show one of the lights that cars obey, or none.</summary>
sealed class SignalHead : TrafficLightFrame
{
    /// <summary>Id of the light, or 0 for none.</summary>
    int shown;

    public static SignalHead AddTo(SceneObject o) => o.Add<SignalHead>(head =>
    {
        head.redLight = AddLamp(o, TrafficLightModel.Red);
        head.yellowLight = AddLamp(o, TrafficLightModel.Amber);
        head.greenLight = AddLamp(o, TrafficLightModel.Green);
    });

    static SceneObject AddLamp(SceneObject o, Mesh mesh)
    {
        var lamp = Parts.AddShadowless(o, mesh, TruckMaterials.Lamp);
        lamp.SetActive(false);
        return lamp;
    }

    public void Show(int light, TrafficLightHybridService lights)
    {
        if (light == shown)
            return;
        lights.RemoveListener(this, shown);
        shown = light;
        lights.AddListener(this, light);
        UpdateState(lights.GetLightState(light));
    }
}
