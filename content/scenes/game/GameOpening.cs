/*
 * Loads the garage scene at the first frame, hides the loading screen and then, depending on
 * StopsAt, goes on by itself. Title ends there, Garage closes the intro, and Road also starts the
 * first playable job and waits for the drive. IsOver turns true only when the chosen point is
 * reached, so others can poll it.
 */
using System.Collections;

namespace Streethaul.Content;

/// <summary>Loads the garage beside the <see cref="ShellScene"/>. Can skip the title, or start the first job at once.</summary>
public sealed class GameOpening : SceneComponent
{
    public enum Stop
    {
        Title,
        Garage,
        Road,
    }

    /// <summary>
    /// Must be set before the first frame, which decides by it whether to skip the title. Left
    /// alone, it is Title, the enum's zero value.
    /// </summary>
    public Stop StopsAt;

    /// <summary>Whether the game has reached the point that <see cref="StopsAt"/> names.</summary>
    public bool IsOver { get; private set; }

    protected override void Wake() => Host.SetService(this);

    protected override void FirstFrame()
    {
        Host.SetActiveScene(Host.Load(GameScene.Garage.ToString(), additive: true));
        if (UILoadingScreen.Instance is { } cover)
            cover.StartRoutine(cover.HideLoading());
        IsOver = StopsAt == Stop.Title;
        if (!IsOver)
            StartRoutine(SkipTitle());
    }

    IEnumerator SkipTitle()
    {
        var screens = Game.Instance.uiOperations;
        // Closing the intro has to wait until a screen is active and no element is in transition.
        while (screens.UI_ActiveScreen is null || screens.UI_IsAnyElementInTransition)
            yield return null;
        screens.UI_CloseElement(eUIType.IntroHud);
        GarageStateManager.instance?.StartGarageStateTransition(GarageState.Idle);
        if (StopsAt == Stop.Road)
            yield return TakeFirstJob();
        IsOver = true;
    }

    IEnumerator TakeFirstJob()
    {
        var player = Game.Instance.Player;
        int job;
        // FindIndex gives -1 while no mission can be played, so this looks again each frame. Index
        // 0 is a valid job and ends the loop.
        while ((job = player.missionData.availableMissions.FindIndex(player.Missions.Mission_CanPlay)) < 0)
            yield return null;
        player.Missions.Mission_ActivateMission(job);
        player.missionData.missionUnderway = true;
        Game.Instance.uiOperations.UI_CloseElement(eUIType.GarageHud);
        TruckSceneManager.Instance.FadeAndLoadScene(GameScene.Vaduv.ToString(), showLoadingHint: true);
        // Both conditions count: the scene may already be active while the world is still covered.
        while (Host.ActiveScene?.Name != nameof(GameScene.Vaduv) || VisibleWorld.Of(Host).IsCovered)
            yield return null;
    }
}
