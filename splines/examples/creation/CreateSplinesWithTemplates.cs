namespace Streethaul.Splines.Examples;

/// <summary>An example that creates a row of splines from a template. Every second one is turned by 180 degrees.</summary>
public sealed class CreateSplinesWithTemplates : SceneComponent
{
    const float firstZ = -50;

    public Template template = null!;

    /// <summary>The index of the last copy; the first one is 0.</summary>
    public int amount;

    /// <summary>Time between two copies in seconds.</summary>
    public float spawnDelay;
    public float distanceBetween;

    float timer;
    int i;

    protected override void EachFrame()
    {
        if (i > amount)
            return;
        if (timer > spawnDelay)
        {
            timer = 0;
            Object.Scene.Create(template).Transform.Place(new(0, 0, distanceBetween * i + firstZ), Rotations.Yaw(i % 2 == 0 ? 180 : 0));
            i++;
        }
        timer += Host.Time.Delta;
    }
}
