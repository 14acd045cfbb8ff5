using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>A group of roads beside the grid. A button adds it to the city and removes it.</summary>
public sealed class RuntimeRoadChunkTile : SceneComponent
{
    public WorldInteractView worldButton = null!;
    public RuntimeSegment runtimeSegment = null!;
    public SceneObject meshParent = null!;

    bool isActive;

    /// <summary>Raised when the roads were added to the city, or removed from it.</summary>
    public event Action? Switched;

    protected override void Wake() => worldButton.SetWorldButton(Transform.Position, SwitchState, "On");

    public void SwitchState()
    {
        isActive = !isActive;
        SwitchActive(isActive);
        worldButton.SetText(isActive ? "Off" : "On");
        Switched?.Invoke();
    }

    public void SwitchActive(bool active)
    {
        meshParent.SetActive(active);
        if (active)
            runtimeSegment.PlaceSegment();
        else
            runtimeSegment.RemoveSegment();
    }
}
