/*
 * Chains elements through onUICloseAction: each step requests one element and registers the next
 * step as the action for closing its type, so closing it by type moves the sequence on.
 */
namespace Streethaul.Ui;

/// <summary>Shows several elements one after another. Each is shown when the one before it was closed.</summary>
sealed class UISequences(GameUIOperations ui)
{
    public void Show(eUIType first, eUIType second) => ShowOne(first, () => ui.UI_ShowElement(second, false));
    public void Show(eUIType first, eUIType second, eUIType third) => ShowOne(first, () => Show(second, third));

    public void Show(Action? onSequenceEnd, eUIType[]? types)
    {
        if (types is null or [])
            onSequenceEnd?.Invoke();
        else
            UI_ShowSequenceStep(types, 0, onSequenceEnd);
    }

    /// <summary>
    /// With three types, index 2 equals Length - 1, so closing that element runs onSequenceEnd.
    /// </summary>
    void UI_ShowSequenceStep(eUIType[] types, int index, Action? onSequenceEnd) =>
        ShowOne(types[index], index == types.Length - 1 ? onSequenceEnd : () => UI_ShowSequenceStep(types, index + 1, onSequenceEnd));

    void ShowOne(eUIType type, Action? next)
    {
        ui.UI_ShowElement(type, false);
        ui.onUICloseAction.TryAdd(type, next);
    }
}
