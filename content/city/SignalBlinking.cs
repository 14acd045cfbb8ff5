namespace Streethaul.Content;

/// <summary>Blinks the amber lamps of all traffic lights together. On the map's streets no car has to wait at a light.</summary>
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
