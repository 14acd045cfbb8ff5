using Streethaul.Splines.Examples;

namespace Streethaul.Content.Samples;

/// <summary>What the scenes with splines have in common: one steps from one to the next.</summary>
static class SplineStage
{
    static readonly string[] scenes = ["splines", "spline-traffic", "spline-pipes", "spline-swarm"];

    /// <param name="keys">What can be done in this scene alone.</param>
    public static Camera Add(Scene scene, string name, string keys = "", string buttons = "")
    {
        var camera = SampleStage.Add(
            scene,
            name,
            keys + "Page Up / Page Down  other examples     Home  figures     G  markers     Esc  leave",
            buttons + "LB / RB  other examples     View  markers     Menu  leave");
        camera.Object.Add<DebugTool>(t => t.scenes = scenes);
        return camera;
    }
}
