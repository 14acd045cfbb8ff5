namespace Streethaul.Content;

/// <summary>Amber on and off at all traffic lights at once: nobody has to wait at them yet.</summary>
public sealed class SignalsBlink : SceneComponent
{
    const double Period = 1.2;

    bool isOn;

    protected override void EachFrame()
    {
        var wanted = Host.Time.Now % Period < Period / 2;
        if (wanted == isOn)
            return;
        isOn = wanted;
        CityMaterials.Signal.SetFloat("_Glow", isOn ? 1 : 0);
    }
}
