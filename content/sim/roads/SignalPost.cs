using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>A traffic light post. It shows the lights that cars obey at its junction. If there are none, its amber lamp blinks.</summary>
sealed class SignalPost : SceneComponent
{
    public MeshRenderer blinking = null!;

    /// <summary>Created only for posts that show lights, because few do.</summary>
    TrafficLightFrame? lamps;

    /// <summary>Id of the light that the post shows, or 0 for none.</summary>
    public int Light { get; private set; }

    protected override void TurnedOn() => Host.Service<SignalLights>()?.Add(this);

    protected override void TurnedOff() => Host.Service<SignalLights>()?.Remove(this);

    public void Show(int light, TrafficLightHybridService lights)
    {
        if (light == Light)
            return;
        if (Light != 0)
            lights.RemoveListener(lamps!, Light);
        Light = light;
        blinking.IsVisible = light == 0;
        if (light != 0)
            lights.AddListener(lamps ??= AddLamps(), light);
        lamps!.UpdateState(light == 0 ? LightState.Uninitialized : lights.GetLightState(light));
    }

    TrafficLightFrame AddLamps() => Object.Add<TrafficLightFrame>(f =>
    {
        f.redLight = Lamp(TrafficLightModel.Red);
        f.yellowLight = Lamp(TrafficLightModel.Amber);
        f.greenLight = Lamp(TrafficLightModel.Green);
    });

    SceneObject Lamp(Mesh mesh)
    {
        var lamp = Parts.AddShadowless(Object, mesh, TruckMaterials.Lamp);
        lamp.SetActive(false);
        return lamp;
    }
}
