namespace Dravelin;

/// <summary>One lamp of a traffic light. At least one of its parts must be set.</summary>
/// <param name="Halo">Shown around the lamp while it is on.</param>
/// <param name="Light">Lights up the surroundings of the lamp.</param>
public readonly record struct TrafficLamp(MeshRenderer? Renderer = null, SceneObject? Halo = null, MeshRenderer? Light = null)
{
    public bool IsComplete => Renderer is not null || Halo is not null || Light is not null;

    public void Show(bool isOn, Material? on, Material? off)
    {
        Halo?.SetActive(isOn);
        if (Renderer is not null)
            Renderer.Material = isOn ? on : off;
        if (Light is not null)
            Light.IsVisible = isOn;
    }
}

/// <summary>A traffic light whose lamps change their material and show a halo.</summary>
public class HaloTrafficLight : TrafficLightBase
{
    public TrafficLamp Red, Yellow, Green;
    public Material? LightsOnMat, LightsOffMat;
    public bool mInitialized;

    protected override void Wake()
    {
        mInitialized = Red.IsComplete && Yellow.IsComplete && Green.IsComplete;
        if (!mInitialized)
            Log.Error($"Some variables haven't been assigned correctly for {GetType().Name} script. ({Object.Name})");
    }

    public override void OnLightStateChanged(bool redLight, bool yellowLight, bool greenLight)
    {
        if (!mInitialized)
            return;
        Red.Show(redLight, LightsOnMat, LightsOffMat);
        Yellow.Show(yellowLight, LightsOnMat, LightsOffMat);
        Green.Show(greenLight, LightsOnMat, LightsOffMat);
    }
}

/// <summary>The same as its base, under the name for traffic lights whose lamps also have a <see cref="TrafficLamp.Light"/>.</summary>
public sealed class RealTrafficLight : HaloTrafficLight;
