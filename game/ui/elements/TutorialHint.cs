namespace Streethaul.Ui;

/// <summary>The hints beside widgets that guide a new player through the game.</summary>
static class TutorialHint
{
    static PlayerTutorialOperations Tutorial => Game.Instance.Player.TutorialOperations;

    /// <summary>Completes and logs a step, and hides its hint. Does nothing if the step isn't the current one.</summary>
    public static bool Complete(eTutorialStep step, RectTransform? tag = null)
    {
        if (!Tutorial.Tutorial_CompleteIfCurrent(step))
            return false;
        tag?.Object.SetActive(false);
        Game.Instance.loggingOperations.LogEvent(Enum.Parse<ePlayerEvent>("Tutorial_" + step));
        return true;
    }

    /// <summary>Shows the hint only while its step is the current one.</summary>
    public static void ShowOn(eTutorialStep step, RectTransform tag) => Tutorial.ToggleObjectOnStep(tag.Object, step);
}
