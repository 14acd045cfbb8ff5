namespace Streethaul.Ui;

/// <summary>Shows elements one after another, each when the one before is closed.</summary>
sealed class UISequences(GameUIOperations ui)
{
    public void Show(eUIType first, eUIType second) => ShowThen(first, () => ui.UI_ShowElement(second, false));
    public void Show(eUIType first, eUIType second, eUIType third) => ShowThen(first, () => Show(second, third));

    public void Show(Action? onSequenceEnd, eUIType[]? types)
    {
        if (types is null or [])
            onSequenceEnd?.Invoke();
        else
            UI_ShowSequenceStep(types, 0, onSequenceEnd);
    }

    void UI_ShowSequenceStep(eUIType[] types, int index, Action? onSequenceEnd) =>
        ShowThen(types[index], index == types.Length - 1 ? onSequenceEnd : () => UI_ShowSequenceStep(types, index + 1, onSequenceEnd));

    void ShowThen(eUIType type, Action? next)
    {
        ui.UI_ShowElement(type, false);
        ui.onUICloseAction.TryAdd(type, next);
    }
}
