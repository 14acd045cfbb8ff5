using System.Numerics;

namespace Streethaul.Shell;

/// <summary>
/// Takes the dirt off the truck where the water hits it: rays from the camera through the washing area find places on the
/// truck, and a soft brush lowers the dirt in its wear mask there.
/// </summary>
public sealed class PowerWashOperation : SceneComponent
{
    const int cleanRatioUpdateFrequency = 15;
    const float BlendSeconds = 1;
    static readonly PropertyId wear = Game_Static.SHADER_PROPERTY_WEAR, maskBlend = Game_Static.SHADER_PROPERTY_WEARMASKBLEND;

    public int washingFramesSkip = 5;
    public float successCleanRatio = 0.8f, raycastDistance = 15;

    /// <summary>The part of the screen that the water reaches; without one a stripe in the middle.</summary>
    public RectTransform? washingArea;
    public Camera? garageCamera;
    public Transform? hoseObject;
    public SceneObject? particleTransform;

    /// <summary>What is washed, and the material whose wear mask says where it is dirty.</summary>
    public SprayedMesh? truckSurface;
    public Material? truckMaterial;
    public WearMask? wearTexture;

    /// <summary>Has no mask: it clears evenly as the truck gets clean.</summary>
    public Material? truckWindowMaterial;

    public event Action? onSuccessCleanRatioReached;

    public static event Action onPowerWashComplete
    {
        add => PowerWashEvents.Current.Complete += value;
        remove => PowerWashEvents.Current.Complete -= value;
    }

    /// <summary>Raised with the clean share of the truck, 0 to 1.</summary>
    public static event Action<float> onPowerWashCleanRatioUpdate
    {
        add => PowerWashEvents.Current.CleanRatio += value;
        remove => PowerWashEvents.Current.CleanRatio -= value;
    }

    readonly SprayRays rays = new();
    int washingFramesCounter, cleanRatioUpdateCounter;
    float truckStartingWear;
    bool debugOn;

    public bool powerWashActive { get; private set; }
    public float cleanRatio { get; private set; } = 1;

    static PlayerTruckOperations Trucks => Game.Instance.Player.Trucks;

    /// <summary>The renderer keeps its copy, and so the mask itself, until it hears that nobody needs it.</summary>
    protected override void Removed() => wearTexture?.Texture.Destroy();

    public void ActivateOperation()
    {
        truckStartingWear = Trucks.Truck_GetActiveTruckWear();
        wearTexture?.Begin(truckStartingWear);
        ReadCleanRatio();
        ReportCleanRatio();
        truckMaterial?.SetFloat(maskBlend, 0);
    }

    void ReadCleanRatio() => cleanRatio = wearTexture?.CleanRatio ?? 1 - truckStartingWear;
    void ReportCleanRatio() => PowerWashEvents.Current.CleanRatio?.Invoke(cleanRatio);

    public void ToggleOperationOn()
    {
        powerWashActive = true;
        AudioManager.Instance.PlayTrack(eAudioTrack.WaterSpray, hoseObject, 0.2f);
        particleTransform?.SetActive(true);
    }

    public void ToggleOperationOff()
    {
        powerWashActive = false;
        AudioManager.Instance.StopTrack(eAudioTrack.WaterSpray, 0.2f);
        particleTransform?.SetActive(false);
        if (cleanRatio >= successCleanRatio && truckStartingWear > 0)
            onSuccessCleanRatioReached?.Invoke();
    }

    protected override void EachFrame()
    {
        if (!powerWashActive)
            return;
        // A long frame counts as several, or a slow machine would have to wash for minutes.
        var frames = Math.Max(1, (int)MathF.Round(Host.Time.Delta * 60));
        if ((washingFramesCounter += frames) > washingFramesSkip)
        {
            washingFramesCounter = 0;
            Wash();
        }
        if ((cleanRatioUpdateCounter += frames) <= cleanRatioUpdateFrequency)
            return;
        cleanRatioUpdateCounter = 0;
        ReportCleanRatio();
    }

    void Wash()
    {
        if (wearTexture is not { } mask || truckSurface is not { } surface || (garageCamera ?? Camera.Main) is not { } camera)
            return;
        foreach (var ray in rays.Through(washingArea, camera))
        {
            if (debugOn)
                DebugDraw.Line(ray.At(1), ray.At(raycastDistance), Color.White);
            if (surface.Hit(ray, raycastDistance, out var place))
                mask.Brush(place);
        }
        mask.Upload();
        ReadCleanRatio();
        truckWindowMaterial?.SetFloat(wear, 1 - cleanRatio);
    }

    /// <summary>A truck that is clean enough becomes spotless; otherwise the dirt comes back.</summary>
    public void EndOperation()
    {
        ToggleOperationOff();
        if (truckWindowMaterial is { } window)
            Host.Tweens.Value(
                this,
                1 - cleanRatio,
                cleanRatio >= successCleanRatio ? 0 : truckStartingWear,
                BlendSeconds,
                v => window.SetFloat(wear, v));
        if (cleanRatio >= successCleanRatio)
            KeepClean();
        else
            Host.Tweens.Value(this, 0, 1, BlendSeconds, v => truckMaterial?.SetFloat(maskBlend, v)).OnComplete(() => wearTexture?.Reset());
    }

    /// <summary>The truck counts as clean at once, so that quitting while the dirt fades loses nothing.</summary>
    void KeepClean()
    {
        Trucks.Truck_SetActiveTruckWear(0);
        Game.Instance.SaveAfterFrame();
        truckMaterial?.SetFloat(wear, truckStartingWear);
        Host.Tweens.Value(this, truckStartingWear, 0, BlendSeconds, v => truckMaterial?.SetFloat(wear, v)).OnComplete(() =>
        {
            wearTexture?.Reset();
            // The truck's page is open again by now.
            Game.Instance.uiOperations.RefreshActiveUI();
        });
        if (truckStartingWear > 0)
            PowerWashEvents.Current.Complete?.Invoke();
    }

    // ---- for trying it out ----

    public void ResetWear() => SetWear(1);
    public void SetHalfWear() => SetWear(0.5f);

    /// <summary>Shows the rays of every pass as debug lines.</summary>
    public void DebugVisualize() => debugOn = DebugDraw.IsOn = true;
    public void ClearDebug() => debugOn = false;

    void SetWear(float value)
    {
        wearTexture?.Reset();
        Trucks.Truck_SetActiveTruckWear(value);
    }
}

/// <summary>Kept by the host, so that the wash screen may listen before the garage is loaded.</summary>
sealed class PowerWashEvents
{
    public Action? Complete;
    public Action<float>? CleanRatio;

    public static PowerWashEvents Current
    {
        get
        {
            var host = Host.Current ?? throw new InvalidOperationException("No game is running.");
            if (host.Service<PowerWashEvents>() is not { } events)
                host.SetService(events = new PowerWashEvents());
            return events;
        }
    }
}
