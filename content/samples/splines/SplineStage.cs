using Streethaul.Splines.Examples;

namespace Streethaul.Content.Samples;

/// <summary>Adds what the scenes with splines share. Two keys switch to the next and to the previous of these scenes.</summary>
static class SplineStage
{
    static readonly string[] scenes = ["splines", "spline-traffic", "spline-pipes", "spline-swarm"];

    /// <param name="keys">The keys that work only in this scene.</param>
    /// <param name="buttons">The gamepad buttons that work only in this scene.</param>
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
