namespace Streethaul.Sim.Samples.Demos;

/// <summary>Shows the progress while a scene is loaded.</summary>
public class LoadingScreen : SceneComponent
{
    /// <summary>The progress bar, from 0 to 1.</summary>
    public Slider sliderImage = null!;
    public Label progressText = null!;

    /// <summary>The loading screen that woke last.</summary>
    public static LoadingScreen? Instance => Host.Current?.Service<LoadingScreen>();

    protected override void Wake() => Host.SetService(this);

    /// <param name="progress">From 0 to 1.</param>
    public void UpdateProgress(float progress)
    {
        sliderImage.SetWithoutEvent(progress);
        progressText.Text = $"{MathF.Round(progress * 100, 2)}%";
    }
}
