namespace Streethaul.Driving;

/// <summary>Shows the picture of one camera rig after the other, beginning with the first.</summary>
public sealed class SwitchCameraPriority : SceneComponent
{
    public CameraRig[] cams = [];

    int camIndex;

    protected override void Wake() => SwitchPriority();

    /// <summary>Switches to the next rig. Rigs have no priorities here: the one that is enabled controls the picture.</summary>
    public void SwitchPriority()
    {
        if (cams.Length == 0)
            return;
        for (var i = 0; i < cams.Length; i++)
            cams[i].Enabled = i == camIndex;
        camIndex = (camIndex + 1) % cams.Length;
    }
}
