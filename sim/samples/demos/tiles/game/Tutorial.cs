namespace Streethaul.Sim.Samples.Demos;

/// <summary>Explains the game at its start, until the player has closed the explanation once.</summary>
public sealed class Tutorial : SceneComponent
{
    const string RuntimeRoadTutorialKey = "RuntimeRoadTutorial";

    /// <summary>Contains the explanation. It has to be disabled at first.</summary>
    public SceneObject tutorialCanvas = null!;
    public Button closeButton = null!;

    protected override void FirstFrame()
    {
        if (Preferences.Of(Host)[RuntimeRoadTutorialKey] is not (null or "0"))
            return;
        SwitchPanel(true);
        closeButton.Clicked += () =>
        {
            SaveKey();
            SwitchPanel(false);
        };
    }

    public void SwitchPanel(bool isActive) => tutorialCanvas.SetActive(isActive);

    void SaveKey() => Preferences.Of(Host)[RuntimeRoadTutorialKey] = "1";
}
