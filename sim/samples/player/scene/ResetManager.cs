using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Sim.Samples;

/// <summary>The button for leaving the scene.</summary>
public sealed class ResetView : SceneComponent
{
    public Button resetButton = null!;

    public event Action OnResetClicked = static () => { };

    protected override void FirstFrame()
    {
        resetButton.ClearListeners();
        resetButton.Clicked += () => OnResetClicked();
    }
}

/// <summary>Returns to the first scene of the list, which is the menu, or starts the present one again.</summary>
public sealed class ResetManager : SceneComponent
{
    ISceneService sceneService = null!;

    public ResetView? resetView;

    public void Construct(ISceneService sceneService) => this.sceneService = sceneService;
    public void DoReset() => sceneService.LoadScene(0);
    public void StartAgain() => sceneService.LoadScene(Object.Scene.Name);

    protected override void FirstFrame()
    {
        if (resetView is not null)
            resetView.OnResetClicked += DoReset;
    }
}
