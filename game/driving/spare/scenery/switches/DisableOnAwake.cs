namespace Streethaul.Driving;

/// <summary>Hides its object when the scene is loaded. Something else must show it.</summary>
public sealed class DisableOnAwake : SceneComponent
{
    protected override void Wake() => Object.SetActive(false);
}
