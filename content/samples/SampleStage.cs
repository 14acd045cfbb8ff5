using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Content.Samples;

/// <summary>What every sample scene has: light, a camera, its name, and a line that tells the keys.</summary>
static class SampleStage
{
    /// <param name="name">By which players start it.</param>
    /// <param name="keys">For keyboard and mouse.</param>
    /// <param name="buttons">The same for a gamepad.</param>
    public static Camera Add(Scene scene, string name, string keys, string buttons)
    {
        var sun = scene.Create("Sun");
        sun.Transform.Rotation = Rotations.Look(new(0.45f, -0.62f, 0.5f));
        sun.Add<Sun>(s =>
        {
            s.FogStart = 150;
            s.FogEnd = 1100;
        });
        var eye = scene.Create("Camera");
        var back = AddHints(scene, name, keys, buttons);
        eye.Add<SampleKeys>(k => k.Reset = back);
        return eye.Add<Camera>(c => c.Effects = new ScreenEffects());
    }

    /// <summary>Also has the button that leads back to the menu.</summary>
    public static ResetManagerShared AddHints(Scene scene, string name, string keys, string buttons)
    {
        var root = scene.Create("Hints");
        root.Add<RectTransform>(r => r.RootLayer = 5).Fill();
        var text = SampleText.Of(name);
        HintPanel.Add(root, text.Title, text.Goal, keys, buttons);
        var leave = HintPanel.AddLeaveButton(root);
        var service = scene.Create("Scene service").Add<SceneService>();
        return root.Add<ResetManagerShared>(r =>
        {
            r.sceneService = service;
            r.resetButton = leave;
        });
    }
}

/// <summary>Leaves a sample scene, and shows the lines for looking into it.</summary>
sealed class SampleKeys : SceneComponent
{
    /// <summary>Whether the scene needs Escape for something else just now.</summary>
    public Func<bool> UsesEscape = static () => false;

    /// <summary>For a scene whose lines are more than a look behind it: the key hides some of them instead of all.</summary>
    public Action<bool>? HidesLines;
    bool hasHidden;

    /// <summary>Leads back to the first scene.</summary>
    public ResetManagerShared Reset = null!;

    /// <summary>Before the scene has acted on the key.</summary>
    public override int Order => -10;

    protected override void EachFrame()
    {
        var input = Host.Input;
        if ((input.WentDown(Key.Escape) && !UsesEscape()) || input.WentDown(GamepadButton.Menu))
            Reset.DoReset();
        if (input.WentDown(Key.G) || input.WentDown(GamepadButton.View))
            SwitchLines();
    }

    void SwitchLines()
    {
        if (HidesLines is null)
        {
            DebugDraw.IsOn = !DebugDraw.IsOn;
            return;
        }
        hasHidden = !hasHidden;
        HidesLines(hasHidden);
    }

    protected override void Removed() => DebugDraw.IsOn = false;
}
