namespace Streethaul.Content;

/// <summary>Blinks the amber lamps of the traffic lights that no car obeys, all together.</summary>
public sealed class SignalBlinking : SceneComponent
{
    const double Period = 1.2;

    bool isOn;

    protected override void EachFrame()
    {
        var shouldBeOn = Host.Time.Now % Period < Period / 2;
        if (shouldBeOn == isOn)
            return;
        isOn = shouldBeOn;
        CityMaterials.Signal.SetFloat("_Glow", isOn ? 1 : 0);
    }
}
