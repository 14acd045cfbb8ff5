namespace Streethaul.Content;

/// <summary>
/// On a car's hull: draws its model only as far as the player is meant to see cars, and has it grow from
/// nothing over the last metres, so that none pops up. What one can run into keeps its size.
/// </summary>
sealed class GrowsIntoSight : SceneComponent
{
    const float GrowingDistance = 30; // metres

    public Transform model = null!;

    /// <summary>0 to 1; 0 isn't drawn at all.</summary>
    float size;

    /// <summary>A hull waits in its pool without its model, and gets it when it has come into sight.</summary>
    protected override void Wake() => Hide();

    protected override void TurnedOff() => Hide();

    protected override void LateFrame()
    {
        var wanted = Host.Service<CityCentre>() is { } centre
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
