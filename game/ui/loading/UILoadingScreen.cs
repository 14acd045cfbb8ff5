using System.Collections;

namespace Streethaul.Ui;

/// <summary>
/// Covers the window while the game starts or changes its scene. It is visible at the start, although its state
/// is <see cref="State.Hidden"/>. So the first call that hides it must never be skipped because of the state.
/// </summary>
public sealed class UILoadingScreen : TweeningSceneComponent
{
    public enum State
    {
        Hidden,
        FadingIn,
        Shown,
        FadingOut,
    }

    public const float HINT_INTERVAL_SECONDS = 10;
    const float FadeSeconds = 0.334f;

    State state;
    Routine? hintCycleRoutine;
    int currentHintIndex = -1;

    public RectTransform? loadingUIContainer;
    public CanvasGroup loadingUIContainerCanvasGroup = null!;
    public LoadingUISpinner loadSpinner = null!;
    public Label loadingHint = null!;

    public State CurrentState => state;

    public static UILoadingScreen? Instance
    {
        get
        {
            if (Host.Current is not { } host)
                return null;
            if (host.Service<UILoadingScreen>() is { IsDestroyed: false } known)
                return known;
            var found = host.FindAll<UILoadingScreen>().FirstOrDefault();
            host.SetService(found);
            return found;
        }
    }

    protected override void Wake()
    {
        if (Host.Service<UILoadingScreen>() is { IsDestroyed: false } other && other != this)
        {
            Object.Destroy();
            return;
        }
        Host.SetService(this);
        loadingUIContainerCanvasGroup.Alpha = 1;
        SetRaycastBlocking(true);
        ChangeSpinnerState(true);
        SetHintsActive(false);
    }

    protected override void Removed()
    {
        if (Host.Service<UILoadingScreen>() == this)
        {
            Host.SetService<UILoadingScreen>(null);
            VisibleWorld.Of(Host).IsCovered = false;
        }
        base.Removed();
    }

    /// <summary>Shows the cover. The routine ends when the cover is fully visible, or is hidden again.</summary>
    public IEnumerator ShowLoading(bool showHint)
    {
        state = State.FadingIn;
        SetRaycastBlocking(true);
        ChangeSpinnerState(true);
        SetHintsActive(showHint);
        Fade(1, State.Shown);
        while (state == State.FadingIn)
            yield return null;
    }

    /// <summary>Hides the cover. The routine ends when the cover can't be seen any more, or is shown again.</summary>
    public IEnumerator HideLoading()
    {
        state = State.FadingOut;
        VisibleWorld.Of(Host).IsCovered = false;
        ChangeSpinnerState(false);
        Fade(0, State.Hidden);
        while (state == State.FadingOut)
            yield return null;
        // The cover may have been shown again meanwhile.
        if (state != State.Hidden)
            yield break;
        SetRaycastBlocking(false);
        SetHintsActive(false);
    }

    void Fade(float alpha, State afterwards)
    {
        CancelAllTweens();
        TweenAlphaCanvas(loadingUIContainerCanvasGroup, alpha, FadeSeconds, 0, () =>
        {
            state = afterwards;
            VisibleWorld.Of(Host).IsCovered = state == State.Shown;
        });
    }

    public void SetRaycastBlocking(bool block) =>
        loadingUIContainerCanvasGroup.Interactable = loadingUIContainerCanvasGroup.BlocksPointer = block;

    public void ChangeSpinnerState(bool active) => loadSpinner.ChangeState(active);

    public void SetHintsActive(bool active)
    {
        StopRoutine(hintCycleRoutine);
        hintCycleRoutine = null;
        loadingHint.Object.SetActive(active);
        if (active)
            hintCycleRoutine = StartRoutine(CycleHints());
    }

    IEnumerator CycleHints()
    {
        while (true)
        {
            ShowRandomHint(Array.FindAll(Game_Static.LoadingHints, CanBeFollowed));
            yield return new WaitRealSeconds(HINT_INTERVAL_SECONDS);
        }
    }

    bool CanBeFollowed(string hint) =>
        (Game_Static.ChatInviteLink != "" || !hint.Contains("chat group"))
        && (GraphicsSettings.Of(Host).Quality > 0 || !hint.Contains("Lower the quality"));

    void ShowRandomHint(string[] hints)
    {
        if (hints.Length == 0)
            return;
        var index = Random.Shared.Next(hints.Length);
        if (hints.Length > 1 && index == currentHintIndex)
            index = (index + 1) % hints.Length;
        currentHintIndex = index;
        loadingHint.Text = hints[index];
    }
}
