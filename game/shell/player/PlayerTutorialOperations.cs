namespace Streethaul.Shell;

/// <summary>The steps of the tutorial, in their order.</summary>
public enum eTutorialStep
{
    GameStarted = 0,
    TestingIntroSeen = 1,
    QualityMessageSeen = 2,
    NewCareerStarted = 10,
    SeeAvailableJobs = 20,
    SelectAvailableJob = 21,
    DriveFirstMission = 30,
    FirstMissionStarted = 31,
    FirstMissionThrottleDown = 32,
    FirstMissionComplete = 33,
    FirstCompanyLevelUp = 40,
    PowerWashing_Garage_1 = 50,
    PowerWashing_Garage_2 = 51,
    PowerWashing_Garage_3 = 52,
    PowerWashing_Garage_4 = 53,
    PowerWashing_Garage_5 = 54,
    PaintChange_1 = 80,
    PaintChange_2 = 81,
    LocationChange_1 = 150,
    LocationChange_2 = 151,
    LocationChange_3 = 152,
    LocationChange_4 = 153,
    Finished = 999,
    Count = 1000,
}

/// <summary>Keeps track of the current step of the tutorial. It moves on when the player does what the step asks for.</summary>
public sealed class PlayerTutorialOperations(Player player)
{
    static readonly eTutorialStep[] order = Enum.GetValues<eTutorialStep>();

    /// <summary>For each step's number, the action that runs when the step is completed.</summary>
    public readonly Action?[] onTutorialStepCompleteAction = new Action?[(int)eTutorialStep.Count];

    eTutorialStep Current
    {
        get => player.tutorialData.currentTutorialStep;
        set => player.tutorialData.currentTutorialStep = value;
    }

    public void UpdateTutorialLists()
    {
        // The hint after the first level says that the truck is dirty, so it must be.
        When(eTutorialStep.FirstMissionComplete, MakeTruckDirty);
        When(eTutorialStep.PowerWashing_Garage_1, MakeTruckDirty);
        When(eTutorialStep.PowerWashing_Garage_2, () => Game.Instance.Alert(Game_Static.CLEAN_TO_FINISH_TUTORIAL_MESSAGE));
        When(eTutorialStep.PowerWashing_Garage_4, () => Game.Instance.Alert(Game_Static.SPOTLESS_PAINT_TUTORIAL_MESSAGE));
        When(eTutorialStep.LocationChange_4, () => Game.Instance.uiOperations.UI_ShowElement(eUIType.TutorialCompleteOutro, false));
    }

    void MakeTruckDirty() => player.Trucks.Truck_SetActiveTruckWear(1);

    void When(eTutorialStep completed, Action action) => onTutorialStepCompleteAction[(int)completed] = action;

    /// <summary>Completes a step. Does nothing if it isn't the current one.</summary>
    public void Tutorial_MarkStepAsComplete(eTutorialStep step)
    {
        if (step != Current || step is < 0 or >= eTutorialStep.Finished)
            return;
        Current = order[Array.IndexOf(order, step) + 1];
        onTutorialStepCompleteAction[(int)step]?.Invoke();
        if (Current == eTutorialStep.Finished)
            Game.Instance.loggingOperations.LogEvent(ePlayerEvent.TutorialFinished);
    }

    public bool Tutorial_CompleteIfCurrent(eTutorialStep step)
    {
        if (!Tutorial_IsStepCurrent(step))
            return false;
        Tutorial_MarkStepAsComplete(step);
        return true;
    }

    public bool CompleteIfCurrentStepAndDisableObject(SceneObject hint, eTutorialStep step)
    {
        if (!Tutorial_CompleteIfCurrent(step))
            return false;
        hint.SetActive(!Tutorial_IsStepComplete(step));
        return true;
    }

    public void ToggleObjectOnStep(SceneObject hint, eTutorialStep step) => hint.SetActive(Tutorial_IsStepCurrent(step));

    public void Tutorial_ForceCompleteStep(eTutorialStep step)
    {
        if (step is < 0 or >= eTutorialStep.Finished || !Enum.IsDefined(step))
            return;
        Current = step;
        Tutorial_MarkStepAsComplete(step);
    }

    /// <summary>Completes all steps from the current one to the one before the target, with their actions.</summary>
    public void Tutorial_ForceCompleteUntilStep(eTutorialStep target)
    {
        if (target is < 0 or > eTutorialStep.Finished)
            target = eTutorialStep.Finished;
        while (Current < target)
            Tutorial_MarkStepAsComplete(Current);
    }

    public void Tutorial_ResetTutorial() => Current = eTutorialStep.NewCareerStarted;

    public bool Tutorial_IsTutorialComplete() => Current == eTutorialStep.Finished;
    public bool Tutorial_IsStepComplete(eTutorialStep step) => step < Current;
    public bool Tutorial_IsStepReached(eTutorialStep step) => Current >= step;
    public bool Tutorial_IsStepCurrent(eTutorialStep step) => Current == step;

    public static ePlayerEvent Tutorial_GetPlayerEvent(eTutorialStep step) => step == eTutorialStep.Finished
        ? ePlayerEvent.TutorialFinished
        : throw new ArgumentOutOfRangeException(nameof(step), step, "Tutorial step has no player event.");
}
