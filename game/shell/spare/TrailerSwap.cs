using System.Collections;

namespace Streethaul.Shell;

/// <summary>Shows one group of objects at a time, such as a trailer with its parts, with a short pause between two groups.</summary>
public sealed class TrailerSwap : SceneComponent
{
    public sealed class TrailerGroup
    {
        public string name = "";
        public SceneObject?[] objects = [];
    }

    public TrailerGroup[] groups = [];

    /// <summary>Length of the pause, in seconds.</summary>
    public float delayBetweenGroups = 0.5f;
    public int activeGroupIndex = -1;
    Routine? cycleRoutine;

    protected override void FirstFrame() => SetActiveGroup(0);

    public void SetActiveGroup(int index)
    {
        activeGroupIndex = index;
        for (var i = 0; i < groups.Length; i++)
            Switch(groups[i], i == index);
    }

    public void SetAllGroupsActive(bool active)
    {
        foreach (var group in groups)
            Switch(group, active);
    }

    static void Switch(TrailerGroup group, bool active)
    {
        foreach (var o in group.objects)
            if (o.Exists())
                o.SetActive(active);
    }

    /// <summary>Shows the next group after the pause. A call during the pause starts the pause again.</summary>
    public void CycleGroup()
    {
        if (groups.Length == 0)
            return;
        cycleRoutine?.Stop();
        cycleRoutine = StartRoutine(ShowNext());
    }

    IEnumerator ShowNext()
    {
        SetAllGroupsActive(false);
        yield return new WaitSeconds(delayBetweenGroups);
        SetActiveGroup((activeGroupIndex + 1) % groups.Length);
        cycleRoutine = null;
    }
}
