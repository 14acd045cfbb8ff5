namespace Streethaul.Ui;

public static class CanvasGroups
{
    /// <summary>Makes a group visible and usable, or neither.</summary>
    public static void SetVisible(this CanvasGroup group, bool visible)
    {
        group.Alpha = visible ? 1 : 0;
        group.Interactable = group.BlocksPointer = visible;
    }

    /// <summary>Shows only the group with this index, although the name says the opposite.</summary>
    public static void EnableAllBut(this CanvasGroup[] groups, int index)
    {
        for (var i = 0; i < groups.Length; i++)
            groups[i].SetVisible(i == index);
    }
}
