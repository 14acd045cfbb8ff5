namespace Streethaul.Ui;

/// <summary>The tweens that a component has started, so that they can be cancelled together with it.</summary>
public abstract class StartedTweens
{
    public bool cancelTweensOnDisable;
    public readonly List<int> tweenIDs = [];

    /// <summary>Tweens that are cancelled separately from the others.</summary>
    public readonly List<int> specialTweenIDs = [];

    internal void Add(Tween tween, bool isSpecialTween) => (isSpecialTween ? specialTweenIDs : tweenIDs).Add(tween.Id);

    internal void Start(Tween tween, float delay, Action? completeAction, bool isSpecialTween, Ease easeType)
    {
        tween.SetDelay(delay).SetEase(easeType);
        if (completeAction is not null)
            tween.OnComplete(completeAction);
        Add(tween, isSpecialTween);
    }

    internal void CancelStandard(Tweens tweens) => Cancel(tweenIDs, tweens);
    internal void CancelSpecial(Tweens tweens) => Cancel(specialTweenIDs, tweens);

    static void Cancel(List<int> ids, Tweens tweens)
    {
        foreach (var id in ids)
            tweens.Cancel(id);
        ids.Clear();
    }
}
