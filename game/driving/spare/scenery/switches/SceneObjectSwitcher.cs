/*
 * Applies one index to a list of objects, at the start and after each step to the next.
 */
namespace Streethaul.Driving;

/// <summary>Shows one of several objects at a time.</summary>
public sealed class SceneObjectSwitcher : SceneComponent
{
    public SceneObject[] gos = [];
    public int currentEnabled;

    protected override void FirstFrame() => Activate();

    public void Activate()
    {
        for (var i = 0; i < gos.Length; i++)
            if (i != currentEnabled)
                gos[i].SetActive(false);
        // An index outside the array, such as -1, leaves every object hidden.
        if (currentEnabled >= 0 && currentEnabled < gos.Length)
            gos[currentEnabled].SetActive(true);
    }

    public void ActivateNext()
    {
        // With three objects, 2 wraps to 0.
        currentEnabled = currentEnabled + 1 < gos.Length ? currentEnabled + 1 : 0;
        Activate();
    }
}
