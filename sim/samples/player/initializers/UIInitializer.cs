using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Sim.Samples;

/// <summary>Shows the widgets of the game when the city has started.</summary>
public sealed class UIInitializer : InitializerBase, ILateInitializer
{
    const float FrameRateDelay = 1; // seconds. The frame rate isn't measured before, because the first frames take longer

    GeneralSettingData generalSettingData = null!;

    public SceneObject? canvas;
    public FPSDisplay? fPSDisplay;

    public void Construct(GeneralSettingData generalSettingData) => this.generalSettingData = generalSettingData;

    public override void Initialize()
    {
        canvas?.SetActive(false);
        if (generalSettingData.showFps)
            fPSDisplay?.Enable();
    }

    public void LateInitialize()
    {
        if (!generalSettingData.hideUI)
            canvas?.SetActive(true);
        if (generalSettingData.showFps)
            fPSDisplay?.ResetWithDelay(FrameRateDelay, enableAfterReset: false, waitCondition: null);
    }
}
