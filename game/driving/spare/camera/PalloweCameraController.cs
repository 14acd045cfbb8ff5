namespace Streethaul.Driving;

public enum CameraViews
{
    cockpit,
    close,
    far,
    locked,
    wheel,
}

/// <summary>Switches through a list of camera objects, of which one is active at a time.</summary>
public sealed class PalloweCameraController : SceneComponent
{
    public CameraViews currentCameraView = CameraViews.cockpit;
    public SceneObject[] cameras = [];

    public void OnSwitchCamera()
    {
        if (cameras.Length == 0)
            return;
        currentCameraView = (CameraViews)(((int)currentCameraView + 1) % cameras.Length);
        SetCameraView((int)currentCameraView);
    }

    public void SetCameraView(int index)
    {
        for (var i = 0; i < cameras.Length; i++)
            cameras[i].SetActive(i == index);
    }
}
