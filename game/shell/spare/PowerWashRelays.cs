using System.Globalization;

namespace Streethaul.Shell;

/// <summary>Tells listeners in the scene how clean the truck is.</summary>
public sealed class OnPowerWashCleanRatioUpdate : SceneComponent
{
    public event Action<float>? onCleanRatioUpdate;

    protected override void FirstFrame() => PowerWashOperation.onPowerWashCleanRatioUpdate += Forward;
    protected override void TurnedOff() => PowerWashOperation.onPowerWashCleanRatioUpdate -= Forward;
    void Forward(float ratio) => onCleanRatioUpdate?.Invoke(ratio);
}

/// <summary>Tells listeners in the scene that the truck was washed.</summary>
public sealed class OnPowerWashComplete : SceneComponent
{
    public event Action? onComplete;

    protected override void FirstFrame() => PowerWashOperation.onPowerWashComplete += Forward;
    protected override void TurnedOff() => PowerWashOperation.onPowerWashComplete -= Forward;
    void Forward() => onComplete?.Invoke();
}

/// <summary>Writes into a label how clean the truck is, for example "46%".</summary>
public sealed class SetPowerWashCleanRatioText : SceneComponent
{
    public Label text = null!;
    public string suffix = "";
    public bool convertToPercentage = true;

    public void SetCleanRatioText(float ratio) =>
        text.Text = string.Format(CultureInfo.InvariantCulture, "{0:0}{1}", convertToPercentage ? ratio * 100 : ratio, suffix);
}
