namespace Streethaul.Sim.Samples.Demos;

/// <summary>Shows how far a scene has been loaded.</summary>
public class LoadingScreen : SceneComponent
{
    /// <summary>Filled from the left, 0 to 1.</summary>
    public Slider sliderImage = null!;
    public Label progressText = null!;

    /// <summary>The one that woke last.</summary>
    public static LoadingScreen? Instance => Host.Current?.Service<LoadingScreen>();

    protected override void Wake() => Host.SetService(this);

    /// <param name="progress">0 to 1.</param>
    public void UpdateProgress(float progress)
    {
        sliderImage.SetWithoutEvent(progress);
        progressText.Text = $"{MathF.Round(progress * 100, 2)}%";
    }
}
