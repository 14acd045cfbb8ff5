namespace Streethaul.Ui;

/// <summary>Shows a hint when the throttle is pressed while the engine is off. The hint stays until the engine runs.</summary>
sealed class EngineHint(SceneObject tag)
{
    public void Update(PalloweCarController? truck)
    {
        if (truck is not { isStarted: false })
            tag.SetActive(false);
        else if (truck.currentAccelerationValue > 0)
            tag.SetActive(true);
    }
}
