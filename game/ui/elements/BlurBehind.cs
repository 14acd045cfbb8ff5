namespace Streethaul.Ui;

/// <summary>Blurs the scene behind a menu, as strongly as the menu is visible.</summary>
public sealed class BlurBehind : SceneComponent
{
    /// <summary>All blurs that are switched on. There are several while one menu replaces another.</summary>
    sealed class Active
    {
        public readonly List<BlurBehind> Items = [];
    }

    Active active = null!;

    protected override void Wake()
    {
        if (Host.Service<Active>() is null)
            Host.SetService(new Active());
        active = Host.Service<Active>()!;
    }

    protected override void TurnedOn() => active.Items.Add(this);

    protected override void TurnedOff()
    {
        active.Items.Remove(this);
        if (active.Items.Count == 0)
            Blur(0);
    }

    protected override void LateFrame()
    {
        if (active.Items[0] != this)
            return;
        var strongest = 0f;
        foreach (var item in active.Items)
            strongest = MathF.Max(strongest, item.Get<RectTransform>()!.ShownAlpha);
        Blur(strongest);
    }

    void Blur(float amount)
    {
        if (VisibleWorld.Of(Host).MainCamera?.Effects is { } effects)
            effects.Blur = amount;
    }
}
