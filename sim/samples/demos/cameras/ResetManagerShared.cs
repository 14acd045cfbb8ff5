namespace Streethaul.Sim.Samples.Demos;

/// <summary>Leads back to the first scene of all.</summary>
public class ResetManagerShared : SceneComponent
{
    public SceneService sceneService = null!;
    public Button resetButton = null!;

    protected override void FirstFrame() => resetButton.Clicked += DoReset;

    public void DoReset() => sceneService.LoadScene(0);
}
