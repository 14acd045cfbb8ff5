using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>Shows or hides lanes, walkways and traffic lights as lines when a key is pressed.</summary>
sealed class LaneView : SceneComponent
{
    public static void Add(Scene scene) => AddDebugger(scene).Object.Add<LaneView>();

    /// <summary>Adds the lines without the key, for a scene that has its own key for all debug lines.</summary>
    public static PathDebugger AddDebugger(Scene scene) => scene.Create("Lanes").Add<PathDebugger>(static d =>
    {
        d.drawEntityTrafficPath = true;
        d.drawEntityTrafficNodeConnection = true;
        d.drawPedestrianConnectionPath = true;
    });

    protected override void EachFrame()
    {
        if (Host.Input.WentDown(Key.G) || Host.Input.WentDown(GamepadButton.View))
            DebugDraw.IsOn = !DebugDraw.IsOn;
    }

    protected override void Removed() => DebugDraw.IsOn = false;
}
