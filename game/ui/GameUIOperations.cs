/*
 * Holds the game it is constructed with and hands it out through Instance; calls to show, close or
 * refresh screens change nothing here.
 */
namespace Streethaul.Ui;

/// <summary>Shows and closes the game's screens.</summary>
public sealed class GameUIOperations(Game game)
{
    public Game Instance => game;

    public void Initialize() { }

    public void LoadDefaultUIElements() { }

    public void Update(float seconds) { }

    public void UI_ShowElement(eUIType ElementType, bool StackIt) { }

    public void UI_CloseElement(eUIType ElementType, Action? OnClosed = null) { }

    public void RefreshActiveUI() { }
}
