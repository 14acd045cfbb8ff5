namespace Streethaul.Content;

/// <summary>
/// Shows the model of a car's hull only within the distance at which the player sees cars. Over the last metres the model grows from
/// nothing, so that no car appears suddenly. The collider keeps its size.
/// </summary>
sealed class GrowsIntoSight : SceneComponent
{
    const float GrowingDistance = 30; // metres

    public Transform model = null!;

    /// <summary>Scale of the model, from 0 to 1. At 0 it isn't drawn at all.</summary>
    float size;

    /// <summary>In the pool, a hull's model is hidden. It is shown when the car comes near enough.</summary>
    protected override void Wake() => Hide();

    protected override void TurnedOff() => Hide();

    protected override void LateFrame()
    {
        var wanted = Host.Service<SimulatedAreaCentre>() is { } centre
            ? SizeAt(Vector3.Distance(centre.Transform.Position, Transform.Position), centre.sight)
            : 1;
        if (wanted == size)
            return;
        if (wanted == 0)
            Hide();
        else
        {
            model.LocalScale = new Vector3(wanted);
            if (size == 0)
                model.Object.SetActive(true);
            size = wanted;
        }
    }

    static float SizeAt(float distance, float sight) => Math.Clamp((sight - distance) / GrowingDistance, 0, 1);

    void Hide()
    {
        size = 0;
        model.Object.SetActive(false);
    }
}
