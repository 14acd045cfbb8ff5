namespace Streethaul.Driving;

/// <summary>Hides its object until something shows it.</summary>
public sealed class DisableOnAwake : SceneComponent
{
    protected override void Wake() => Object.SetActive(false);
}
