namespace Streethaul.Ui;

/// <summary>The tags beside widgets that lead a new player through the game.</summary>
static class TutorialHint
{
    static PlayerTutorialOperations Tutorial => Game.Instance.Player.TutorialOperations;

    /// <summary>When the step is the current one: completes and logs it, and hides its tag.</summary>
    public static bool Complete(eTutorialStep step, RectTransform? tag = null)
    {
        if (!Tutorial.Tutorial_CompleteIfCurrent(step))
            return false;
        tag?.Object.SetActive(false);
        Game.Instance.loggingOperations.LogEvent(Enum.Parse<ePlayerEvent>("Tutorial_" + step));
        return true;
    }

    /// <summary>The tag is there only while its step is the current one.</summary>
    public static void ShowOn(eTutorialStep step, RectTransform tag) => Tutorial.ToggleObjectOnStep(tag.Object, step);
}
