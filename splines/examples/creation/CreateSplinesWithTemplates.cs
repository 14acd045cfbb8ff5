namespace Streethaul.Splines.Examples;

/// <summary>Puts up copies of a template that holds a spline, one after another in a row; every second one is turned round.</summary>
public sealed class CreateSplinesWithTemplates : SceneComponent
{
    const float firstZ = -50;

    public Template template = null!;

    /// <summary>The number of the last copy, counted from 0.</summary>
    public int amount;

    /// <summary>Seconds.</summary>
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
