namespace Streethaul.Ui;

/// <summary>Tells whoever presses the throttle that the engine is off, until it runs.</summary>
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
