namespace Streethaul.Sim.Samples.Demos;

/// <summary>Colours a tile red if it can't be placed where it is.</summary>
public sealed class RuntimeRoadTileView : RuntimeRoadTileViewBase
{
    const string ColorName = "_Color";
    const byte previewAlpha = 200;

    static readonly PropertyId ColorID = ColorName;

    readonly PropertyBlock materialPropertyBlock = new();
    bool currentAvailable = true, currentIsVisible = true;

    public override void SwitchAvailableState(bool available)
    {
        if (available == currentAvailable)
            return;
        currentAvailable = available;
        var alpha = available && !Preview ? 1 : previewAlpha / 255f;
        materialPropertyBlock.SetColor(ColorID, (available ? Color.White : Color.Red).WithAlpha(alpha));
        foreach (var renderer in renders)
            renderer.Properties = materialPropertyBlock;
    }

    public override void SwitchVisibleState(bool isVisible)
    {
        if (isVisible == currentIsVisible)
            return;
        currentIsVisible = isVisible;
        foreach (var renderer in renders)
            renderer.IsVisible = isVisible;
    }
}
