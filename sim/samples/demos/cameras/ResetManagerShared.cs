namespace Streethaul.Sim.Samples.Demos;

/// <summary>Loads the first scene of the list when its button is clicked.</summary>
public class ResetManagerShared : SceneComponent
{
    public SceneService sceneService = null!;
    public Button resetButton = null!;

    protected override void FirstFrame() => resetButton.Clicked += DoReset;

    public void DoReset() => sceneService.LoadScene(0);
}
