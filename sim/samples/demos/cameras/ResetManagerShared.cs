namespace Streethaul.Sim.Samples.Demos;

/// <summary>Loads the first scene of the list when its button is clicked.</summary>
public class ResetManagerShared : SceneComponent
{
    public SceneService sceneService = null!;
    public Button resetButton = null!;

    /// <summary>Asked before the scene is left. A scene that would lose something returns false, and asks the player first.</summary>
    public Func<bool> MayLeave = static () => true;

    protected override void FirstFrame() => resetButton.Clicked += DoReset;

    public void DoReset()
    {
        if (MayLeave())
            sceneService.LoadScene(0);
    }
}
