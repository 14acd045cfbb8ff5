using System.Collections;

namespace Streethaul.Driving;

/// <summary>Shows the parts of the truck that its current camera can see: the cab's interior, or the whole truck from outside.</summary>
public sealed class TruckVisualStateController : PlayerBehavior
{
    /// <summary>Seconds that the camera takes to get into the cab; the truck's outside stays visible until then.</summary>
    const float CockpitDelay = 0.1f;

    public List<SceneObject> interiorVisuals = [], backviewVisuals = [], orbitalviewVisuals = [];
    public Routine? swtichRoutine;

    public TruckVisualStateController() => playerBehavior = ePlayerBehaviors.VisualStateController;

    public override void Toggle(bool on)
    {
        isOn = on;
        SwitchVisualState(eTruckCameraMode.Cockpit);
    }

    public void SwitchVisualState(eTruckCameraMode cameraMode)
    {
        if (cameraMode == eTruckCameraMode.None)
            return;
        StopRoutine(swtichRoutine);
        swtichRoutine = StartRoutine(Switch(cameraMode));
    }

    IEnumerator Switch(eTruckCameraMode mode)
    {
        if (mode == eTruckCameraMode.Cockpit)
            yield return new WaitSeconds(CockpitDelay);
        // Objects that several views share must not flicker, so only the others are hidden.
        var shown = mode switch
        {
            eTruckCameraMode.Cockpit => interiorVisuals,
            eTruckCameraMode.Backview => backviewVisuals,
            _ => orbitalviewVisuals,
        };
        HideAllBut(interiorVisuals, shown);
        HideAllBut(backviewVisuals, shown);
        HideAllBut(orbitalviewVisuals, shown);
        foreach (var o in shown)
            o.SetActive(true);
        yield return null;
    }

    static void HideAllBut(List<SceneObject> objects, List<SceneObject> shown)
    {
        foreach (var o in objects)
            if (!shown.Contains(o))
                o.SetActive(false);
    }
}
