using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Switches between the truck's cameras, of which at most one is on.</summary>
public sealed class TruckCameraFunctions : PlayerBehavior
{
    public enum eThirdPersonCameraZoomLevel
    {
        Normal,
        Far,
    }

    /// <summary>
    /// Indexed by camera mode. The last camera stands for <see cref="eTruckCameraMode.None"/>, and the player can't switch to it.
    /// </summary>
    public CameraRig[] cameras = [];
    public CameraRig? thirdPersonCameraFollow;
    public Vector3 normalThirdPersonCameraFollowOffset, farThirdPersonCameraFollowOffset;
    public int cameraIndex;
    public bool initialized;
    public eThirdPersonCameraZoomLevel currentThirdPersonCameraZoomLevel = eThirdPersonCameraZoomLevel.Normal;

    readonly eTruckCameraMode[] cameraModes =
    [
        eTruckCameraMode.Cockpit,
        eTruckCameraMode.Backview,
        eTruckCameraMode.Orbital,
        eTruckCameraMode.None
    ];

    public TruckCameraFunctions() => playerBehavior = ePlayerBehaviors.CameraFunctions;

    /// <summary>The instance of the running drive.</summary>
    public static TruckCameraFunctions? Instance => Host.Current?.Service<TruckCameraFunctions>();

    public override void Toggle(bool on)
    {
        isOn = on;
        Enabled = on;
        if (!on || initialized)
            return;
        initialized = true;
        Host.SetService(this);
        ActivateCamera(cameraIndex);
    }

    protected override void Removed()
    {
        if (Host.Service<TruckCameraFunctions>() == this)
            Host.SetService<TruckCameraFunctions>(null);
    }

    public eTruckCameraMode ActivateNextCamera()
    {
        var next = cameraIndex + 1;
        cameraIndex = next < cameras.Length - 1 ? next : 0;
        ActivateCamera(cameraIndex);
        return (eTruckCameraMode)cameraIndex;
    }

    public void ForceCameraMode(eTruckCameraMode mode)
    {
        cameraIndex = (int)mode;
        ActivateCamera(cameraIndex);
    }

    public eTruckCameraMode GetCurrentCameraMode() =>
        cameraIndex >= 0 && cameraIndex < cameraModes.Length ? cameraModes[cameraIndex] : eTruckCameraMode.Cockpit;

    void ActivateCamera(int index)
    {
        if (index < 0 || index >= cameraModes.Length)
            return;
        var isNone = index == (int)eTruckCameraMode.None;
        for (var i = 0; i < cameras.Length; i++)
            cameras[i].Enabled = i == index && !isNone;
        if (isNone)
            cameraIndex = cameras.Length - 1;
    }

    /// <summary>A truck with a trailer needs the camera farther away.</summary>
    public void SetThirdPersonCameraZoomLevel(eThirdPersonCameraZoomLevel zoomLevel)
    {
        if (currentThirdPersonCameraZoomLevel == zoomLevel)
            return;
        currentThirdPersonCameraZoomLevel = zoomLevel;
        if (thirdPersonCameraFollow is null)
            return;
        thirdPersonCameraFollow.FollowOffset =
            zoomLevel == eThirdPersonCameraZoomLevel.Normal ? normalThirdPersonCameraFollowOffset : farThirdPersonCameraFollowOffset;
    }
}
