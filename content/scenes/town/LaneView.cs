using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>Shows the lanes of a town and its walkways at the press of a key, with the lights that cars see.</summary>
sealed class LaneView : SceneComponent
{
    public static void Add(Scene scene) => AddDebugger(scene).Object.Add<LaneView>();

    /// <summary>For a scene that has a key for all its lines.</summary>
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
