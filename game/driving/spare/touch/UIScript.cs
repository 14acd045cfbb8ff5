/*
 * Two independent flags choose the controls and the camera; each switch method flips its flag and
 * shows one object of a pair while hiding the other.
 */
namespace Streethaul.Driving;

/// <summary>Switches between the simple controls with two pedals and the full set, and between two cameras.</summary>
public sealed class UIScript : SceneComponent
{
    public bool useSimpleControlls = true, useFirstPerson = true;
    public SceneObject? simpleControlls, advanceControlls, firstPersonCamera, thirdPersonCamera;
    public PalloweCarController carController = null!;
    public InputActions playerInput = null!;
    public InputActionSet? actionsSimple, actionsAdvanced;

    /// <summary>
    /// Sets only the car's mode and the action set, so the objects' initial visibility has to match
    /// the flags already.
    /// </summary>
    protected override void FirstFrame() => Apply();

    void Apply()
    {
        carController.UseSimpleControlls = useSimpleControlls;
        playerInput.Set = useSimpleControlls ? actionsSimple : actionsAdvanced;
    }

    public void SwitchControlls()
    {
        useSimpleControlls = !useSimpleControlls;
        simpleControlls?.SetActive(useSimpleControlls);
        advanceControlls?.SetActive(!useSimpleControlls);
        Apply();
    }

    public void SwitchCamera()
    {
        useFirstPerson = !useFirstPerson;
        firstPersonCamera?.SetActive(useFirstPerson);
        thirdPersonCamera?.SetActive(!useFirstPerson);
    }

    public void Restart()
    {
        // Without an active scene there is no name to load, so nothing happens.
        if (Host.ActiveScene is { } scene)
            Host.StartLoad(scene.Name);
    }
}
